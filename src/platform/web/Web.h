#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/Seconds.h"
#include "platform/routine/AsyncOperation.h"

// Connection: no way to the server, or it fell silent or broke off.
// Protocol: the server refused, with an HTTP status of 400 or more.
// Data: the answer is of no use: too large, or not to be written to its file.
enum class WebError { None, Connection, Protocol, Data };

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

struct WebRequestOptions {
    bool isPost = false;
    std::string address;
    WebHeaders headers;
    std::string body;
    std::string file;  // where the answer's body goes; memory when empty
    Seconds timeout;   // in real time
};

// A question and its answer on the way. It is done in a later frame than it was asked, also while the game is
// paused; before that nothing of the answer may be read.
class WebRequest : public AsyncOperation {
public:
    struct IgnoringCase {
        bool operator()(const std::string& a, const std::string& b) const;
    };

    bool HasBegun() const { return begun; }  // files wait for their turn
    const std::string& Body() const { return body; }
    const std::map<std::string, std::string, IgnoringCase>& Headers() const { return headers; }
    int Status() const { return status; }  // of HTTP; 0 without an answer
    WebError ErrorKind() const { return errorKind; }

private:
    friend class Web;
    friend class FakeWeb;
    friend class WebTransfer;
    void Finish(WebError kind, std::string message);

    WebRequestOptions options;
    std::string body;
    std::map<std::string, std::string, IgnoringCase> headers;
    bool begun = false;
    int status = 0;
    WebError errorKind = WebError::None;
};
using WebRequestPtr = std::shared_ptr<WebRequest>;

// Requests over http and https. Any number run side by side, and none holds up a frame. An answer of more
// than 32 MB, or 256 MB in a file, is broken off with an error.
class Web {
public:
    // The HTTP status is not judged: whatever comes back is the body. After 60 s of real time without a
    // complete answer it ends with an empty one.
    static WebRequestPtr Post(std::string address, WebHeaders headers, std::string body);

    // Has no time-out: whoever waits for it watches its progress.
    static WebRequestPtr Get(std::string address, WebHeaders headers = {});
    // The same with the body in a file, which appears only when it is complete. Ends with an error when the
    // server is silent for longer than `timeout`.
    static WebRequestPtr GetFile(std::string address, std::string file, Seconds timeout = 60_s);

    // Ends it with an error, at once.
    static void Abort(const WebRequestPtr& request);

    // The frame loop's own. Whoever steps a routine to its end within one frame calls it between the steps,
    // so that requests go on meanwhile.
    static void Poll();

    // Returns when nothing is asked any more, or after this real time. For runs that do not go by the clock.
    static void WaitForResponses(Seconds atMost);

private:
    static WebRequestPtr Ask(WebRequestOptions options);
};
