#include "platform/services/LocalDatabase.h"

#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"

LocalDatabase::LocalDatabase(const std::string& address)
    : SharedDatabase(address), file("database " + address) {
    if (file.Read([this](const std::string& text) { tree = DatabaseTree(Json::Parse(text)); })) return;
    if (std::optional<std::string> seed = Files::Read(Folders::Content() + "/database.json"))
        TryRun("database.json", [&] { tree = DatabaseTree(Json::ParseContent(*seed)); });
}

void LocalDatabase::Send(const DatabaseRequest& request,
                         std::function<void(const DatabaseResponse&)> onResponse) {
    DatabaseResponse response = HandleRequest(tree, request, [](const std::string&, const Json*) {});
    if (!request.steps.empty()) file.Write(tree.ToJson().Write());
    onResponse(response);
}
