#pragma once

#include <memory>
#include <mutex>
#include <string>

class Backend;
namespace httplib {
struct Request;
struct Response;
}  // namespace httplib

// Puts the backend on the network: this machine's own, which nobody outside reaches.
class Server {
public:
    static constexpr int Port = 8377;

    // To see what the game makes of it. In percent of the answers, or files.
    struct Trouble {
        double seconds = 0;  // that each answer takes
        double failing = 0;
        double damaged = 0;
    };

    Server(Backend& backend, Trouble trouble) : backend(backend), trouble(trouble) {}

    void Run();  // until the process ends; throws when it cannot listen

private:
    void Answer(const httplib::Request& request, httplib::Response& response);
    void SendFile(const httplib::Request& request, httplib::Response& response);
    void Send(std::shared_ptr<const std::string> body, const char* type, httplib::Response& response) const;

    Backend& backend;
    Trouble trouble;
    std::mutex mutex;  // the backend takes one request at a time
};
