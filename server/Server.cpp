#include "Server.h"

#include <httplib.h>

#include <chrono>
#include <random>
#include <thread>

#include "Backend.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"

namespace {

constexpr size_t LargestRequest = 16 << 20;
constexpr size_t Threads = 64;  // each open line of a game keeps one
constexpr size_t Pieces = 50;   // of a slow answer

bool Happens(double percent) {
    static thread_local std::minstd_rand random(std::random_device{}());
    return percent > 0 && std::uniform_real_distribution<>(0, 100)(random) < percent;
}

// Refuses what the game never sends and the library does not bound: a range may reach beyond the end of the
// answer, into whatever lies there in memory, and a small packed body may unpack to any size.
auto RefuseUnbounded(const httplib::Request& request, httplib::Response& response) {
    using Handled = httplib::Server::HandlerResponse;
    if (!request.has_header("Range") && !request.has_header("Content-Encoding")) return Handled::Unhandled;
    response.status = 400;
    return Handled::Handled;
}

// Without sharing the port, which would let a second server start unnoticed.
void SetOptions(socket_t socket) {
    int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
}

// The library lets five lines wait for their turn; a game that opens more at once loses a second.
void LengthenQueue(socket_t socket) {
    listen(socket, 128);
}

}  // namespace

void Server::Run() {
    httplib::Server server;
    server.new_task_queue = [] { return new httplib::ThreadPool(Threads); };
    socket_t door = -1;
    server.set_socket_options([&](socket_t socket) { SetOptions(door = socket); });
    server.set_tcp_nodelay(true);
    server.set_keep_alive_max_count(100'000);
    server.set_payload_max_length(LargestRequest);
    server.set_pre_routing_handler(RefuseUnbounded);
    server.Post("/api/([A-Za-z]+)", [this](auto& request, auto& response) { Answer(request, response); });
    server.Get("/files/(.+)", [this](auto& request, auto& response) { SendFile(request, response); });
    if (!server.bind_to_port("127.0.0.1", Port))
        throw std::runtime_error("port " + std::to_string(Port) + " is taken: does another one run?");
    LengthenQueue(door);
    // Games that start at the same moment need not wait for this until they ask.
    std::jthread preparing([this] {
        std::lock_guard lock(mutex);
        Guarded("preparing the content", [this] { backend.content->Update(); });
    });
    server.listen_after_bind();
}

void Server::Answer(const httplib::Request& request, httplib::Response& response) {
    Reply reply;
    if (!Happens(trouble.failing)) {
        std::lock_guard lock(mutex);
        reply = backend.Answer(request.matches[1], request.body);
    }
    if (reply)
        Send(reply, "application/json", response);
    else
        response.status = 500;
}

void Server::SendFile(const httplib::Request& request, httplib::Response& response) {
    std::string path;
    {
        std::lock_guard lock(mutex);
        path = backend.FindFile(request.matches[1]);
    }
    std::optional<std::string> bytes = path.empty() ? std::nullopt : Files::Read(path);
    if (!bytes || Happens(trouble.failing)) {
        response.status = bytes ? 500 : 404;
        return;
    }
    if (!bytes->empty() && Happens(trouble.damaged)) (*bytes)[bytes->size() / 2] ^= 1;
    Send(std::make_shared<std::string>(std::move(*bytes)), "application/octet-stream", response);
}

void Server::Send(std::shared_ptr<const std::string> body, const char* type,
                  httplib::Response& response) const {
    if (body->empty()) return;
    size_t piece = trouble.seconds > 0 ? body->size() / Pieces + 1 : body->size();
    std::chrono::duration<double> pause(trouble.seconds * double(piece) / double(body->size()));
    response.set_content_provider(body->size(), type, [=](size_t start, size_t left, auto& sink) {
        std::this_thread::sleep_for(pause);
        return sink.write(body->data() + start, std::min(piece, left));
    });
}
