#include "World.h"

#include <set>

#include "Refusal.h"
#include "core/records/save/PlayerSaves.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/services/DatabaseMessages.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Utf8.h"

static const std::string signIn = "sign-in", users = "users", database = "database";

Reply World::Answer(const std::string& service, const std::string& question) {
    if (service == signIn) return std::make_shared<std::string>(AnswerSignIn(question));
    if (service == database) return std::make_shared<std::string>(AnswerDatabase(question));
    return nullptr;
}

// ---- The sign-in service

std::string World::AnswerSignIn(const std::string& text) {
    auto question = ReadJson<SignInQuestion>(text);
    auto known = saved.Read<SignInUsers>(signIn, users);
    std::string before = WriteJson(known);
    SignInAnswer answer = known.Answer(question);
    if (WriteJson(known) != before) saved.Write(signIn, users, known);
    if (question.step == SignInQuestion::Step::Delete && answer.error.empty()) Forget(question.user.Id);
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

// ---- The online database

// "Leaderboards" of "Leaderboards/1010101/3": each such part of the database has a file.
static std::string PartOf(const std::string& path) {
    std::string part = path.substr(0, path.find('/'));
    if (part.empty()) throw Refusal(Refusal::BadRequest, "nobody writes the whole database");
    return part;
}

std::string World::AnswerDatabase(const std::string& text) {
    auto question = ReadJson<DatabaseQuestion>(text);
    std::set<std::string> written;
    for (const DatabaseQuestion::Step& step : question.steps)
        if (!step.json.empty()) written.insert(PartOf(step.path));
    DatabaseAnswer answer = AnswerFrom(Tree(), question);
    for (const std::string& part : written) Save(part);
    return WriteJson(answer);
}

void World::Write(const std::string& path, const Json& json) {
    Tree().Put(path, DatabaseTree(json, DeviceClock::UnixMilliseconds()));
    Save(PartOf(path));
}

DatabaseTree& World::Tree() {
    if (tree) return *tree;
    tree.emplace();
    Guarded(first,
            [&] { tree->Put("", DatabaseTree(Json::ParseContent(Files::Read(first).value_or("null")), 0)); });
    for (const std::string& part : saved.Names(database)) {
        Json json = saved.ReadAny(database, part);
        if (!json.IsNull()) tree->Put(part, DatabaseTree(json, 0));
    }
    return *tree;
}

void World::Save(const std::string& part) {
    saved.WriteAny(database, part, tree->Read(part));
}
