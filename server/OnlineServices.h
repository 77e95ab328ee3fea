#pragma once

#include <optional>
#include <string>

#include "JsonResponse.h"
#include "SavedFiles.h"
#include "platform/services/DatabaseTree.h"
#include "platform/services/SignInUsers.h"

// Stands in for the third-party services that several devices share: the sign-in service, and the online
// database.
class OnlineServices {
public:
    // `seedFile`: the seed data of the database.
    OnlineServices(SavedFiles& saved, std::string seedFile) : saved(saved), seedFile(std::move(seedFile)) {}

    // For the service "sign-in" or "database"; null for others. Throws a JsonError for an invalid request.
    JsonResponse Handle(const std::string& service, const Json& request, const std::string& authToken);

    // Throws an ApiError unless the install with this auth token may act for the player.
    void Authorize(const std::string& userId, const std::string& authToken);

    void Write(const std::string& path, const Json& json);  // into the database

private:
    void GrantAccess(const std::string& userId, const std::string& authToken);
    SignInResponse HandleSignIn(const SignInRequest& request, const std::string& authToken);
    void DeleteUserData(const std::string& userId);
    void DeleteGuestGames(const SignInUsers& accounts, const std::string& authToken);

    // The online database (OnlineDatabase.cpp)
    std::string HandleDatabase(const Json& request, const std::string& authToken);
    void RemoveScores(const std::string& userId);
    DatabaseTree& Tree();
    void Save(const std::string& part);

    SavedFiles& saved;
    std::string seedFile;
    std::optional<DatabaseTree> tree;  // read when it is first needed
};
