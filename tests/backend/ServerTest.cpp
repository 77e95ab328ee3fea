/*
 * Runs the server on real sockets of this machine, with the clients in the same process. The
 * server works only inside RunOnce(), so a test has to call it between sending and reading;
 * Finish() does so in turn with Web::Poll() until a response is there. Ordinary requests go
 * through Web, while broken, slow or unfinished ones are written by hand to sockets from
 * Connect(). Each server gets port 0, for which the system picks a free one, and AddressOf() asks
 * for it afterwards. After a misuse, ExpectResponse() checks that others are still served.
 */
#include "Server.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <future>
#include <random>

#include "Limits.h"
#include "backend/records/UserRequests.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "support/LocalBackend.h"
#include "support/TestGame.h"

namespace {

// The server on the network, and clients that send it requests.
struct ServerOnNetwork : testing::Test {
    // Stands before `backend`, which is made from it and has to be destroyed first.
    TestGame game;
    LocalBackend backend{game};
    std::vector<int> clients;

    ServerOnNetwork() { game.backend.End(); }
    ~ServerOnNetwork() {
        for (int client : clients) close(client);
    }

    static std::string AddressOf(const Server& server) {
        return "http://127.0.0.1:" + std::to_string(server.Port());
    }
    static int PortOf(int listening) {
        sockaddr_in address = {};
        socklen_t length = sizeof(address);
        // Gives the port that the system has picked, in network byte order.
        getsockname(listening, reinterpret_cast<sockaddr*>(&address), &length);
        return ntohs(address.sin_port);
    }
    static void Finish(Server& server, const WebRequestPtr& request) {
        // The limit turns a server that never responds into a failed test. The ASSERT below leaves
        // only this method, so the caller goes on.
        for (int i = 0; i < 20'000 && !request->IsDone(); ++i) {
            server.RunOnce();
            Web::Poll();
        }
        ASSERT_TRUE(request->IsDone());
    }
    int Connect(const Server& server) {
        sockaddr_in address = {};
        address.sin_family = AF_INET;
        address.sin_port = htons(uint16_t(server.Port()));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        // Kept in `clients` at once, so it is closed at the end even if connect() fails. The
        // system completes the connection itself, before the server accepts it in RunOnce().
        clients.push_back(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0));
        EXPECT_EQ(connect(clients.back(), reinterpret_cast<sockaddr*>(&address), sizeof(address)), 0);
        return clients.back();
    }
    void ExpectResponse(Server& server) {
        auto request = Web::Post(AddressOf(server) + "/api/User", {}, "{}");
        Finish(server, request);
        EXPECT_EQ(request->Status(), 200);
        EXPECT_NE(request->Body().find("ResponseCode"), std::string::npos);
    }
};

}  // namespace

TEST_F(ServerOnNetwork, SendsFiles) {
    const std::string name = "/files/" + Bundles::UrlOf("atlas_main"), file = game.folder / "file";
    std::string right = Files::Read(backend.FindFile(Bundles::UrlOf("atlas_main"))).value();
    // `isRight` tells whether the bytes arrive unchanged. A damaged file has the right status and
    // size, so only comparing its content shows it.
    struct Case {
        const char* what;
        Server::FaultInjection faults;
        int status;
        bool isRight;
    };
    const Case cases[] = {
        {"at once", {}, 200, true},
        {"slowly", {.seconds = 0.1}, 200, true},
        {"damaged", {.damaged = 100}, 200, false},
        {"not at all", {.failing = 100}, 500, false},
    };
    for (const Case& c : cases) {
        // The faults are given when a server is made, so each case has its own.
        Server server(backend, c.faults, 0);
        // Otherwise the file of the case before could pass for this one.
        Files::Delete(file);
        auto request = Web::GetFile(AddressOf(server) + name, file);
        Finish(server, request);
        EXPECT_EQ(request->Status(), c.status) << c.what;
        EXPECT_EQ(Files::Size(file), c.status == 200 ? int64_t(right.size()) : 0) << c.what;
        EXPECT_EQ(Files::Read(file) == right, c.isRight) << c.what;
    }
}

