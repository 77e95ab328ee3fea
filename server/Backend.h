#pragma once

#include <memory>
#include <string>

#include "Bundles.h"
#include "Database.h"
#include "JsonResponse.h"
#include "OnlineServices.h"
#include "SavedData.h"
#include "backend/records/InboxRequests.h"

// What authors made, and what is made of it: the same for all who play.
struct Content {
    // `packed`: a folder for the files to download; what the next start needs lies beside it.
    Content(const std::string& folder, const std::string& packed);

    void Update();  // takes in what authors have changed; each request for it does so as well

    Bundles bundles;
    Database database;
    std::string key;           // the API key, which requests have to bring
    std::string savesSeed;     // the file with what invented players have saved
    std::string databaseSeed;  // the file with the seed data of the online database
};

// The game's server without its network: handles requests, with content/ and with what players saved.
//
//     Backend backend(std::make_shared<Content>(Folders::Content(), data + "/packed"), data);
//     JsonResponse response =
//         backend.Handle("User", R"({"RequestToken":"...","MessageType":"login",...})", authToken);
//
// The auth token authenticates the install of the game. Only those on which a player has signed in get what
// belongs to that player.
//
// Everything in a request is outside input. Not thread-safe.
class Backend {
public:
    // `data`: the folder for what players save.
    Backend(std::shared_ptr<Content> itsContent, std::string data)
        : content(std::move(itsContent)), saved(std::move(data), content->savesSeed) {}
    ~Backend();
    Backend(const Backend&) = delete;

    // Null when something is wrong on this side: the game then retries, while any response would say that,
    // for instance, there is no save.
    JsonResponse Handle(const std::string& apiName, const std::string& request, const std::string& authToken);

    // The same for the online services: "sign-in" and "database".
    JsonResponse HandleService(const std::string& service, const std::string& request,
                               const std::string& authToken);

    // Puts something into the player's inbox.
    void Give(const std::string& userId, InboxPackage package);

    // Where the file of such a path, "Android/AssetBundles/NAME", lies. Empty when there is none.
    std::string FindFile(const std::string& path) const;

    // For the routes
    std::shared_ptr<Content> content;
    SavedData saved;
    OnlineServices services{saved, content->databaseSeed};
};
