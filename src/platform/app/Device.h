#pragma once

#include <string>
#include <string_view>

#include "platform/base/Callback.h"

// The phone or computer that the game runs on.
class Device {
public:
    // The desktop plays the phone: this stands in folder names, requests and the names of ads.
    static constexpr const char* Platform = "Android";
    static constexpr bool IsEditor = false;

    static std::string Identifier();  // the same on every run of this install, and different on every device

    enum class Network { None, Carrier, Local };
    // With `serverIsHere` the machine itself counts as a network.
    static Network Reachability(bool serverIsHere = false);
    static void SetReachability(Network network);  // for tests

    // Opens a web page or a mail to write, and nothing but these: false for any other address.
    static bool OpenLink(const std::string& address);
    static void SetLinkOpener(Callback<std::string> opener);  // for tests; gets what would be opened

    static void CopyToClipboard(const std::string& text);
    static const std::string& CopiedText();  // what the game copied last

    static void Vibrate();  // once; a computer cannot, and only counts
    static int VibrationCount();
};
