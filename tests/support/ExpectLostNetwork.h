#pragma once

#include <algorithm>

#include "platform/base/Log.h"
#include "support/TestGame.h"

// For a game whose network comes and goes: the errors so far that come from that belong to the test.
inline void ExpectLostNetwork(TestGame& game) {
    constexpr const char* signs[] = {"Unknown Error",     "scripted", "Download Failed",
                                     "cache load failed", "load BGM", "load AudioClip"};
    for (const Log::Entry& entry : Log::Entries()) {
        auto isIn = [&](const char* sign) { return entry.text.find(sign) != std::string::npos; };
        // Without a response some name no reason.
        if (entry.level >= Log::Level::Error &&
            (entry.text.ends_with(" : ") || std::ranges::any_of(signs, isIn)))
            game.ExpectError(entry.text);
    }
}
