// The online database: what is where, and who may use it.

#include <algorithm>
#include <utility>

#include "Refusal.h"
#include "World.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/services/DatabaseMessages.h"
#include "platform/text/DeviceClock.h"

namespace {

const std::string database = "database", boards = "Leaderboards";
const std::string parts[] = {boards, "OnlineUserData", "CloudSave"};

constexpr size_t LongestPath = 1'000, LongestValue = 2'000, LongestPart = 32 << 20;
constexpr size_t Deepest = 32;                      // names one below the other, in path and value together
constexpr int MostWritten = 5'000, MostRead = 100;  // places in a question
constexpr size_t MostPlayers = 20;                  // in a question: each new one is saved, while all wait
constexpr size_t LongestAnswer = 32 << 20;

using Names = std::vector<std::string>;

Names NamesIn(const std::string& path) {
    Names names;
    for (size_t start = 0; start < path.size();) {
        size_t end = std::min(path.find('/', start), path.size());
        if (end > start) names.push_back(path.substr(start, end - start));
        start = end + 1;
    }
    return names;
}

size_t DepthOf(const Json& json) {
    size_t depth = 0;
    if (const Json::List* list = json.AsList())
        for (const Json& each : *list) depth = std::max(depth, 1 + DepthOf(each));
    if (const Json::Members* members = json.AsObject())
        for (const auto& [name, member] : *members) {
            if (!DatabaseService::IsKey(name)) throw Refusal(Refusal::BadRequest, "this is no name");
            depth = std::max(depth, 1 + DepthOf(member));
        }
    return depth;
}

// Where in a path the player's name stands to whom all below it belongs:
//
//     OnlineUserData/Users/ID          CloudSave/Users/ID
//     Leaderboards/1010101_total/ID    Leaderboards/1010101/3/ID
size_t PlaceOfPlayer(const Names& names) {
    bool isLevel = names.size() > 1 && names[0] == boards && !names[1].ends_with("_total");
    return isLevel ? 3 : 2;
}

}  // namespace

// Everybody reads the boards, one at a time; all else is the player's own. Throws a Refusal.
void World::CheckPlace(const std::string& path, const Json* written, const std::string& proof) {
    if (path.size() > LongestPath) throw Refusal(Refusal::BadRequest, "the path is too long");
    Names names = NamesIn(path);
    if (names.size() + (written ? DepthOf(*written) : 0) > Deepest)
        throw Refusal(Refusal::BadRequest, "this is nested too deeply");
    if (written && written->Write().size() > LongestValue)
        throw Refusal(Refusal::BadRequest, "this is too much for one place");

    size_t player = PlaceOfPlayer(names);
    bool isKnown = !names.empty() && std::ranges::count(parts, names[0]);
    if (!written && isKnown && names[0] == boards && names.size() >= player) return;
    if (!isKnown || names.size() <= player)
        throw Refusal(Refusal::OtherPlayer, "this belongs to more than one player");
    CheckPlayer(names[player], proof);
}

std::string World::AnswerDatabase(const std::string& text, const std::string& proof) {
    auto question = ReadJson<DatabaseQuestion>(text);
    int written = 0, read = 0;
    size_t answered = 0;
    std::set<std::string> players;
    auto check = [&](const std::string& path, const Json* json) {
        Names names = NamesIn(path);
        size_t player = PlaceOfPlayer(names);
        if (names.size() > player) players.insert(names[player]);
        if ((json ? ++written > MostWritten : ++read > MostRead) || players.size() > MostPlayers ||
            answered > LongestAnswer)
            throw Refusal(Refusal::BadRequest, "this is too much at once");
        CheckPlace(path, json, proof);
        if (!json) {
            answered += Tree().Read(path).Write().size();
            return;
        }
        std::string part = NamesIn(path).front();
        if (lengths[part] > LongestPart && !json->IsNull() && Tree().Read(path).IsNull())
            throw Refusal(Refusal::BadRequest, "the database is full");
        changed.insert(part);
    };
    return WriteJson(AnswerFrom(Tree(), question, check));
}

void World::Write(const std::string& path, const Json& json) {
    Tree().Put(path, DatabaseTree(json, DeviceClock::UnixMilliseconds()));
    changed.insert(NamesIn(path).front());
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

// Each part has a file. Many players may come at the same moment, and their places lie in the same one.
void World::Finish() {
    for (const std::string& part : std::exchange(changed, {}))
        lengths[part] = saved.WriteAny(database, part, tree->Read(part));
}
