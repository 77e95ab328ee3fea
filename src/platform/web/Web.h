#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/routine/Operation.h"

// Connection: no way to the server, or it fell silent. Protocol: the server refused, with an HTTP status of 400 or
// more. Data: the answer came but is unusable: broken off, too large, or not to be written to its file.
enum class WebError { None, Connection, Protocol, Data };

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

// An answer on its way. It is done in a later frame than the request, also while the game is paused.
class WebRequest : public Operation {
public:
    const std::string& Body() const { return body; }
    const std::map<std::string, std::string>& Headers() const { return headers; }  // of the answer, names in lower case
    int Status() const { return status; }  // of HTTP; 0 without an answer
    WebError ErrorKind() const { return errorKind; }

protected:
    friend class Web;
    friend class WebTransfer;
    friend class WebScript;
    std::string body;
    std::map<std::string, std::string> headers;
    int status = 0;
    WebError errorKind = WebError::None;
};
using WebRequestPtr = std::shared_ptr<WebRequest>;

// Requests over http and https. Any number run side by side, and none holds up a frame.
class Web {
public:
    // The HTTP status is not judged: whatever comes back is the body. After 60 s of real time without a complete
    // answer it ends with an empty one.
    static WebRequestPtr Post(const std::string& address, const WebHeaders& headers, std::string body);

    // Has no time-out. An HTTP status of 400 or more is an error.
    static WebRequestPtr Get(const std::string& address, const WebHeaders& headers = {});
    // The same, with the body in a file instead of memory. The file appears only when it is complete.
    static WebRequestPtr GetFile(const std::string& address, const std::string& file, const WebHeaders& headers = {});

    static void Poll();  // the frame loop's own
};
