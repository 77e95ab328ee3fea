/*
 * Runs the web client against small servers on this machine and, in the last three tests, against
 * the scripted backend that a test game brings along. Ending that backend is what lets requests
 * out to real sockets. Two clocks are at work: timeouts and second attempts go by the time passed
 * to game frames, while the network and the servers' threads need real time, which the helpers
 * give them by polling in a loop. Servers answer from threads of their own, so what a handler
 * shares with its test is atomic, and a handler that returns an empty text leaves the client
 * waiting.
 */
#include "platform/web/Web.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <mutex>
#include <thread>

#include "platform/base/Log.h"
#include "platform/base/Time.h"
#include "platform/data/Files.h"
#include "platform/web/FakeWeb.h"
#include "platform/web/Gzip.h"
#include "support/LocalServer.h"
#include "support/TestGame.h"

using namespace std::chrono_literals;

namespace {

// Takes what stands between the first two spaces: "GET /idle HTTP/1.1" gives "/idle".
std::string PathOf(const std::string& request) {
    size_t start = request.find(' ') + 1;
    return request.substr(start, request.find(' ', start) - start);
}

// Lets the network work, for as long as it takes, in one frame after the other.
void Finish(TestGame& game, const WebRequestPtr& request) {
    // At most 20,000 rounds of 0.0001 s, so no more than 2 s of game time pass. That is too little
    // to set off a timeout or a second connection by accident.
    for (int i = 0; i < 20'000 && !request->IsDone(); ++i) {
        game.Frame(0.0001);
        Web::Poll();  // again in the same frame: this one waits for the network
    }
    // A failed ASSERT leaves only this function; the calling test goes on with a request that is
    // not done.
    ASSERT_TRUE(request->IsDone());
}

// The same within one frame, until `holds`. False when it never did.
bool PollUntil(const std::function<bool()>& holds) {
    // No game time passes here, so whatever comes true was caused by the network and not by a
    // timeout.
    for (int i = 0; i < 20'000 && !holds(); ++i) Web::Poll();
    return holds();
}

// For threads of a server. Not for ever, or a test that fails would wait for them.
void SleepUntil(const std::function<bool()>& holds) {
    for (int i = 0; i < 20'000 && !holds(); ++i) std::this_thread::sleep_for(1ms);
}

std::timed_mutex dnsServer;  // locked while it does not respond
// Counted up on the thread that does the lookup while the test waits on its own.
std::atomic<int> lookups = 0;

}  // namespace

// In place of the system's DNS lookup. The other tests notice nothing of it.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
    // The name may be null by the rules of getaddrinfo, so that is checked before the comparison.
    if (name && std::string_view(name) == "silent.example") {
        ++lookups;
        // Waits until the test lets go of the mutex, but for 3 s at most. The lookup fails in both
        // cases, so it does not matter whether the lock was obtained.
        std::unique_lock lock(dnsServer, 3s);
        return EAI_AGAIN;
    }
    // RTLD_NEXT finds the definition that comes after this one, the system's own. Looking it up by
    // the plain name could lead back here and recurse.
    static auto usual = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return usual(name, service, hints, found);
}

TEST(Web, PostTellsNoOtherServerThanItsOwn) {
    TestGame game;
    game.backend.End();
    // Made before the other server, whose redirect needs its address. A 307 asks for the same
    // method and body again, so following it would hand the header and the body to a stranger.
    LocalServer stranger([](const std::string&) { return LocalServer::Ok("thanks"); });
    LocalServer own([&](const std::string&) {
        return "HTTP/1.1 307 \r\nLocation: " + stranger.Address() + "\r\nContent-Length: 0\r\n\r\n";
    });
    auto request = Web::Post(own.Address(), {{"Player-Proof", "secret"}}, "{}");
    Finish(game, request);
    // The message is evaluated only when the check fails, so at(0) is not called on an empty list.
    EXPECT_TRUE(stranger.Requests().empty()) << stranger.Requests().at(0);
}

TEST(Web, PostSendsItsHeadersInOrderAndTakesAnyResponse) {
    TestGame game;
    game.backend.End();
    LocalServer server(
        [](const std::string&) { return "HTTP/1.1 500 Oh no\r\nContent-Length: 4\r\n\r\nbody"; });
    std::string body = "{\"name\":\"Zoë\"}" + std::string(2'000'000, ' ');
    // The names are not in alphabetical order, to show that the given order is kept. The line
    // break inside the second value must vanish, or the rest of it would become a header of its
    // own.
    auto request =
        Web::Post(server.Address() + "/player", {{"X-Second", "2"}, {"X-First", "1\r\nEvil: yes"}}, body);
    EXPECT_FALSE(request->IsDone());
    Finish(game, request);
    // For a post a status of 500 is still a response: the body is handed over and there is no
    // error.
    EXPECT_EQ(request->Body(), "body");
    EXPECT_EQ(request->Status(), 500);
    EXPECT_EQ(request->Error(), "");

    std::string sent = server.Requests().at(0);
    EXPECT_TRUE(sent.starts_with("POST /player "));
    // The long body travels compressed, so it is unpacked before the comparison.
    EXPECT_EQ(Gunzip(sent.substr(sent.find("\r\n\r\n") + 4), body.size()), body) << "a long one";
    EXPECT_LT(sent.find("X-Second: 2\r\n"), sent.find("X-First: 1Evil: yes\r\n"));
}

TEST(Web, WaitsForAllResponsesButNotForever) {
    TestGame game;
    game.backend.End();
    LocalServer server([](const std::string& request) {
        return PathOf(request) == "/silent" ? "" : LocalServer::Ok(std::string(1'000'000, 'x'));
    });
    auto post = Web::Post(server.Address(), {}, "{}");
    auto get = Web::Get(server.Address());
    // Blocks without any game frame until both large responses are there. The second wait below,
    // for a server that stays silent, returns after its short limit and leaves the request open.
    Web::WaitForResponses(60_s);
    EXPECT_TRUE(post->IsDone());
    EXPECT_TRUE(get->IsDone());
    auto silent = Web::Get(server.Address() + "/silent");
    Web::WaitForResponses(0.01_s);
    EXPECT_FALSE(silent->IsDone());
}

TEST(Web, PostTimesOutAfterAMinuteOfRealTime) {
    TestGame game;
    game.backend.End();
    LocalServer server([](const std::string&) { return ""; });
    auto post = Web::Post(server.Address() + "/player", {}, "{}");
    auto get = Web::Get(server.Address() + "/file");
    // With the game standing still, the timeout has to count real time.
    Time::SetScale(0);
    game.Run(59.9_s);
    EXPECT_FALSE(post->IsDone());
    // 60.1 s in all. The post has failed, while the plain get, sent at the same time, is still
    // waiting.
    game.Run(0.2_s);
    EXPECT_TRUE(post->IsDone());
    EXPECT_EQ(post->ErrorKind(), WebError::Connection);
    EXPECT_EQ(post->Body(), "");
    EXPECT_FALSE(get->IsDone());
}

TEST(Web, AFileTimesOutAfterAMinuteWithoutData) {
    TestGame game;
    game.backend.End();
    std::atomic<bool> mayRespond = false;
    std::atomic<int> count = 0;
    LocalServer server([&](const std::string&) {
        // Later requests get no answer, so the data can come by the first connection alone.
        if (++count > 1) return "";
        SleepUntil([&] { return mayRespond.load(); });
        return "HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\nhalf";
    });
    std::string file = game.folder.string() + "/file";
    auto get = Web::GetFile(server.Address() + "/file", file);
    ASSERT_TRUE(PollUntil([&] { return count == 1; }));
    // Stays below the minute. The data that comes next starts the count again.
    game.Frame(50);
    mayRespond = true;
    ASSERT_TRUE(PollUntil([&] { return get->Progress() == 0.5; }));
    // A file that waits is asked for again by another connection, but one long frame may not set
    // off several at once.
    EXPECT_LE(count, 2) << "one more request after a long frame";
    game.Frame(50);
    EXPECT_FALSE(get->IsDone()) << "data has arrived 50 s ago";
    // 70 s after the last data, which is over the limit. The unfinished part has to be removed
    // along with the file.
    game.Frame(20);
    EXPECT_EQ(get->ErrorKind(), WebError::Connection);
    EXPECT_FALSE(Files::Exists(file) || Files::Exists(file + ".part"));
}

TEST(Web, AFileComesByAnotherConnectionWhileItsOwnIsIdle) {
    const std::string half = "HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\nhalf";
    struct Case {
        const char* what;
        bool isDead;         // the first connection; otherwise it goes on after 26 s
        const char* second;  // what comes by the second one, instead of the file
    };
    const char* busy = "HTTP/1.1 503 Busy\r\nContent-Length: 4\r\n\r\nbusy";
    // An empty `second` is not the same as none: it is a pointer to a text, so the second
    // connection stays silent, whereas nullptr lets it deliver the file.
    const Case cases[] = {{"dead", true, nullptr},
                          {"slow", false, ""},
                          {"dead and busy", true, busy},
                          {"slow and busy", false, busy},
                          {"dead and broken", true, "nonsense"}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        TestGame game;
        game.backend.End();
        std::atomic<int> count = 0;
        std::atomic<bool> mayGoOn = false;
        LocalServer server([&](const std::string&) -> std::string {
            // Each call takes its own number, as several connections can be served at the same
            // time.
            int number = ++count;
            if (number == 1 && c.isDead) return half;
            if (number == 1) SleepUntil([&] { return mayGoOn.load(); });
            if (number == 2 && c.second) return c.second;
            // When the first connection is merely slow, the third stays silent, so the file can
            // come only by the first. When it is dead, the third delivers.
            return number == 3 && !c.isDead ? "" : LocalServer::Ok("complete");
        });
        // Lets time pass and then waits for the server to have seen that many requests. If the
        // number is already reached, it returns at once and merely compares.
        auto pass = [&](double seconds, int expectedCount) {
            game.Frame(seconds);
            PollUntil([&] { return count >= expectedCount; });
            EXPECT_EQ(count, expectedCount);
        };
        std::string folder = game.folder.string() + "/files";
        // Without a limit on the wait, so that the timeout after a minute has no part in this.
        auto get = Web::GetFile(server.Address(), folder + "/file", Seconds(INFINITY));
        pass(0, 1);
        EXPECT_TRUE(!c.isDead || PollUntil([&] { return get->Progress() > 0; }));
        // A second connection is due after 8 s of waiting: none at 7 s, one at 9 s. The third
        // follows 16 s after that, and the 17 s further down reach 26 s in all.
        pass(7, 1);
        pass(2, 2);
        if (c.second) {
            for (int i = 0; i < 100; ++i) Web::Poll();  // until it is there
            // A dead connection has brought 4 of 8 bytes, a slow one nothing yet. An error or
            // nonsense from the second must neither end the request nor show in its progress.
            EXPECT_EQ(get->Progress(), c.isDead ? 0.5f : 0) << "the first connection counts";
            pass(17, 3);
        }
        mayGoOn = true;
        Finish(game, get);
        EXPECT_EQ(get->Error(), "");
        EXPECT_EQ(get->Status(), 200);
        EXPECT_EQ(Files::Read(folder + "/file"), "complete");
        // Each connection may have written something of its own, and just the finished file may
        // remain.
        EXPECT_EQ(Files::List(folder).size(), 1u) << "nothing is left of the others";
    }
}

TEST(Web, AFileGoesOnByItsOtherConnectionWhenTheFirstBreaks) {
    // Sends one proper chunk of 4 bytes and then a chunk size that is no number, so it breaks
    // after data has arrived.
    const char* breaksWithin = "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n4\r\nhalf\r\nZZ\r\n";
    for (std::string first : {LocalServer::HangUp, breaksWithin}) {
        SCOPED_TRACE(first);
        TestGame game;
        game.backend.End();
        std::atomic<int> count = 0, mayRespond = 0;
        LocalServer server([&](const std::string&) -> std::string {
            int number = ++count;
            // Holds back each answer until its number is released: first the one that breaks, then
            // the complete one.
            SleepUntil([&] { return mayRespond >= number; });
            return number == 1 ? first : LocalServer::Ok("complete");
        });
        std::string file = game.folder.string() + "/file";
        auto get = Web::GetFile(server.Address(), file, Seconds(INFINITY));
        game.Frame(0);
        EXPECT_TRUE(PollUntil([&] { return count == 1; }));
        // Past the 8 s after which a second connection is opened.
        game.Frame(9);
        EXPECT_TRUE(PollUntil([&] { return count == 2; }));
        mayRespond = 1;
        std::this_thread::sleep_for(100ms);  // its last data and its end come within one frame
        for (int i = 0; i < 100; ++i) Web::Poll();
        // The first connection has failed, but the second is still open, so the request may not
        // give up yet.
        EXPECT_FALSE(get->IsDone());
        mayRespond = 2;
        Finish(game, get);
        EXPECT_EQ(get->Error(), "");
        EXPECT_EQ(Files::Read(file), "complete");
    }
}

TEST(Web, OnlyFilesOfThatMomentWaitAfterAChangeOfNetwork) {
    TestGame game;
    game.backend.End();
    std::atomic<int> count = 0;
    LocalServer server([&](const std::string&) {
        ++count;
        SleepUntil([&] { return count >= 3; });  // each has a connection of its own
        return LocalServer::Ok("complete");
    });
    std::string folder = game.folder.string() + "/";
    auto get = [&](const char* name) { return Web::GetFile(server.Address(), folder + name); };
    // The braces create all three requests before the first is waited for. The server answers none
    // until three have come, so three connections are opened and are left idle afterwards.
    for (const WebRequestPtr& request : {get("1"), get("2"), get("3")}) Finish(game, request);
    server.LoseConnections();
    auto next = get("4");
    ASSERT_TRUE(PollUntil([&] { return count == 4; }));
    // The fourth request reached the server by a connection whose answers are lost, so it needs
    // the 8 s to pass before another one is tried.
    game.Frame(9);
    Finish(game, next);
    EXPECT_EQ(next->Error(), "");
    std::this_thread::sleep_for(6s);  // how long a connection has been idle goes by the real clock
    // Finish passes at most 2 s of game time, too little for a second attempt. These arrive only
    // if they do not depend on the lost connections that are still left.
    for (const WebRequestPtr& request : {get("5"), get("6"), get("7")}) Finish(game, request);
}

TEST(Web, IdleFilesAreRarelyAskedForAgainAndLeaveRoomForOthers) {
    TestGame game;
    game.backend.End();
    LocalServer server([](const std::string& request) {
        return PathOf(request) == "/idle" ? "" : LocalServer::Ok("complete");
    });
    std::string folder = game.folder.string() + "/";
    // The handles are dropped at once; the requests go on without them.
    for (const char* name : {"1", "2", "3", "4", "5"})
        Web::GetFile(server.Address() + "/idle", folder + name, Seconds(INFINITY));
    ASSERT_TRUE(PollUntil([&] { return server.Requests().size() == 5; }));
    // Steps of 1 s, so that each point at which a file is asked for again is met on its own.
    for (int second = 0; second < 70; ++second) {
        game.Frame(1);
        Web::Poll();
    }
    // Five files are still waiting, some with several connections, and this one has to get through
    // all the same.
    Finish(game, Web::GetFile(server.Address(), folder + "other"));
    // The waits double, 8, 16 and 32 s, and the next one would end at 120 s, after the 70 s of
    // this test.
    const size_t expected = 5 * 4 + 1;  // each idle one at first, and after 8, 24 and 56 s
    PollUntil([&] { return server.Requests().size() >= expected; });
    EXPECT_EQ(server.Requests().size(), expected);
}

TEST(Web, ErrorsAreToldApart) {
    TestGame game;
    game.backend.End();
    LocalServer server([](const std::string& request) -> std::string {
        std::string path = PathOf(request);
        if (path == "/missing") return "HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno";
        if (path == "/broken")
            return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\nConnection: close\r\n\r\nhalf";
        if (path == "/nonsense") return "hello\r\n\r\nConnection: close";
        if (path == "/elsewhere")
            return "HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n";
        return LocalServer::Ok("fine");
    });
    struct Case {
        std::string address;
        WebError kind;
    };
    // Protocol means that a proper response came with a bad status. Connection covers the rest: a
    // body cut short of its promised 100 bytes, an answer that is not HTTP, a port that refuses,
    // an empty address, and a file: address, given directly or by a redirect.
    const Case cases[] = {
        {server.Address() + "/fine", WebError::None},
        {server.Address() + "/missing", WebError::Protocol},
        {server.Address() + "/broken", WebError::Connection},
        {server.Address() + "/nonsense", WebError::Connection},
        {server.Address() + "/elsewhere", WebError::Connection},
        {"http://127.0.0.1:1/", WebError::Connection},
        {"file:///etc/passwd", WebError::Connection},
        {"", WebError::Connection},
    };
    std::string file = game.folder.string() + "/downloads/file";
    for (const Case& c : cases) {
        auto request = Web::Get(c.address);
        Finish(game, request);
        EXPECT_EQ(request->ErrorKind(), c.kind) << c.address;
        EXPECT_EQ(request->Error().empty(), c.kind == WebError::None) << c.address;

        request = Web::GetFile(c.address, file);
        Finish(game, request);
        EXPECT_EQ(request->ErrorKind(), c.kind) << c.address;
        // Delete reports whether there was a file, so it checks for it and clears it away for the
        // next case in one go.
        EXPECT_EQ(Files::Delete(file), c.kind == WebError::None) << c.address;
        EXPECT_FALSE(Files::Exists(file + ".part")) << c.address;
    }
    // The response is fine, but the file cannot be created there, and that counts as an error of
    // data and not of the connection.
    auto unwritable = Web::GetFile(server.Address() + "/fine", "/proc/nothing/file");
    Finish(game, unwritable);
    EXPECT_EQ(unwritable->ErrorKind(), WebError::Data);
}

TEST(Web, BypassesTheProxyOnThisMachine) {
    TestGame game;
    game.backend.End();
    LocalServer proxy([](const std::string&) { return LocalServer::Ok("by the proxy"); });
    LocalServer server([](const std::string&) { return LocalServer::Ok("directly"); });
    // With its colon, as in ":8080", so it can be put behind any host name.
    std::string port = server.Address().substr(server.Address().rfind(':'));
    struct Case {
        const char *host, *variable, *value;  // the player's own setting
        bool isDirect;
    };
    const Case cases[] = {
        {"127.0.0.1", "no_proxy", "", true},
        {"localhost", "no_proxy", "", true},
        {"127.1.2.3", "no_proxy", "", true},
        {"[::1]", "no_proxy", "", true},
        {"localhost", "no_proxy", "elsewhere.example", true},
        {"0.0.0.0", "no_proxy", "", false},  // this machine as well, but nobody can know
        {"0.0.0.0", "no_proxy", "elsewhere.example", false},
        {"0.0.0.0", "no_proxy", "elsewhere.example, 0.0.0.0", true},
        {"0.0.0.0", "NO_PROXY", "0.0.0.0", true},
        {"0.0.0.0", "no_proxy", "*", true},
    };
    // The environment belongs to the whole process, so everything set here is removed again, or
    // later tests would go through the proxy.
    setenv("http_proxy", proxy.Address().c_str(), 1);
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.host) + " " + c.variable + "=" + c.value);
        setenv(c.variable, c.value, 1);
        auto request = Web::Get("http://" + std::string(c.host) + port);
        Finish(game, request);
        // Compares with the proxy's answer and not with "directly": an address like [::1] may
        // reach nobody on some machines, and going there without the proxy is all that counts.
        EXPECT_EQ(request->Body() != "by the proxy", c.isDirect);
        unsetenv(c.variable);
    }
    unsetenv("http_proxy");
}

