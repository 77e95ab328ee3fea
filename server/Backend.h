#pragma once

#include <memory>
#include <string>

#include "Bundles.h"
#include "Database.h"
#include "JsonResponse.h"
#include "OnlineServices.h"
#include "SavedFiles.h"
#include "backend/records/InboxRequests.h"

// What authors made, and what is made of it: the same for all who play.
struct Content {
    // `packed`: a folder for the files to download.
    Content(const std::string& folder, const std::string& packed);

    void Update();  // takes in what authors have changed; each request for it does so as well

    Bundles bundles;
    Database database;
    std::string key;      // that requests have to bring
    std::string readers;  // the file with what invented players have saved
    std::string boards;   // the file that the online database begins with
};

// The game's server without its network: answers requests from content/ and from what players saved.
//
//     Backend backend(std::make_shared<Content>(Folders::Content(), data + "/packed"), data + "/saved");
//     JsonResponse reply = backend.Answer("User", R"({"RequestToken":"...","MessageType":"login",...})",
//     proof);
//
// The proof says which install of the game asks. What belongs to a player is for those alone on which the
// player has signed in.
//
// Everything in a request is outside input. Not for several threads at once.
class Backend {
public:
    Backend(std::shared_ptr<Content> itsContent, std::string saved)
        : content(std::move(itsContent)), saved(std::move(saved), content->readers) {}
    ~Backend();
    Backend(const Backend&) = delete;

    // None when something is wrong on this side: the game then asks again, while any answer would tell it
    // that, for instance, there is no saved game.
    JsonResponse Handle(const std::string& apiName, const std::string& request, const std::string& authToken);

    // The same for the services outside the game: "sign-in" and "database".
    JsonResponse HandleService(const std::string& service, const std::string& request,
                               const std::string& authToken);

    // Puts something into the player's inbox.
    void Give(const std::string& userId, InboxPackage package);

    // Where the file of such a path, "Android/AssetBundles/NAME", lies. Empty when there is none.
    std::string FindFile(const std::string& path) const;

    // For the routes
    std::shared_ptr<Content> content;
    SavedFiles saved;
    OnlineServices services{saved, content->boards};
};
