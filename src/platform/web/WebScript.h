#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/Seconds.h"
#include "platform/reflect/Json.h"
#include "platform/web/Web.h"

// Answers web requests in place of the network while it exists, and keeps them to look at.
//
//     WebScript backend;
//     backend.On("player", "Login", {.body = R"({"Code":0})", .delay = 0.5_s});
//     ...
//     EXPECT_EQ(backend.Requests("player", "Login").size(), 1u);
//
// What no line fits ends as a connection error.
class WebScript {
public:
    struct Request {
        bool isPost = false;
        std::string address;
        std::string name;  // the last part of the address's path: the API's name
        WebHeaders headers;
        std::string body;
        Json json;         // the body, when it is JSON
        std::string MessageType() const;
    };
    struct Answer {
        std::string body;
        int status = 200;
        Seconds delay;     // of real time; answers come in the order in which they are due
        WebError error = WebError::None;
        std::map<std::string, std::string> headers;
    };
    using Answerer = std::function<Answer(const Request&)>;

    WebScript();
    ~WebScript();
    WebScript(const WebScript&) = delete;

    // Answers requests to `name` whose JSON body has this "MessageType"; an empty text fits any. Several lines for
    // the same requests are used one after the other, and the last one from then on.
    void On(std::string name, std::string messageType, Answer answer);
    void On(std::string name, std::string messageType, Answerer answerer);

    const std::deque<Request>& Requests() const { return requests; }  // all of them, in order
    std::vector<const Request*> Requests(std::string_view name, std::string_view messageType = "") const;

private:
    friend class Web;
    struct Line {
        std::string name, messageType;
        std::deque<Answerer> answers;
    };
    Answer Decide(const Request& request);

    std::vector<Line> lines;
    std::deque<Request> requests;
};
