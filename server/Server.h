#pragma once

#include <memory>
#include <string>
#include <vector>

#include "HttpConnection.h"
#include "JsonResponse.h"

class Backend;

// Puts the backend on the network: this machine's own, which nobody outside reaches. One thread does it all,
// a little for each line in turn, so that any number of silent or slow ones holds up nobody.
class Server {
public:
    static constexpr int UsualPort = 8377;

    // To see what the game makes of it. In percent of the answers, or files.
    struct FaultInjection {
        double seconds = 0;  // that each answer takes
        double failing = 0;
        double damaged = 0;
    };

    // Throws when it cannot listen there. Port 0 is any that is free.
    Server(Backend& backend, FaultInjection faults, int port = UsualPort);
    ~Server();
    Server(const Server&) = delete;

    void Run();      // until the process ends
    void RunOnce();  // does what there is to do, or waits a moment for it
    int Port() const;

private:
    void Accept();
    bool Serve(HttpConnection& connection, short events);  // false when it has ended
    size_t CloseIdlest(size_t leastHeld);
    HttpResponse Handle(const HttpRequest& request) const;
    HttpResponse HandleCall(const std::function<JsonResponse()>& handle) const;
    HttpResponse SendFile(const std::string& path) const;

    Backend& backend;
    FaultInjection faults;
    int listener;
    std::vector<std::unique_ptr<HttpConnection>> connections;
};
