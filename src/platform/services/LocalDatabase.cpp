/*
 * Answers database requests from a tree in memory, before Send returns. The constructor fills the
 * tree from the state file or else from the seed, and Send saves it again.
 */
#include "platform/services/LocalDatabase.h"

#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"

// Everybody may do everything.
struct TreeData : DatabaseData {
    // Holds only a reference, so the tree has to outlive it; Send makes one for each request.
    explicit TreeData(DatabaseTree& tree) : tree(tree) {}
    Json Read(const std::string& path) override { return tree.Read(path); }
    std::vector<DatabaseEntry> Select(const DatabaseQuery& query) override { return tree.Select(query); }
    void Write(const std::string& path, const Json& json) override { tree.Put(path, DatabaseTree(json)); }
    DatabaseTree& tree;
};

LocalDatabase::LocalDatabase(const std::string& address)
    : SharedDatabase(address), file("database " + address) {
    if (file.Read([this](const std::string& text) { tree = DatabaseTree(Json::Parse(text)); })) return;
    if (std::optional<std::string> seed = Files::Read(Folders::Content() + "/database.json"))
        TryRun("database.json", [&] { tree = DatabaseTree(Json::ParseContent(*seed)); });
}

void LocalDatabase::Send(const DatabaseRequest& request,
                         std::function<void(const DatabaseResponse&)> onResponse) {
    TreeData data(tree);
    DatabaseResponse response = HandleRequest(data, request);
    // Saves the whole tree, even when the steps only read; requests with nothing but watches skip
    // this. It happens before the response, whose callback may send the next request.
    if (!request.steps.empty()) file.Write(tree.ToJson().Write());
    onResponse(response);
}
