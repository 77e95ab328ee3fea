#pragma once

#include <optional>
#include <string>

#include "JsonResponse.h"
#include "SavedFiles.h"
#include "platform/services/DatabaseTree.h"
#include "platform/services/SignInUsers.h"

// What lies outside the devices beside the players' games: who is who at the sign-in service, and the online
// database. On a phone others keep both.
class OnlineServices {
public:
    // `first`: the file with what the database begins with.
    OnlineServices(SavedFiles& saved, std::string first) : saved(saved), first(std::move(first)) {}

    // Of the service "sign-in" or "database"; none for others. Throws a JsonError for what is no question.
    JsonResponse Handle(const std::string& service, const Json& request, const std::string& authToken);

    // Throws a ApiError unless the install that brings this proof may speak for the player.
    void Authorize(const std::string& userId, const std::string& authToken);

    void Write(const std::string& path, const Json& json);  // into the database

private:
    void GrantAccess(const std::string& userId, const std::string& authToken);
    SignInResponse HandleSignIn(const SignInRequest& request, const std::string& authToken);
    void Forget(const std::string& userId);

    // The online database (OnlineDatabase.cpp)
    std::string HandleDatabase(const Json& request, const std::string& authToken);
    void RemoveScores(const std::string& userId);
    DatabaseTree& Tree();
    void Save(const std::string& part);

    SavedFiles& saved;
    std::string first;
    std::optional<DatabaseTree> tree;  // read when it is first needed
};
