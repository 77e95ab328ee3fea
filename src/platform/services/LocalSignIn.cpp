#include "platform/services/LocalSignIn.h"

#include <algorithm>

#include "platform/reflect/Json.h"
#include "platform/text/Random.h"

static bool Contains(const std::vector<std::string>& list, const std::string& text) {
    return std::find(list.begin(), list.end(), text) != list.end();
}

LocalSignIn::LocalSignIn() {
    file.Read([this](const std::string& text) { accounts = ReadJson<Accounts>(text); });
}

void LocalSignIn::AddUser(SignedInUser user) {
    accounts.users.push_back(std::move(user));
    Save();
}

void LocalSignIn::CheckDependencies(Callback<std::string> done) {
    Answer("CheckDependencies", {},
           [=](const ServiceResult& result) { done(result.Succeeded() ? "Available" : result.Error()); });
}

const SignedInUser* LocalSignIn::CurrentUser() const {
    return const_cast<LocalSignIn*>(this)->Find(accounts.current);
}

void LocalSignIn::GetGameCenterCredential(Callback<ServiceResult, Credential> done) {
    Answer("GetGameCenterCredential", {},
           [=](const ServiceResult& result) { done(result, {.Provider = "gc.apple.com"}); });
}

void LocalSignIn::SignInAnonymously(Callback<ServiceResult> done) {
    auto signIn = [this] {
        const SignedInUser* user = CurrentUser();
        if (!user || !user->IsAnonymous) ChangeUser(Create({}));
    };
    Change("SignInAnonymously", {}, signIn, done);
}

void LocalSignIn::SignIn(Credential credential, Callback<ServiceResult> done) {
    auto signIn = [this, provider = credential.Provider] {
        const SignedInUser* known = FindByProvider(provider);
        ChangeUser(known ? known->Id : Create({provider}));
    };
    Change("SignIn", {credential}, signIn, done);
}

void LocalSignIn::Link(Credential credential, Callback<ServiceResult> done) {
    auto link = [this, provider = credential.Provider] {
        SignedInUser* user = Find(accounts.current);
        if (!user) throw std::runtime_error("nobody is signed in");
        if (FindByProvider(provider)) throw ServiceResult::Taken();
        user->Providers.push_back(provider);
        user->IsAnonymous = false;
        Save();
    };
    Change("Link", {credential}, link, done);
}

void LocalSignIn::Unlink(std::string provider, Callback<ServiceResult> done) {
    auto unlink = [=, this] {
        SignedInUser* user = Find(accounts.current);
        if (!user || !std::erase(user->Providers, provider))
            throw std::runtime_error("the user is not linked with " + provider);
        user->IsAnonymous = user->Providers.empty();
        Save();
    };
    Change("Unlink", {provider}, unlink, done);
}

void LocalSignIn::GetProviders(std::string email, Callback<ServiceResult, std::vector<std::string>> done) {
    Answer("GetProviders", {email}, [=, this](const ServiceResult& result) {
        std::vector<std::string> providers;
        // Whoever linked an account here has no address yet; any will do for the current user.
        auto has = [&](const SignedInUser& user) {
            return user.Email.empty() ? user.Id == accounts.current : user.Email == email;
        };
        if (result.Succeeded() && !email.empty())
            for (const SignedInUser& user : accounts.users)
                if (has(user))
                    providers.insert(providers.end(), user.Providers.begin(), user.Providers.end());
        done(result, providers);
    });
}

void LocalSignIn::DeleteUser(Callback<ServiceResult> done) {
    auto remove = [this] {
        if (!CurrentUser()) throw std::runtime_error("nobody is signed in");
        std::erase_if(accounts.users,
                      [this](const SignedInUser& user) { return user.Id == accounts.current; });
        ChangeUser("");
    };
    Change("DeleteUser", {}, remove, done);
}

void LocalSignIn::SignOut() {
    Record("SignOut");
    if (accounts.current.empty()) return;
    accounts.current.clear();
    Save();
    Later([this] { OnUserChanged.Raise(); });
}

SignedInUser* LocalSignIn::Find(const std::string& id) {
    for (SignedInUser& user : accounts.users)
        if (user.Id == id) return &user;
    return nullptr;
}

SignedInUser* LocalSignIn::FindByProvider(const std::string& provider) {
    for (SignedInUser& user : accounts.users)
        if (Contains(user.Providers, provider)) return &user;
    return nullptr;
}

std::string LocalSignIn::Create(std::vector<std::string> providers) {
    SignedInUser user;
    user.Id = "local-" + std::to_string(Random()());
    user.IsAnonymous = providers.empty();
    user.Providers = std::move(providers);
    accounts.users.push_back(user);
    return user.Id;
}

void LocalSignIn::ChangeUser(const std::string& id) {
    bool changed = id != accounts.current;
    accounts.current = id;
    Save();
    if (changed) OnUserChanged.Raise();
}

void LocalSignIn::Save() const {
    file.Write(WriteJson(accounts));
}

void LocalSignIn::Change(std::string method, Variants arguments, const std::function<void()>& change,
                         const Callback<ServiceResult>& done) {
    Answer(std::move(method), std::move(arguments), [=](ServiceResult result) {
        try {
            if (result.Succeeded()) change();
        } catch (const ServiceResult& refusal) {
            result = refusal;
        } catch (const std::exception& error) {
            result = ServiceResult::Failed(error.what());
        }
        done(result);
    });
}
