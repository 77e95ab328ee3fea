/*
 * Works out where the program, its content and its saved data lie, and hands out references to
 * these paths. All four are set together in one state, each content path built on the one before.
 * An assignment through a reference replaces that one string: moving ApplicationData leaves
 * Content and Shipped where they were.
 */
#include "platform/data/Folders.h"

#include <cstdlib>
#include <filesystem>

#include "platform/base/PerGame.h"

namespace fs = std::filesystem;

namespace {

// The nearest folder above the program that has a content/ in it: the game can be started from anywhere.
std::string FindInstallation() {
    std::error_code ignored;
    fs::path folder = fs::read_symlink("/proc/self/exe", ignored).parent_path();
    // Without a readable link the folder is empty, the loop is skipped and the current folder
    // serves. The root itself is not searched.
    while (!folder.empty() && folder != folder.root_path()) {
        if (fs::is_directory(folder / "content", ignored)) return folder;
        folder = folder.parent_path();
    }
    return fs::current_path();
}

struct FoldersState {
    std::string applicationData = FindInstallation();
    std::string content = applicationData + "/content";
    std::string shipped = content + "/shipped";
    std::string persistent = Folders::ForGame("game");
};

PerGame<FoldersState> foldersState;

}  // namespace

std::string& Folders::Persistent() {
    return foldersState->persistent;
}

std::string& Folders::Shipped() {
    return foldersState->shipped;
}

std::string& Folders::ApplicationData() {
    return foldersState->applicationData;
}

std::string& Folders::Content() {
    return foldersState->content;
}

std::string Folders::ForGame(std::string_view name) {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    // A relative or empty XDG_DATA_HOME is passed over: with HOME=/home/me, "game" gives
    // /home/me/.local/share/game.
    std::string base = data && *data == '/' ? data : std::string(home ? home : "") + "/.local/share";
    return base + "/" + std::string(name);
}
