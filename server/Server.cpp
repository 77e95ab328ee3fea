/*
 * Serves HTTP with one thread and one poll loop. Each RunOnce waits for the sockets, lets Serve
 * take each connection a step further, and accepts new ones last. A request becomes an
 * HttpResponse whose read function hands out the body piece by piece. A closed connection stays in
 * `connections` as a null pointer until the next erase, which code that walks the list has to
 * allow for.
 */
#include "Server.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <random>

#include "Backend.h"
#include "Compression.h"
#include "Limits.h"
#include "platform/base/Log.h"
#include "platform/text/Url.h"

namespace {

// Draws from 0 up to 100, so 25 hits about one call in four, and 0 never does.
bool Happens(double percent) {
    static std::minstd_rand random(std::random_device{}());
    return percent > 0 && std::uniform_real_distribution<>(0, 100)(random) < percent;
}

// Each may have a file open as well. A process gets 1024 of both, unless it asks for more.
size_t MaxConnections() {
    constexpr rlim_t enough = 10'000, reserve = 100;
    rlimit files = {};
    getrlimit(RLIMIT_NOFILE, &files);
    // Raises the soft limit to the hard one, but to 10,000 at most, and never lowers it. With
    // 10,000 files, 100 are kept back for other uses and (10,000 - 100) / 2 = 4,950 connections
    // remain.
    files.rlim_cur = std::max(files.rlim_cur, std::min(files.rlim_max, enough));
    setrlimit(RLIMIT_NOFILE, &files);
    return size_t(std::min(files.rlim_cur, enough) - reserve) / 2;
}

int Listen(int port) {
    int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    // Without sharing the port, which would let a second server start unnoticed.
    int yes = 1;
    // Lets a restarted server bind while connections of the last run still linger in TIME_WAIT.
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof(address)) == 0 &&
        listen(listener, SOMAXCONN) == 0)
        return listener;
    // The destructor does not run when the constructor throws, so the socket has to be closed
    // here.
    close(listener);
    throw std::runtime_error("port " + std::to_string(port) + " is taken: does another one run?");
}

// An open file; closed with the last copy of what reads it.
std::shared_ptr<int> Open(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return nullptr;
    return {new int(file), [](int* opened) {
                close(*opened);
                delete opened;
            }};
}

}  // namespace

Server::Server(Backend& backend, FaultInjection faults, int port)
    : backend(backend), faults(faults), listener(Listen(port)) {}

Server::~Server() {
    close(listener);
}

// Asks the system, because for port 0 the real number is known only after bind.
int Server::Port() const {
    sockaddr_in address = {};
    socklen_t length = sizeof(address);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
    return ntohs(address.sin_port);
}

void Server::Run() {
    // In advance, so that the first request of a game need not wait for it.
    TryRun("preparing the content", [this] { backend.content->Update(); });
    while (true) {
        RunOnce();
        TryRun("copying what players saved", [this] { backend.saved.Backup(); });
    }
}

// ---- Connections

void Server::RunOnce() {
    std::vector<pollfd> sockets = {{listener, POLLIN, 0}};
    bool isThrottled = false;
    for (const auto& connection : connections) {
        isThrottled |= connection->IsThrottled();
        // A throttled connection waits for time to pass. Asking for POLLOUT would wake poll at
        // once, again and again; the shorter wait of 5 ms looks after it instead.
        short events = connection->IsThrottled() ? 0 : connection->IsResponding() ? POLLOUT : POLLIN;
        sockets.push_back({connection->Socket(), events, 0});
    }
    poll(sockets.data(), sockets.size(), isThrottled ? 5 : 100);

    size_t buffered = 0;
    for (const auto& connection : connections) buffered += connection->Buffered();
    for (size_t i = 0; i < connections.size(); ++i) {
        if (!connections[i]) continue;
        buffered -= connections[i]->Buffered();
        // Stays false when Serve throws, so a failing connection is closed and the others go on.
        bool goesOn = false;
        TryRun("serving a game", [&] { goesOn = Serve(*connections[i], sockets[i + 1].revents); });
        if (goesOn)
            buffered += connections[i]->Buffered();
        else
            connections[i].reset();
        while (buffered > Limits::Buffered) buffered -= CloseIdlest(HasLong() ? Limits::Long : 1);
    }
    // Only now: erasing within the loop would shift the connections against `sockets`, where
    // connection i has entry i + 1.
    std::erase(connections, nullptr);
    if (sockets[0].revents) Accept();
}

