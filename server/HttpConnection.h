#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <span>
#include <string>

struct HttpRequest {
    std::string method, path, body;
    std::string authToken;  // of the install that sends it; may be empty
    bool acceptsGzip = false;
    bool isGzip = false;
    bool isTooLarge = false;  // without its body then
};

// The body is read in chunks while it is sent, so that a large file never lies in memory.
struct HttpResponse {
    int status = 200;
    const char* type = "application/json";
    bool isGzip = false;
    size_t size = 0;
    size_t buffered = 0;                                           // of it in memory, for this response alone
    std::function<void(size_t start, std::span<char> into)> read;  // throws when it cannot
};

// An HTTP connection to a game, which sends one request after the other (keep-alive). All calls are
// non-blocking. An invalid request raises an error: the connection has to be closed.
class HttpConnection {
public:
    using Clock = std::chrono::steady_clock;

    explicit HttpConnection(int socket) : socket(socket) {}
    ~HttpConnection();
    HttpConnection(const HttpConnection&) = delete;

    int Socket() const { return socket; }
    bool IsResponding() const { return !head.empty(); }
    bool IsThrottled() const;  // by the time that its response shall take (--slow)

    bool Receive();                            // this and Send: false when the game has closed it
    std::optional<HttpRequest> TakeRequest();  // once it is whole
    void Respond(HttpResponse next, double seconds);
    bool Send();

    size_t Buffered() const { return received.size() + response.buffered; }  // bytes in memory
    Clock::time_point LastActivity() const { return lastActivity; }          // when anything came or went

private:
    void ReadHead(size_t length);
    void SkipBody();
    size_t Due() const;  // how much of the response may be sent by now
    size_t Total() const { return head.size() + response.size; }

    int socket;
    Clock::time_point lastActivity = Clock::now();

    std::string received;
    HttpRequest request;  // all but its body, when its head has come
    size_t bodyStart = 0, bodySize = 0;
    size_t unread = 0;  // what is still to come of a body that is skipped

    std::string head;  // of the response; empty while there is none
    HttpResponse response;
    size_t sent = 0;  // of both
    Clock::time_point responseStart;
    double responseSeconds = 0;
};