TEST(Web, NobodyWaitsForADnsServerThatTimesOut) {
    // Held from here on, so a lookup of the silent name blocks for up to 3 s. The limits of 2 s
    // below lie under that and would be missed by anyone who waited for the lookup.
    std::unique_lock timeout(dnsServer);
    // Optional, so that the game can be ended in the middle of the test.
    std::optional<TestGame> game(std::in_place);
    game->backend.End();
    auto send = [] {
        int before = lookups;
        auto request = Web::Get("http://silent.example");
        // Returns only when the lookup is really under way; before that there would be nothing to
        // wait for, and the test would prove nothing.
        SleepUntil([&] { return lookups > before; });
        return request;
    };
    auto first = send(), second = send();
    auto start = std::chrono::steady_clock::now();
    Web::Abort(first);
    EXPECT_LT(std::chrono::steady_clock::now() - start, 2s) << "aborting";
    // The second request is still in its lookup here, so this covers a game that ends with
    // requests open.
    game.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - start, 2s) << "the end of the game";
}

// Connections that stay open show that nobody waits for the end.
TEST(Web, AbortsResponsesThatAreTooLarge) {
    TestGame game;
    game.backend.End();
    // Chunk sizes are hexadecimal: 100000 is 0x100000, one MiB.
    const std::string piece = "100000\r\n" + std::string(0x100000, 'x') + "\r\n";
    LocalServer server([&](const std::string& request) {
        // Promises 1 TiB and sends a single byte, so the client has to decide by the header, as
        // more data does not come.
        if (PathOf(request) == "/promised")
            return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(1LL << 40) + "\r\n\r\nx";
        std::string endless = "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n";
        // 33 MiB without the empty chunk that would end the body. With no length given, the client
        // has to count what arrives.
        for (int i = 0; i < 33; ++i) endless += piece;
        return endless;
    });
    std::string file = game.folder.string() + "/file";
    const WebRequestPtr requests[] = {
        Web::Post(server.Address() + "/endless", {}, "{}"),
        Web::Post(server.Address() + "/promised", {}, "{}"),
        Web::GetFile(server.Address() + "/promised", file),
    };
    for (const WebRequestPtr& request : requests) {
        Finish(game, request);
        EXPECT_EQ(request->ErrorKind(), WebError::Data);
        // What had arrived before the limit is not handed over.
        EXPECT_EQ(request->Body(), "");
    }
    EXPECT_FALSE(Files::Exists(file) || Files::Exists(file + ".part"));
}

