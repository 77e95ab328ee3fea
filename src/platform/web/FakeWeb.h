#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/Seconds.h"
#include "platform/reflect/Json.h"
#include "platform/web/Web.h"

// Mocks the network: while it exists it responds to all web requests, and keeps them for the test to look at.
//
//     backend.On("player", "Login", {.body = R"({"Code":0})", .delay = 0.5_s});
//     ...
//     EXPECT_EQ(backend.Requests("player", "Login").size(), 1u);
//
// A request without a stub goes to Otherwise, or ends as a connection error with a warning in the log.
class FakeWeb {
public:
    struct Request : WebRequestOptions {
        Json json;  // the body, when it is JSON
        std::string messageType;
    };
    struct Response {
        std::string body;
        int status = 200;
        Seconds delay;  // in real time; responses come in the order in which they are due
        WebError error = WebError::None;
        WebHeaders headers;
    };
    using Responder = std::function<Response(const Request&)>;

    FakeWeb();
    ~FakeWeb() { End(); }
    void End();  // requests go to the network again
    FakeWeb(const FakeWeb&) = delete;

    // Adds a stub for requests whose address ends with "/" + name, and whose JSON body has this
    // "MessageType"; an empty text fits any. Several for the same requests are used one after the other, and
    // the last one from then on.
    void On(std::string name, std::string messageType, Response response);
    void On(std::string name, std::string messageType, Responder responder);
    void Otherwise(Responder responder) { otherwise = std::move(responder); }

    std::vector<const Request*> Requests(std::string_view name = "", std::string_view messageType = "") const;
    bool keepsRequests = true;  // false: hours of play would fill the memory

private:
    friend class Web;
    struct Stub {
        std::string name, messageType;
        std::deque<Responder> responses;
    };
    struct Pending {
        WebRequestPtr request;
        Response response;
        double sent, due;
    };
    static bool Fits(const Request& request, std::string_view name, std::string_view messageType);
    void Take(const WebRequestPtr& request);
    Response Respond(const Request& request);
    void RespondDue(bool isSameFrame);
    static void Finish(WebRequest& request, Response& response);
    double Now() const;

    static inline FakeWeb* active = nullptr;
    FakeWeb* former;
    std::vector<Stub> stubs;
    Responder otherwise;
    std::deque<Request> requests;
    std::vector<Pending> pending;
    double ahead = 0;  // of the game's clock: when polled again and again within a frame
};
