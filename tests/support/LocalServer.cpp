/*
 * Serves HTTP over real loopback sockets, with one thread that accepts and one for each
 * connection. Each connection thread cuts whole requests out of the byte stream, records them
 * under the mutex and sends the handler's bytes unchanged. The handler is called outside the mutex
 * and possibly on several threads at once, so it has to guard its own state.
 */
#include "support/LocalServer.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

namespace {

// How long the first request in `received` is; 0 while it is not whole.
size_t RequestLength(const std::string& received) {
    size_t headersEnd = received.find("\r\n\r\n");
    if (headersEnd == received.npos) return 0;
    size_t length = headersEnd + 4;
    // The comparison also rules out npos and a match inside the body. With the headers ending at
    // 100 and a length of 5, the request is 109 bytes long.
    if (size_t at = received.find("Content-Length: "); at < headersEnd)
        length += std::stoul(received.substr(at + 16));
    return received.size() < length ? 0 : length;
}

// Takes the next request out of `received`, which gets what the connection brings. Empty once that is closed.
std::string ReadRequest(int connection, std::string& received) {
    char buffer[65536];
    // One recv may bring part of a request or more than one; what is left over stays in `received`
    // for the next call.
    while (!RequestLength(received)) {
        ssize_t count = recv(connection, buffer, sizeof(buffer), 0);
        if (count <= 0) return "";
        received.append(buffer, size_t(count));
    }
    std::string request = received.substr(0, RequestLength(received));
    received.erase(0, request.size());
    return request;
}

bool SendAll(int connection, const std::string& bytes) {
    for (size_t sent = 0; sent < bytes.size();) {
        // MSG_NOSIGNAL turns a connection closed by the client into an error here, not a signal
        // that ends the test process.
        ssize_t count = send(connection, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) return false;
        sent += size_t(count);
    }
    return true;
}

}  // namespace

LocalServer::LocalServer(Handler handler) : handler(std::move(handler)) {
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof(address);
    listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // The port is still 0, so the system picks a free one, and getsockname tells which.
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), length) != 0 || listen(listener, 128) != 0 ||
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length) != 0)
        throw std::runtime_error("cannot listen on this machine");
    port = ntohs(address.sin_port);
    accepting = std::thread([this] { Accept(); });
}

LocalServer::~LocalServer() {
    ending = true;
    // Wakes the blocked accept. Only after that thread is joined do `connections` and `threads`
    // stop growing, which lets the loops below go without a lock.
    shutdown(listener, SHUT_RDWR);
    accepting.join();
    for (int connection : connections) shutdown(connection, SHUT_RDWR);
    for (std::thread& thread : threads) thread.join();
    // Closed only after the threads have ended, so that none uses a descriptor number that was
    // given out again.
    for (int connection : connections) close(connection);
    close(listener);
}

std::vector<std::string> LocalServer::Requests() const {
    std::lock_guard lock(mutex);
    return requests;
}

std::string LocalServer::Ok(const std::string& body, const std::string& moreHeaders) {
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + moreHeaders +
           "\r\n" + body;
}

void LocalServer::Accept() {
    while (!ending) {
        int connection = accept(listener, nullptr, nullptr);
        if (connection < 0) return;
        connections.push_back(connection);
        threads.emplace_back([this, connection, number = ++accepted] { Serve(connection, number); });
    }
}

void LocalServer::Serve(int connection, int number) {
    std::string received;
    while (true) {
        std::string request = ReadRequest(connection, received);
        if (request.empty()) return;
        {
            std::lock_guard lock(mutex);
            requests.push_back(request);
        }
        std::string bytes = handler(request);
        // After LoseConnections with three accepted, numbers 1 to 3 get no more responses, though
        // their requests are still recorded and handled; number 4 is served.
        if (number <= lost) continue;
        bool hangsUp = bytes == HangUp;
        if (!hangsUp && !SendAll(connection, bytes)) return;
        if (hangsUp || bytes.find("Connection: close") != bytes.npos) {
            shutdown(connection, SHUT_RDWR);
            return;
        }
    }
}