TEST(Web, GetReadsHeadersWhateverTheirCase) {
    TestGame game;
    game.backend.End();
    LocalServer server([](const std::string&) {
        // The space behind "today" is to be cut off, and the two spellings of one name are to be
        // joined in the order they came.
        return LocalServer::Ok("", "Last-Modified: today \r\nx-a: 1\r\nX-A: 2\r\n");
    });
    auto request = Web::Get(server.Address());
    Finish(game, request);
    EXPECT_EQ(request->Headers().at("last-modified"), "today");
    EXPECT_EQ(request->Headers().at("X-A"), "1, 2");
}

TEST(Web, ManyFilesArriveSideBySide) {
    TestGame game;
    game.backend.End();
    LocalServer server([](const std::string& request) {
        // The path at the end makes each body different, so files that got mixed up would be
        // noticed.
        return LocalServer::Ok(std::string(100'000, 'x') + PathOf(request));
    });
    std::vector<WebRequestPtr> requests;
    for (int i = 0; i < 100; ++i) {
        std::string name = "/" + std::to_string(i);
        requests.push_back(Web::GetFile(server.Address() + name, game.folder.string() + "/files" + name));
    }
    // All hundred are under way before the first is waited for.
    for (const WebRequestPtr& request : requests) Finish(game, request);
    for (int i = 0; i < 100; ++i) {
        std::string name = "/" + std::to_string(i);
        EXPECT_EQ(Files::Read(game.folder.string() + "/files" + name), std::string(100'000, 'x') + name);
    }
}

TEST(FakeWeb, RespondsByNameAndMessageType) {
    TestGame game;
    // Responses for the same name and type are used up in order, and the last one stays: three
    // logins get "first", "then", "then".
    game.backend.On("player", "Login", {.body = "first"});
    game.backend.On("player", "Login", {.body = "then"});
    game.backend.On("player", "7", {.body = "seven", .status = 500});
    game.backend.On("file.zip", "", {.body = "no", .status = 404});
    game.backend.On("shop", "", [](const FakeWeb::Request& request) {
        return FakeWeb::Response{.body = "You sent " + request.body};
    });
    struct Case {
        const char *name, *body, *response;
    };
    // A message type may be a number in the body, and the query behind "shop" does not count as
    // part of the name. An unknown type gets an empty body.
    const Case cases[] = {
        {"player", R"({"MessageType":"Login"})", "first"}, {"player", R"({"MessageType":"Login"})", "then"},
        {"player", R"({"MessageType":"Login"})", "then"},  {"player", R"({"MessageType":7})", "seven"},
        {"player", R"({"MessageType":"Unheard"})", ""},    {"shop?x=1", "hello", "You sent hello"},
    };
    for (const Case& c : cases) {
        auto request = Web::Post("https://api.example/" + std::string(c.name), {}, c.body);
        // Even a scripted response takes until the next frame, so callers cannot rely on having it
        // right after the call.
        EXPECT_FALSE(request->IsDone());
        game.Frame();
        ASSERT_TRUE(request->IsDone()) << c.body;
        EXPECT_EQ(request->Body(), c.response) << c.body;
    }
    EXPECT_EQ(game.backend.Requests("player", "Login").size(), 3u);
    // A message nobody prepared for is named in the log, which makes a missing response easy to
    // find.
    EXPECT_TRUE(Log::Contains("Unheard"));

    auto file = Web::GetFile("https://api.example/file.zip", game.folder.string() + "/file.zip");
    game.Frame();
    // As with a real server, a status of 404 is an error for a file, and its body is not saved.
    EXPECT_EQ(file->ErrorKind(), WebError::Protocol);
    EXPECT_FALSE(Files::Exists(game.folder.string() + "/file.zip"));
}

TEST(FakeWeb, RespondsWhenItIsDue) {
    TestGame game;
    game.backend.On("slow", "", {.body = "slow", .delay = 1_s});
    game.backend.On("quick", "", {.body = "quick", .delay = 0.5_s});
    game.backend.On("never", "", {.body = "never", .delay = 100_s});
    auto slow = Web::Post("https://api.example/slow", {}, "");
    auto quick = Web::Post("https://api.example/quick", {}, "");
    auto never = Web::Post("https://api.example/never", {}, "");
    // The delays count real time, so they pass although the game stands still.
    Time::SetScale(0);
    game.Run(0.4_s);
    EXPECT_FALSE(quick->IsDone());
    game.Run(0.2_s);
    EXPECT_TRUE(quick->IsDone());
    // 0.6 s of a delay of 1 s have passed, and the progress shows that share.
    EXPECT_NEAR(slow->Progress(), 0.6, 0.02);
    game.Run(0.5_s);
    EXPECT_EQ(slow->Body(), "slow");
    // 61.1 s in all: the limit of a minute applies here too and ends the request before its
    // response is due at 100 s.
    game.Run(60_s);
    EXPECT_TRUE(never->IsDone());
    EXPECT_EQ(never->Body(), "");
}

TEST(FakeWeb, RespondsAlsoWithinOneFrame) {
    TestGame game;
    game.backend.On("config", "", {.body = "{}", .delay = 0.5_s});
    auto request = Web::Get("https://api.example/config");
    // No frame passes, so the delay of 0.5 s cannot run out by the clock. Repeated polling has to
    // bring the response anyway, or code that waits within one frame would hang.
    for (int i = 0; i < 100 && !request->IsDone(); ++i) Web::Poll();
    EXPECT_EQ(request->Body(), "{}");
}
