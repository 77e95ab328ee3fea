#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A web server on this machine, for the tests of the real network code. It sends what `handler` gives, byte
// for byte, so a test can also have it send nonsense. It keeps the requests as they came.
class LocalServer {
public:
    // Called with the whole request, on other threads. With an empty response the connection stays open, and
    // idle.
    using Handler = std::function<std::string(const std::string& request)>;

    static constexpr const char* HangUp = "hang up";  // in place of a response

    explicit LocalServer(Handler handler);
    ~LocalServer();

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port); }
    std::vector<std::string> Requests() const;

    // As when a phone changes its network: the present connections stay open, but nothing comes by them any
    // more.
    void LoseConnections() { lost = accepted.load(); }

    // A whole, correct response.
    static std::string Ok(const std::string& body, const std::string& moreHeaders = "");

private:
    void Accept();
    void Serve(int connection, int number);

    Handler handler;
    int listener = -1;
    int port = 0;
    std::atomic<bool> ending = false;
    std::atomic<int> accepted = 0, lost = 0;  // connections; the first ones are lost
    mutable std::mutex mutex;
    std::vector<int> connections;
    std::vector<std::thread> threads;
    std::vector<std::string> requests;
    std::thread accepting;
};