// ./play checks this before it starts the game.
TEST_F(ServerOnNetwork, IsToldFromOtherPrograms) {
    auto check = [](int port, const std::function<void()>& respond) {
        std::string command =
            "'" + Folders::Content() + "/../tools/check-port' " + std::to_string(port) + " 2>&1";
        // Reading from the tool blocks until it ends, so it runs in another thread while this one
        // lets the server respond.
        auto said = std::async(std::launch::async, [&] {
            FILE* tool = popen(command.c_str(), "r");
            std::string text;
            for (int letter; (letter = fgetc(tool)) != EOF;) text += char(letter);
            // Only an exit code of 0 adds "ours". Since the test expects exactly that word, the
            // tool must print nothing when it finds this server.
            return pclose(tool) == 0 ? "ours" + text : text;
        });
        while (said.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready) respond();
        return said.get();
    };
    // Also a server that is set to wait 60 seconds or to fail has to be recognised.
    for (Server::FaultInjection faults : {Server::FaultInjection(), {.seconds = 60}, {.failing = 100}}) {
        Server server(backend, faults, 0);
        EXPECT_EQ(check(server.Port(), [&] { server.RunOnce(); }), "ours")
            << "slow " << faults.seconds << " failing " << faults.failing;
    }
    // Non-blocking, so accept() comes back at once with -1 while nobody has connected, and the
    // loop in `check` can go on.
    int other = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    clients.push_back(other);
    ASSERT_EQ(listen(other, 1), 0);  // at any free port
    // Hangs up on each connection without a word, as a program that isn't this server might. The
    // tool then has to name the process that holds the port, which is this one.
    std::string said = check(PortOf(other), [&] { close(accept(other, nullptr, nullptr)); });
    EXPECT_TRUE(said.starts_with("tests (process " + std::to_string(getpid()) + ")")) << said;
}

