#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/Seconds.h"
#include "platform/routine/AsyncOperation.h"

// Connection: the server cannot be reached, timed out, or closed the connection too early.
// Protocol: the server responded with an error, an HTTP status of 400 or more.
// Data: the response is too large, or cannot be written to its file.
enum class WebError { None, Connection, Protocol, Data };

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

struct WebRequestOptions {
    bool isPost = false;
    std::string address;
    WebHeaders headers;
    std::string body;
    std::string file;  // where the response's body goes; memory when empty
    Seconds timeout;   // in real time
};

// An HTTP request, and its response once it is done. That is always in a later frame, also while the game is
// paused; nothing of the response may be read before.
class WebRequest : public AsyncOperation {
public:
    struct IgnoreCase {
        bool operator()(const std::string& a, const std::string& b) const;
    };

    bool HasBegun() const { return begun; }  // files wait for their turn
    const std::string& Body() const { return body; }
    const std::map<std::string, std::string, IgnoreCase>& Headers() const { return headers; }
    int Status() const { return status; }  // of HTTP; 0 without a response
    WebError ErrorKind() const { return errorKind; }

private:
    friend class Web;
    friend class FakeWeb;
    friend class WebTransfer;
    void Finish(WebError kind, std::string message);

    WebRequestOptions options;
    std::string body;
    std::map<std::string, std::string, IgnoreCase> headers;
    bool begun = false;
    int status = 0;
    WebError errorKind = WebError::None;
};
using WebRequestPtr = std::shared_ptr<WebRequest>;

// The HTTP client, also for https. Any number of requests run in parallel, and none stalls a frame. A
// response of more than 32 MB, or 256 MB in a file, is aborted with an error.
class Web {
public:
    // The HTTP status is not judged: whatever comes back is the body. The timeout for the complete response
    // is 60 s of real time; the body is empty then.
    static WebRequestPtr Post(std::string address, WebHeaders headers, std::string body);

    // Without a timeout: whoever waits for it watches its progress.
    static WebRequestPtr Get(std::string address, WebHeaders headers = {});
    // Downloads the body to a file, which appears only when it is complete. Ends with an error when nothing
    // has arrived for longer than `timeout`.
    static WebRequestPtr GetFile(std::string address, std::string file, Seconds timeout = 60_s);

    // Ends it with an error immediately.
    static void Abort(const WebRequestPtr& request);

    // Called by the frame loop, and between the steps of a routine that is run to its end within one frame,
    // so that requests go on meanwhile.
    static void Poll();

    // Blocks until no request is pending, or for this real time. For runs that do not go by the clock.
    static void WaitForResponses(Seconds atMost);

private:
    static WebRequestPtr Send(WebRequestOptions options);
};
