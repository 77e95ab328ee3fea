#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>

#include "Refusal.h"
#include "platform/reflect/Json.h"

class Backend;

// A reply that is JSON already.
struct JsonText {
    std::string text;
};

// What the server answers to each message. A route is a function that turns the request's record into the
// reply's, or throws a Refusal:
//
//     UserSave Login(Backend& backend, const LoginRequest& request);
//     ...
//     routes.Add(Login);
class Routes {
public:
    using Answer = std::function<std::string(Backend&, const Json& body)>;  // gives JSON; empty for no body

    static const Answer* Find(const std::string& apiName, const std::string& messageType);

private:
    using Table = std::map<std::pair<std::string, std::string>, Answer>;
    Table table;

    // For requests that name their route.
    template <class Reply, class Request>
    void Add(Reply (*answer)(Backend&, const Request&)) {
        Add(Request().GetApiName(), Request().GetMessageType(), answer);
    }
    template <class Reply, class Request>
    void Add(const std::string& apiName, const std::string& messageType,
             Reply (*answer)(Backend&, const Request&)) {
        table[{apiName, messageType}] = [answer](Backend& backend, const Json& body) -> std::string {
            Request request;
            ReadJson(body, request);
            if constexpr (std::is_void_v<Reply>) {
                answer(backend, request);
                return "";
            } else {
                return ToJson(answer(backend, request));
            }
        };
    }
    // For requests without a body.
    template <class Reply>
    void Add(const std::string& apiName, const std::string& messageType, Reply (*answer)(Backend&)) {
        table[{apiName, messageType}] = [answer](Backend& backend, const Json&) {
            return ToJson(answer(backend));
        };
    }

    template <class Reply>
    static std::string ToJson(const Reply& reply) {
        return WriteJson(reply);
    }
    static std::string ToJson(JsonText reply) { return std::move(reply.text); }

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