// Those go first: else a few who never finish a long request could keep out everybody.
bool Server::HasLong() const {
    return std::ranges::any_of(connections, [](const auto& connection) {
        return connection && connection->Buffered() >= Limits::Long;
    });
}

// Of those that buffer so much, closes the one that was idle for the longest time, to make room for others.
size_t Server::CloseIdlest(size_t minBuffered) {
    // Closed connections and those that buffer less get the latest possible time, so the minimum
    // passes over them. At least one has to qualify: RunOnce calls this only while something is
    // buffered, Accept only with a full list.
    auto lastActivity = [=](const auto& connection) {
        return connection && connection->Buffered() >= minBuffered ? connection->LastActivity()
                                                                   : HttpConnection::Clock::time_point::max();
    };
    auto& idlest = *std::ranges::min_element(connections, {}, lastActivity);
    size_t buffered = idlest->Buffered();
    idlest.reset();
    return buffered;
}

// Accepts all that wait.
void Server::Accept() {
    static const size_t maxConnections = MaxConnections();
    while (true) {
        int socket = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
        if (socket < 0) return;
        int yes = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof(yes));
        if (connections.size() >= maxConnections) CloseIdlest(0);
        std::erase(connections, nullptr);
        connections.push_back(std::make_unique<HttpConnection>(socket));
    }
}

bool Server::Serve(HttpConnection& connection, short events) {
    if (events & (POLLERR | POLLHUP)) return false;
    if (events & POLLIN && !connection.Receive()) return false;
    if (events & POLLOUT && !connection.Send()) return false;
    // Also right after a response has been sent: the next request may already be buffered, and
    // poll would not report bytes that were received before.
    if (!connection.IsResponding())
        if (std::optional<HttpRequest> request = connection.TakeRequest())
            connection.Respond(request->acceptsGzip ? Compress(Handle(*request)) : Handle(*request),
                               faults.seconds);
    return connection.IsThrottled() ||
           HttpConnection::Clock::now() - connection.LastActivity() < Limits::IdleTimeout;
}

// ---- Responses

HttpResponse Server::Handle(const HttpRequest& request) const {
    constexpr std::string_view api = "/api/", services = "/world/", files = "/files/";
    if (request.isTooLarge) return {.status = 413};
    std::string path = UnescapeUrl(request.path);
    if (request.method == "POST" && path.starts_with(api))
        return HandleCall(
            [&] { return backend.Handle(path.substr(api.size()), request.body, request.authToken); });
    if (request.method == "POST" && path.starts_with(services))
        return HandleCall([&] {
            return backend.HandleService(path.substr(services.size()), request.body, request.authToken);
        });
    if (request.method == "GET" && path.starts_with(files)) return SendFile(path.substr(files.size()));
    return {.status = 404};
}

HttpResponse Server::HandleCall(const std::function<JsonResponse()>& handle) const {
    // A simulated failure skips the call, so nothing is changed by it.
    JsonResponse response = Happens(faults.failing) ? nullptr : handle();
    if (!response) return {.status = 500};
    // Has to come before `read` copies the pointer, which would raise the count. A text that
    // someone else holds too takes no extra memory here and counts as 0.
    size_t buffered = response.use_count() > 1 ? 0 : response->size();  // all share the game's database
    auto read = [response](size_t start, std::span<char> into) {
        response->copy(into.data(), into.size(), start);
    };
    return {.size = response->size(), .buffered = buffered, .read = read};
}

HttpResponse Server::SendFile(const std::string& path) const {
    std::string found = backend.FindFile(path);
    std::shared_ptr<int> file = found.empty() ? nullptr : Open(found);
    struct stat about;
    if (!file || fstat(*file, &about) != 0) return {.status = 404};
    if (Happens(faults.failing)) return {.status = 500};

    size_t size = size_t(about.st_size);
    // Equal to size, it lies behind the last byte and spoils nothing. Otherwise one bit in the
    // middle flips: with 10 bytes that is in byte 5, which a piece starting at 4 finds at into[1].
    size_t damaged = Happens(faults.damaged) ? size / 2 : size;
    auto read = [=](size_t start, std::span<char> into) {
        // The response has promised `size` bytes already, so a short read cannot be passed on.
        if (pread(*file, into.data(), into.size(), off_t(start)) != ssize_t(into.size()))
            throw std::runtime_error("a file has become shorter");
        if (damaged >= start && damaged - start < into.size()) into[damaged - start] ^= 1;
    };
    return {.type = "application/octet-stream", .size = size, .read = read};
}