TEST_F(ServerOnNetwork, ClosesConnectionsThatBringNoRequest) {
    const std::string start = "POST /api/User HTTP/1.1\r\n";
    // In turn: a first line without an end, a header that is too long, a body of unknown length, a
    // negative length and a line that isn't HTTP.
    const std::string cases[] = {
        std::string(20'000, 'x'),
        start + "X: " + std::string(20'000, 'x'),
        start + "Transfer-Encoding: chunked\r\n\r\n",
        start + "Content-Length: -1\r\n\r\n",
        "hello\r\n\r\n",
    };
    Server server(backend, {}, 0);
    for (const std::string& text : cases) {
        int client = Connect(server);
        ASSERT_EQ(send(client, text.data(), text.size(), 0), ssize_t(text.size()));
        game.ExpectError("serving a game");
        for (int i = 0; i < 3; ++i) server.RunOnce();
        char response;
        // recv() leaves errno alone when it returns 0 for a closed connection, so an older EAGAIN
        // must not remain in it.
        errno = 0;
        EXPECT_LE(recv(client, &response, 1, MSG_DONTWAIT), 0) << text.substr(0, 60);
        // EAGAIN would mean that the connection is still open and just has nothing to read.
        EXPECT_NE(errno, EAGAIN) << text.substr(0, 60);
        ExpectResponse(server);
    }
}

// Installs of former versions do not ask for it, and could not read it.
TEST_F(ServerOnNetwork, CompressesForThoseWhoAskForIt) {
    Server server(backend, {}, 0);
    auto headOf = [&](const std::string& header) {
        int client = Connect(server);
        std::string request =
            "GET /files/" + Bundles::UrlOf("atlas_main") + " HTTP/1.1\r\n" + header + "\r\n";
        send(client, request.data(), request.size(), 0);
        // One byte is left for the closing zero. Only the first 199 bytes are read, so the header
        // has to stand within them.
        char response[200] = {};
        for (int i = 0; i < 200 && recv(client, response, sizeof(response) - 1, MSG_DONTWAIT) < 0; ++i)
            server.RunOnce();
        return std::string(response);
    };
    EXPECT_EQ(headOf("").find("gzip"), std::string::npos);
    EXPECT_NE(headOf("Accept-Encoding: deflate, gzip\r\n").find("\r\nContent-Encoding: gzip\r\n"),
              std::string::npos);
}

TEST_F(ServerOnNetwork, RefusesRequestsThatAreTooLarge) {
    struct Case {
        const char* route;
        size_t size;
        int status;
    };
    // The limit itself is still accepted and one byte more is not: Limits::Request gives 200 and
    // Limits::Request + 1 gives 413. Saves have a limit of their own.
    const Case cases[] = {
        {"/api/User", Limits::Request, 200},
        {"/api/User", Limits::Request + 1, 413},
        {"/api/CloudSave", Limits::Save, 200},
        {"/api/CloudSave", 20'000'000, 413},
    };
    Server server(backend, {}, 0);
    for (const Case& c : cases) {
        auto request = Web::Post(AddressOf(server) + c.route, {}, std::string(c.size, ' '));
        Finish(server, request);
        EXPECT_EQ(request->Status(), c.status) << c.route << " " << c.size;
        ExpectResponse(server);
    }
}

TEST_F(ServerOnNetwork, RespondsBesideAnyNumberOfIdleConnections) {
    Server server(backend, {}, 0);
    for (int i = 0; i < 450; ++i) {
        // The connection sends nothing and stays open until the test ends.
        Connect(server);
        server.RunOnce();
    }
    ExpectResponse(server);
}

TEST_F(ServerOnNetwork, TakesLongAndSlowRequestsBesideUnfinishedOnes) {
    Server server(backend, {}, 0);
    const std::string request = "POST /api/User HTTP/1.1\r\nContent-Length: 2\r\n\r\n{}";
    int slow = Connect(server);
    // All but the last brace, so this request is still waiting while the others fill the server's
    // buffers.
    send(slow, request.data(), request.size() - 1, 0);
    for (int i = 0; i < 3; ++i) server.RunOnce();
    const std::string unfinished =
        "POST /api/CloudSave HTTP/1.1\r\nContent-Length: 4000000\r\n\r\n" + std::string(3'900'000, ' ');
    // Each client announces 4,000,000 bytes and sends 3,900,000 of them. The loop ends only when
    // the clients together have sent more than Limits::Buffered.
    for (size_t all = 0; all < Limits::Buffered + unfinished.size(); all += unfinished.size()) {
        int client = Connect(server);
        // The server reads in this same thread. A send() that blocks on a full socket would wait
        // for it forever, so each try is followed by RunOnce().
        for (size_t sent = 0; sent < unfinished.size(); server.RunOnce()) {
            ssize_t count =
                send(client, &unfinished[sent], unfinished.size() - sent, MSG_DONTWAIT | MSG_NOSIGNAL);
            // Any other error means that the server has closed this connection, which it may do
            // with an unfinished request.
            if (count < 0 && errno != EAGAIN) break;
            sent += size_t(std::max<ssize_t>(count, 0));
        }
    }
    std::string body(3'000'000, ' ');
    std::ranges::generate(body, std::minstd_rand());  // which stays as long when it is compressed
    auto large = Web::Post(AddressOf(server) + "/api/CloudSave", {}, body);
    Finish(server, large);
    EXPECT_EQ(large->Status(), 200);
    // The missing brace completes the first request. A byte of response shows that its connection
    // was not given up for the others.
    send(slow, "}", 1, MSG_NOSIGNAL);
    for (int i = 0; i < 3; ++i) server.RunOnce();
    char response;
    EXPECT_EQ(recv(slow, &response, 1, MSG_DONTWAIT), 1);
}

TEST_F(ServerOnNetwork, RespondsToManyGamesAtOnce) {
    const std::string request = "POST /api/User HTTP/1.1\r\nContent-Length: 2\r\n\r\n{}";
    Server server(backend, {}, 0);
    for (int i = 0; i < 500; ++i) {
        Connect(server);
        // New connections wait in a queue until the server accepts them. A round now and then
        // keeps 500 of them from filling it.
        if (i % 100 == 0) server.RunOnce();
    }
    // The second round goes over the same connections, so they must stay open after a response.
    for (int round = 0; round < 2; ++round) {
        for (int client : clients) send(client, request.data(), request.size(), MSG_NOSIGNAL);
        for (int i = 0; i < 5; ++i) server.RunOnce();
        char response[1000];
        auto hasResponse = [&](int client) {
            return recv(client, response, sizeof(response), MSG_DONTWAIT) > 0;
        };
        EXPECT_EQ(std::ranges::count_if(clients, hasResponse), 500) << "round " << round;
    }
}

TEST_F(ServerOnNetwork, AuthenticatesTheInstall) {
    Server server(backend, {}, 0);
    LoginRequest login;
    login.UserId = "ann";
    std::string text = WriteJson(APIRequest<LoginRequest>{backend.content->key, "login", login});
    std::string codes;
    // The first token to log in as ann is accepted. Another one and an empty one get 401, and the
    // first still works afterwards, so the refused tries have changed nothing.
    for (const char* authToken : {"phone.secret", "eve.secret", "", "phone.secret"}) {
        auto request = Web::Post(AddressOf(server) + "/api/User", {{"player-proof", authToken}}, text);
        Finish(server, request);
        codes += std::to_string(ReadJson<APIResult>(request->Body()).ResponseCode) + " ";
    }
    EXPECT_EQ(codes, "0 401 401 0 ");
}
