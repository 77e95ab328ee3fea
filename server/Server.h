#pragma once

#include <memory>
#include <string>
#include <vector>

#include "HttpConnection.h"
#include "JsonResponse.h"

class Backend;

// The HTTP server for the backend, on this machine's own network (localhost). One thread runs an event loop
// with non-blocking connections, so that any number of idle or slow ones blocks nobody.
class Server {
public:
    static constexpr int UsualPort = 8377;

    // Simulates a bad network and damaged files. In percent of the responses, or files.
    struct FaultInjection {
        double seconds = 0;  // that each response takes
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
    bool HasLong() const;
    size_t CloseIdlest(size_t minBuffered);
    HttpResponse Handle(const HttpRequest& request) const;
    HttpResponse HandleCall(const std::function<JsonResponse()>& handle) const;
    HttpResponse SendFile(const std::string& path) const;

    Backend& backend;
    FaultInjection faults;
    int listener;
    std::vector<std::unique_ptr<HttpConnection>> connections;
};
