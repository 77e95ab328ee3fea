#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "ApiError.h"
#include "JsonResponse.h"
#include "platform/reflect/Json.h"

class Backend;

// Marks a request that anybody may send, as it is about no player's own data:
//
//     template <>
//     constexpr bool IsPublic<FetchGameDBRequest> = true;
template <class Request>
constexpr bool IsPublic = false;

// Whose own data a request is about: only their devices are authorized to send it. A request that names them
// in another way has a PlayersIn beside its route, see Inbox.cpp.
template <class Request>
std::vector<std::string> PlayersIn(const Request& request) {
    constexpr bool namesPlayer = (requires { request.UserId; }) || (requires { request.Query.UserId; }) ||
                                 (requires { request.Data.UserId; });
    static_assert(namesPlayer != IsPublic<Request>,
                  "Who may send this request? It needs a UserId, a PlayersIn of its own, or IsPublic.");
    std::vector<std::string> players;
    if constexpr (requires { request.UserId; }) players.push_back(request.UserId);
    if constexpr (requires { request.Query.UserId; }) players.push_back(request.Query.UserId);
    if constexpr (requires { request.Data.UserId; }) players.push_back(request.Data.UserId);
    return players;
}

// The handler of each message. It is a function that turns the request's record into the response's, or
// throws an ApiError:
//
//     UserSave Login(Backend& backend, const LoginRequest& request);
//     ...
//     Add(Login);  // in AddUsers
class Routes {
public:
    using Handler = std::function<JsonResponse(Backend&, const Json& body, const std::string& authToken)>;

    static const Handler* Find(const std::string& apiName, const std::string& messageType);

private:
    using Table = std::map<std::pair<std::string, std::string>, Handler>;
    Table table;

    // For requests that name their route.
    template <class Result, class Request>
    void Add(Result (*handler)(Backend&, const Request&)) {
        Add(Request().GetApiName(), Request().GetMessageType(), handler);
    }
    template <class Result, class Request>
    void Add(const std::string& apiName, const std::string& messageType,
             Result (*handler)(Backend&, const Request&)) {
        table[{apiName, messageType}] = [=](Backend& backend, const Json& body,
                                            const std::string& authToken) -> JsonResponse {
            Request request;
            ReadJson(body, request);
            AuthorizeAll(backend, PlayersIn(request), authToken);
            if constexpr (std::is_same_v<Result, JsonResponse>) {
                return handler(backend, request);
            } else if constexpr (std::is_void_v<Result>) {
                handler(backend, request);
                return SuccessResponse(messageType);
            } else {
                return SuccessResponse(messageType, WriteJson(handler(backend, request)));
            }
        };
    }
    // For requests without a body, which anybody may send.
    template <class Result>
    void Add(const std::string& apiName, const std::string& messageType, Result (*handler)(Backend&)) {
        table[{apiName, messageType}] = [=](Backend& backend, const Json&, const std::string&) {
            return SuccessResponse(messageType, WriteJson(handler(backend)));
        };
    }

    static void AuthorizeAll(Backend& backend, const std::vector<std::string>& players,
                             const std::string& authToken);

    Routes();
    void AddContent();
    void AddUsers();
    void AddCloudSaves();
    void AddAffiliates();
    void AddInvites();
    void AddInbox();
    void AddRatings();
    void AddVotes();
};
