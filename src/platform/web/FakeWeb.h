#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/Seconds.h"
#include "platform/reflect/Json.h"
#include "platform/web/Web.h"

// Answers web requests in place of the network while it exists, and keeps them to look at.
//
//     backend.On("player", "Login", {.body = R"({"Code":0})", .delay = 0.5_s});
//     ...
//     EXPECT_EQ(backend.Requests("player", "Login").size(), 1u);
//
// What no line fits goes to Otherwise, or ends as a connection error with a warning in the log.
class FakeWeb {
public:
    struct Request : WebRequestOptions {
        Json json;  // the body, when it is JSON
        std::string messageType;
    };
    struct Response {
        std::string body;
        int status = 200;
        Seconds delay;  // in real time; answers come in the order in which they are due
        WebError error = WebError::None;
        WebHeaders headers;
    };
    using Responder = std::function<Response(const Request&)>;

    FakeWeb();
    ~FakeWeb() { End(); }
    void End();  // requests go to the network again
    FakeWeb(const FakeWeb&) = delete;

    // For requests whose address ends with "/" + name, and whose JSON body has this "MessageType"; an empty
    // text fits any. Lines for the same requests are used one after the other, and the last one from then on.
    void On(std::string name, std::string messageType, Response response);
    void On(std::string name, std::string messageType, Responder responder);
    void Otherwise(Responder responder) { otherwise = std::move(responder); }

    std::vector<const Request*> Requests(std::string_view name = "", std::string_view messageType = "") const;
    bool keepsRequests = true;  // else each is forgotten with its answer, so that hours of play need no room

private:
    friend class Web;
    struct Line {
        std::string name, messageType;
        std::deque<Responder> responses;
    };
    struct Due {
        WebRequestPtr request;
        Response response;
        double asked, at;
    };
    static bool Fits(const Request& request, std::string_view name, std::string_view messageType);
    void Take(const WebRequestPtr& request);
    Response Decide(const Request& request);
    void RespondDue(bool isSameFrame);
    static void Finish(WebRequest& request, Response& response);
    double Now() const;

    static inline FakeWeb* active = nullptr;
    FakeWeb* former;
    std::vector<Line> lines;
    Responder otherwise;
    std::deque<Request> requests;
    std::vector<Due> due;
    double ahead = 0;  // of the game's clock: when polled again and again within a frame
};
