#include <sys/prctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "Backend.h"
#include "Server.h"
#include "platform/base/Log.h"
#include "platform/data/Folders.h"
#include "platform/text/ParseNumber.h"

// The game's server on this machine:
//
//     backend                    serves until it is stopped
//     backend --data FOLDER      keeps what players save there
//     backend --end-with-parent  ends with the program that started it
//     backend --ship             only renews content/shipped/, which comes with the install
//
// To try a bad network:
//
//     backend --slow SECONDS     each response takes so long
//     backend --fail PERCENT     so many responses are errors
//     backend --damage PERCENT   so many files arrive damaged
struct Arguments {
    std::string data;
    bool endsWithParent = false, ships = false;
    Server::FaultInjection faults;
};

static double ParseAmount(const std::string& text) {
    std::optional<double> amount = ParseDouble(text, Culture::Invariant());
    if (!amount || !(*amount >= 0)) throw std::runtime_error("'" + text + "' is no amount");
    return *amount;
}

// Without a HOME, as some services start, that would lie where nobody looks for it.
static std::string UsualFolder() {
    std::string folder = Folders::ForGame("game-server");
    if (folder.starts_with("/.local/"))
        throw std::runtime_error("HOME is not set: --data FOLDER says where players' data belong");
    return folder;
}

static Arguments Parse(const std::vector<std::string>& words) {
    Arguments arguments;
    for (size_t i = 0; i < words.size(); ++i) {
        auto value = [&]() -> const std::string& {
            if (i + 1 == words.size() || words[i + 1].empty())
                throw std::runtime_error(words[i] + " needs a value after it");
            return words[++i];
        };
        if (words[i] == "--data")
            arguments.data = value();
        else if (words[i] == "--end-with-parent")
            arguments.endsWithParent = true;
        else if (words[i] == "--ship")
            arguments.ships = true;
        else if (words[i] == "--slow")
            arguments.faults.seconds = ParseAmount(value());
        else if (words[i] == "--fail")
            arguments.faults.failing = ParseAmount(value());
        else if (words[i] == "--damage")
            arguments.faults.damaged = ParseAmount(value());
        else
            throw std::runtime_error("server/main.cpp lists the options; " + words[i] + " is none");
    }
    if (arguments.data.empty()) arguments.data = UsualFolder();
    return arguments;
}

// Otherwise it would run, and each player wait for it in vain. On a full disk there may be room later.
static void CheckFolder(const std::string& folder) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error == std::errc::no_space_on_device) return;
    if (access(folder.c_str(), R_OK | W_OK | X_OK) != 0)
        throw std::runtime_error(folder + ", where players' data belong, cannot be written");
}

int main(int count, char** words) {
    Log::ShowTime();
    try {
        Arguments arguments = Parse({words + 1, words + count});
        if (arguments.endsWithParent) prctl(PR_SET_PDEATHSIG, SIGTERM);
        auto content = std::make_shared<Content>(Folders::Content(), arguments.data + "/packed");
        if (arguments.ships) {
            content->bundles.Ship();
            return 0;
        }
        umask(077);  // players' names and mail addresses are for no other user of this computer
        CheckFolder(arguments.data);
        content->database.Get();  // a game would wait for damaged tables for ever
        Backend backend(content, arguments.data);
        Server server(backend, arguments.faults);  // first: a former server may still use the folder
        TryRun("looking for what players saved", [&] { backend.saved.Open(); });
        server.Run();
    } catch (const std::exception&) {
        Log::CurrentException("backend");
        return 1;
    }
}
