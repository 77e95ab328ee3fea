#pragma once

#include <optional>
#include <string>

#include "JsonResponse.h"
#include "SavedData.h"
#include "platform/services/DatabaseTree.h"
#include "platform/services/SignInUsers.h"

// Stands in for the third-party services that several devices share: the sign-in service, and the online
// database.
class OnlineServices {
public:
    // `seedFile`: the seed data of the database.
    OnlineServices(SavedData& saved, std::string seedFile) : saved(saved), seedFile(std::move(seedFile)) {}

    // For the service "sign-in" or "database"; null for others. Throws a JsonError for an invalid request.
    JsonResponse Handle(const std::string& service, const Json& request, const std::string& authToken);

    // Throws an ApiError unless the install with this auth token may act for the player.
    void Authorize(const std::string& userId, const std::string& authToken);

private:
    void GrantAccess(const std::string& userId, const std::string& authToken);
    SignInResponse HandleSignIn(const SignInRequest& request, const std::string& authToken);
    void DeleteGuestGames(const SignInUsers& accounts, const std::string& authToken);

    std::string HandleDatabase(const Json& request, const std::string& authToken);

    SavedData& saved;
    std::string seedFile;
    std::optional<DatabaseTree> seed;  // read when it is first needed
};
