/*
 * Answers what the game asks about its machine and passes on its wishes for links, the clipboard
 * and vibration. One record per game holds the replacements that tests set, which go before the
 * system, together with the last answer about networks, the copied text and the count of
 * vibrations. OpenLink checks an address before either the replacement or the desktop gets it.
 */
#include "platform/app/Device.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <chrono>
#include <memory>
#include <optional>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/data/Install.h"
#include "platform/text/Utf8.h"

namespace {

// What the system says about its networks.
struct Networks {
    bool hasLoopback = false, hasOther = false;
};

struct DeviceState {
    // While this has a value, Reachability returns it and never asks the system.
    std::optional<Device::Network> network;
    Networks networks;
    std::chrono::steady_clock::time_point networksAsked;
    Callback<std::string> linkOpener;
    std::string copiedText;
    int vibrations = 0;
};
PerGame<DeviceState> deviceState;

// Only web pages and mail, and nothing that could pass for more than one argument or line.
bool IsLink(const std::string& address) {
    std::string lower = Utf8::ToLower(address);
    bool isKnown =
        lower.starts_with("http://") || lower.starts_with("https://") || lower.starts_with("mailto:");
    // As signed chars the bytes of UTF-8 letters would be negative, count as below ' ' and be
    // refused; hence unsigned char.
    return isKnown &&
           std::none_of(address.begin(), address.end(), [](unsigned char c) { return c <= ' ' || c == 127; });
}

// The address is an argument of its own: no shell ever reads it.
void OpenWithDesktop(std::string address) {
    // Kept between calls so that the next one can collect the ended child, which would otherwise
    // remain as a zombie. WNOHANG keeps that from holding up the frame.
    static pid_t process = 0;
    if (process > 0) waitpid(process, nullptr, WNOHANG);  // the one before has long ended
    std::string program = "xdg-open";
    char* arguments[] = {program.data(), address.data(), nullptr};
    if (posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ) != 0)
        Log::Warning("nothing here can open " + address);
}

Networks AskForNetworks() {
    Networks found;
    ifaddrs* first = nullptr;
    // On failure both flags stay false, which reads as no network.
    if (getifaddrs(&first) != 0) return found;
    for (const ifaddrs* one = first; one; one = one->ifa_next) {
        // IFF_UP alone says that the interface is switched on; IFF_RUNNING adds that it is
        // operational.
        bool isUp = (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING);
        if (!isUp || !one->ifa_addr) continue;
        // The list has an entry for each address, and also ones without an IP address, such as
        // those of the link layer. An interface with nothing but these does not count as a
        // network.
        if (one->ifa_addr->sa_family != AF_INET && one->ifa_addr->sa_family != AF_INET6) continue;
        (one->ifa_flags & IFF_LOOPBACK ? found.hasLoopback : found.hasOther) = true;
    }
    freeifaddrs(first);
    return found;
}

}  // namespace

std::string Device::Identifier() {
    return Install::Identifier();
}

Device::Network Device::Reachability(bool serverIsHere) {
    if (deviceState->network) return *deviceState->network;
    // The game asks in every frame, and the system takes its time to respond.
    auto now = std::chrono::steady_clock::now();
    // At 60 frames a second this asks about every 30th frame. A lost network can therefore go
    // unnoticed for half a second.
    if (now - deviceState->networksAsked > std::chrono::milliseconds(500)) {
        deviceState->networks = AskForNetworks();
        deviceState->networksAsked = now;
    }
    // With loopback alone, Reachability() gives None and Reachability(true) gives Local. Carrier
    // comes only from SetReachability.
    bool isReachable = deviceState->networks.hasOther || (serverIsHere && deviceState->networks.hasLoopback);
    return isReachable ? Network::Local : Network::None;
}
void Device::SetReachability(Network network) {
    deviceState->network = network;
}

bool Device::OpenLink(const std::string& address) {
    if (!IsLink(address)) {
        Log::Warning("not a link that may be opened: " + address);
        return false;
    }
    if (deviceState->linkOpener)
        deviceState->linkOpener(address);
    else
        OpenWithDesktop(address);
    return true;
}
void Device::SetLinkOpener(Callback<std::string> opener) {
    deviceState->linkOpener = std::move(opener);
}

void Device::CopyToClipboard(const std::string& text) {
    // Kept here as well, so CopiedText works without a window and is not changed by what other
    // programs copy.
    deviceState->copiedText = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}
const std::string& Device::CopiedText() {
    return deviceState->copiedText;
}

void Device::Vibrate() {
    ++deviceState->vibrations;
}
int Device::VibrationCount() {
    return deviceState->vibrations;
}
