/*
 * Keeps this computer's accounts in a file and answers sign-in calls from them. Signing in,
 * linking, unlinking and deleting share one path: once Respond reports success, the change is
 * queued, SendNext sends it with the current user, and TakeResponse puts the user it gets back in
 * place. ChangeUser stores that user, saves and raises OnUserChanged. Guests go straight to
 * ChangeUser, and SignOut clears the current user itself. One request is under way at a time.
 */
#include "platform/services/LocalSignIn.h"

#include <utility>

#include "platform/reflect/Json.h"

using Step = SignInRequest::Step;

LocalSignIn::LocalSignIn() {
    file.Read([this](const std::string& text) { accounts = ReadJson<Accounts>(text); });
}

void LocalSignIn::AddUser(SignedInUser user) {
    // The account is only stored: accounts.current stays as it is, so nobody is signed in by this.
    accounts.users.push_back(std::move(user));
    Save();
}

void LocalSignIn::CheckDependencies(Callback<std::string> done) {
    Respond("CheckDependencies", {},
            [=](const ServiceResult& result) { done(result.Succeeded() ? "Available" : result.Error()); });
}

const SignedInUser* LocalSignIn::CurrentUser() const {
    return accounts.Find(accounts.current);
}

void LocalSignIn::GetGameCenterCredential(Callback<ServiceResult, Credential> done) {
    Respond("GetGameCenterCredential", {},
            [=](const ServiceResult& result) { done(result, {.Provider = "gc.apple.com"}); });
}

// Without a request: a new guest can begin anywhere.
void LocalSignIn::SignInAnonymously(Callback<ServiceResult> done) {
    Respond("SignInAnonymously", {}, [=, this](const ServiceResult& result) {
        const SignedInUser* user = CurrentUser();
        // A guest who asks again stays the same guest. A new ID is made only when nobody is signed
        // in or the user is not anonymous.
        if (result.Succeeded() && (!user || !user->IsAnonymous))
            ChangeUser({.Id = SignInUsers::MakeId(), .IsAnonymous = true});
        done(result);
    });
}

void LocalSignIn::SignIn(Credential credential, Callback<ServiceResult> done) {
    RespondWith({Step::SignIn, credential.Provider, done}, "SignIn", {credential});
}

void LocalSignIn::Link(Credential credential, Callback<ServiceResult> done) {
    RespondWith({Step::Link, credential.Provider, done}, "Link", {credential});
}

void LocalSignIn::Unlink(std::string provider, Callback<ServiceResult> done) {
    RespondWith({Step::Unlink, provider, done}, "Unlink", {provider});
}

void LocalSignIn::GetProviders(std::string email, Callback<ServiceResult, std::vector<std::string>> done) {
    Respond("GetProviders", {email}, [=, this](const ServiceResult& result) {
        std::vector<std::string> providers;
        // Whoever linked an account here has no address yet; any will do for the current user.
        auto has = [&](const SignedInUser& user) {
            return user.Email.empty() ? user.Id == accounts.current : user.Email == email;
        };
        // Without the check for an empty address, a current user who has none would match it and
        // have the providers listed.
        if (result.Succeeded() && !email.empty())
            for (const SignedInUser& user : accounts.users)
                if (has(user))
                    providers.insert(providers.end(), user.Providers.begin(), user.Providers.end());
        done(result, providers);
    });
}

void LocalSignIn::DeleteUser(Callback<ServiceResult> done) {
    RespondWith({Step::Delete, "", done}, "DeleteUser", {});
}

void LocalSignIn::SignOut() {
    Record("SignOut");
    // The call is recorded even when nobody is signed in, but then there is nothing to save or
    // announce.
    if (accounts.current.empty()) return;
    accounts.current.clear();
    Save();
    Later([this] { OnUserChanged.Raise(); });
}

// ---- Changes

void LocalSignIn::RespondWith(AccountChange change, std::string method, Variants arguments) {
    Respond(std::move(method), std::move(arguments), [=, this](const ServiceResult& result) {
        // After a failure the change never enters the queue, and its own callback gets the result
        // directly.
        result.Succeeded() ? Change(change) : change.done(result);
    });
}

void LocalSignIn::Change(AccountChange change) {
    queuedChanges.push_back(std::move(change));
    SendNext();
}

void LocalSignIn::SendNext() {
    // The order of the two tests matters: with an empty queue the flag must stay false, as no
    // response would come to clear it.
    if (queuedChanges.empty() || std::exchange(isRequestPending, true)) return;
    AccountChange next = std::move(queuedChanges.front());
    // Taken out before Send, which may call back before it returns; the SendNext in there must
    // find the next change at the front.
    queuedChanges.pop_front();
    // Looked up when the change is sent, not when it was queued. A Link queued behind a SignIn
    // thus carries the user whom the SignIn brought.
    const SignedInUser* user = CurrentUser();
    SignInRequest request{next.step, next.provider, user ? *user : SignedInUser()};
    Send(request, [this, done = next.done, formerId = request.user.Id](const SignInResponse& response) {
        // Cleared before SendNext, which would otherwise return at once and leave the rest of the
        // queue waiting.
        isRequestPending = false;
        TakeResponse(formerId, response, done);
        SendNext();
    });
}

void LocalSignIn::Send(SignInRequest request, std::function<void(const SignInResponse&)> onResponse) {
    onResponse(accounts.Handle(request));
}

void LocalSignIn::TakeResponse(const std::string& formerId, const SignInResponse& response,
                               const Callback<ServiceResult>& done) {
    // Somebody else may have been signed in meanwhile, or nobody any more.
    if (accounts.current != formerId) return done(ServiceResult::Failed("the user has changed"));
    // Taken over before the error is looked at, so a response that reports one must still carry
    // the user to keep. An empty ID leaves nobody signed in.
    ChangeUser(response.user);
    if (response.isTaken) return done(ServiceResult::Taken());
    done(response.error.empty() ? ServiceResult() : ServiceResult::Failed(response.error));
}

void LocalSignIn::ChangeUser(const SignedInUser& user) {
    if (!user.Id.empty()) {
        // Replaces the stored account with the same ID, so each ID is there once. The user passed
        // in must not be an element of accounts.users, as erasing would invalidate it.
        std::erase_if(accounts.users, [&](const SignedInUser& known) { return known.Id == user.Id; });
        accounts.users.push_back(user);
    }
    // Compared before current is overwritten. A user who keeps the ID, for instance with one more
    // provider, is saved without raising OnUserChanged.
    bool changed = user.Id != accounts.current;
    accounts.current = user.Id;
    Save();
    if (changed) OnUserChanged.Raise();
}

// Until there is room: the next start would be that of a former player.
void LocalSignIn::Save() {
    // While a retry is waiting, further failures plan no second one; the retry writes the accounts
    // as they are by then.
    if (file.Write(WriteJson(accounts)) || std::exchange(isSaveDue, true)) return;
    // The flag is cleared first, or another failure would return without planning the next retry.
    Later([this] { isSaveDue = false, Save(); }, 5_s);
}
