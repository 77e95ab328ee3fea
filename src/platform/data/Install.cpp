#include "platform/data/Install.h"

#include <filesystem>
#include <random>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/Preferences.h"

static std::string MakeIdentifier() {
    std::string made;
    std::random_device random;  // not the game's generator, which a seed may make repeat itself
    for (int i = 0; i < 32; ++i) made += "0123456789abcdef"[random() % 16];
    return made;
}

// The server would take a device that lost its ID for another one. So it is kept in two places: its file
// outlives a sign-out, which empties the preferences.
std::string Install::Identifier() {
    const std::string file = Folders::Persistent() + "/device-id", key = "DeviceIdentifier";
    std::string identifier = Files::Read(file).value_or("");
    bool isInFile = !identifier.empty();
    if (!isInFile) identifier = Preferences::GetText(key);
    if (identifier.empty()) identifier = MakeIdentifier();
    Preferences::SetText(key, identifier);  // goes to the disk with the next flush
    if (!isInFile) TryRun("keeping the device's identifier", [&] { Files::Write(file, identifier); });
    return identifier;
}

std::string Install::AuthToken() {
    static PerGame<std::string> unsaved;  // for as long as the disk takes nothing
    const std::string file = Folders::Persistent() + "/proof";
    std::string authToken = Files::Read(file).value_or("");
    if (!authToken.empty()) return authToken;

    authToken = unsaved->empty() ? MakeIdentifier() : *unsaved;
    auto keep = [&] {
        Files::Write(file, authToken);
        using std::filesystem::perms;
        std::filesystem::permissions(file, perms::owner_read | perms::owner_write);
    };
    *unsaved = TryRun("saving the device's auth token", keep) ? "" : authToken;
    return authToken;
}
