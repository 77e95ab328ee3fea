#include "World.h"

#include <algorithm>

#include "Refusal.h"
#include "Secret.h"
#include "User.h"
#include "platform/text/Utf8.h"

static const std::string signIn = "sign-in", users = "users", database = "database";

Reply World::Answer(const std::string& service, const std::string& question, const std::string& proof) {
    if (service == signIn) return std::make_shared<std::string>(AnswerSignIn(question, proof));
    if (service == database) return std::make_shared<std::string>(AnswerDatabase(question, proof));
    return nullptr;
}

// ---- Who may speak for a player

void World::CheckPlayer(const std::string& userId, const std::string& proof) {
    if (!userId.empty() && !MaySpeakFor(userId, proof))
        throw Refusal(Refusal::OtherPlayer, "the player has not signed in there");
}

// Who comes first is a new player. Those who played before there were proofs have to come from the device
// that the server knows: their IDs were no secret.
bool World::MaySpeakFor(const std::string& userId, const std::string& proof) {
    auto user = saved.Read<User>(users, userId);
    if (std::ranges::count(user.Proofs, DigestOf(proof))) return true;
    bool isFirst = user.Proofs.empty() && (user.DeviceId.empty() || proof.starts_with(user.DeviceId + "."));
    if (isFirst && !IsDeleted(userId)) Trust(userId, proof);
    return isFirst;
}

void World::Trust(const std::string& userId, const std::string& proof) {
    constexpr size_t mostDevices = 20;  // others can sign in again
    auto user = saved.Read<User>(users, userId);
    std::string digest = DigestOf(proof);
    if (proof.empty() || std::ranges::count(user.Proofs, digest)) return;
    user.UserId = userId;
    user.Proofs.push_back(digest);
    if (user.Proofs.size() > mostDevices) user.Proofs.erase(user.Proofs.begin());
    saved.Write(users, userId, user);
}

// ---- The sign-in service

// There is one account for each network, so whoever names it has it.
static bool HaveAccountInCommon(const SignedInUser* known, const SignedInUser& asking) {
    return known && std::ranges::find_first_of(known->Providers, asking.Providers) != known->Providers.end();
}

// A device that has lost its proof goes on with its game as a new guest.
static SignInAnswer Refuse(const SignInQuestion& question, const std::string& proof) {
    if (question.step == SignInQuestion::Step::Refresh && !proof.empty())
        return {.user = {.Id = SignInUsers::MakeId(), .IsAnonymous = true}};
    return {.error = "the user has not signed in there", .user = question.user};
}

std::string World::AnswerSignIn(const std::string& text, const std::string& proof) {
    using Step = SignInQuestion::Step;
    auto question = ReadJson<SignInQuestion>(text);
    auto known = saved.Read<SignInUsers>(signIn, users);
    std::string before = WriteJson(known);
    const std::string& id = question.user.Id;
    if (question.step == Step::Refresh && HaveAccountInCommon(known.Find(id), question.user))
        Trust(id, proof);
    if (question.step != Step::SignIn && !id.empty() && !MaySpeakFor(id, proof))
        return WriteJson(Refuse(question, proof));

    constexpr size_t mostOthers = 20;  // each new one is saved, while everybody waits
    if (question.others.size() > mostOthers) question.others.resize(mostOthers);
    std::erase_if(question.others, [&](const SignedInUser& user) { return !MaySpeakFor(user.Id, proof); });
    SignInAnswer answer = known.Answer(question);
    if (WriteJson(known) != before) saved.Write(signIn, users, known);
    if (question.step == Step::SignIn && answer.error.empty()) Trust(answer.user.Id, proof);
    if (question.step == Step::Delete && answer.error.empty()) Forget(id);
    return WriteJson(answer);
}

// The game asks only the sign-in service to delete a user.
void World::Forget(const std::string& userId) {
    for (const std::shared_ptr<AccountSave>& account : saved.Read<UserSave>("users", userId).Accounts)
        if (account->AccountType == EnumName(SocialAccountType::Tapfiliate))
            saved.Delete("affiliates", Utf8::ToLower(account->Email));
    for (const std::string& invites : saved.Names("invites"))  // one for each network
        if (invites.starts_with(userId + "/")) saved.Delete("invites", invites);
    for (const char* kind : {"users", "games", "inboxes", "installs", "purchases"})
        saved.Delete(kind, userId);
    if (DatabaseService::IsKey(userId)) Write("OnlineUserData/Users/" + userId, Json());
}

bool World::IsDeleted(const std::string& userId) const {
    return saved.Read<SignInUsers>(signIn, users).IsDeleted(userId);
}
