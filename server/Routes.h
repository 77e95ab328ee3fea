#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>

#include "Refusal.h"
#include "Reply.h"
#include "platform/reflect/Json.h"

class Backend;

// What the server answers to each message. A route is a function that turns the request's record into the
// reply's, or throws a Refusal:
//
//     UserSave Login(Backend& backend, const LoginRequest& request);
//     ...
//     Add(Login);  // in AddUsers
class Routes {
public:
    using Answer = std::function<Reply(Backend&, const Json& body)>;

    static const Answer* Find(const std::string& apiName, const std::string& messageType);

private:
    using Table = std::map<std::pair<std::string, std::string>, Answer>;
    Table table;

    // For requests that name their route.
    template <class Result, class Request>
    void Add(Result (*answer)(Backend&, const Request&)) {
        Add(Request().GetApiName(), Request().GetMessageType(), answer);
    }
    template <class Result, class Request>
    void Add(const std::string& apiName, const std::string& messageType,
             Result (*answer)(Backend&, const Request&)) {
        table[{apiName, messageType}] = [=](Backend& backend, const Json& body) -> Reply {
            Request request;
            ReadJson(body, request);
            if constexpr (std::is_same_v<Result, Reply>) {
                return answer(backend, request);
            } else if constexpr (std::is_void_v<Result>) {
                answer(backend, request);
                return SuccessReply(messageType);
            } else {
                return SuccessReply(messageType, WriteJson(answer(backend, request)));
            }
        };
    }
    // For requests without a body.
    template <class Result>
    void Add(const std::string& apiName, const std::string& messageType, Result (*answer)(Backend&)) {
        table[{apiName, messageType}] = [=](Backend& backend, const Json&) {
            return SuccessReply(messageType, WriteJson(answer(backend)));
        };
    }

    Routes();
    void AddContent();
    void AddUsers();
    void AddCloudSaves();
    void AddAffiliates();
    void AddInvites();
    void AddInbox();
    void AddRates();
    void AddVotes();
};
