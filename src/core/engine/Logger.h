#pragma once

#include "core/engine/CDebug.h"

// What one class writes into the log, with its name in front:
//
//     static constexpr Logger Log{"[InboxManager]."};
struct Logger {
    const char* name;

    template <class... Parts>
    void operator()(const Parts&... parts) const {
        CDebug::Log(name, parts...);
    }
    template <class... Parts>
    void Warning(const Parts&... parts) const {
        CDebug::LogWarning(name, parts...);
    }
    template <class... Parts>
    void Error(const Parts&... parts) const {
        CDebug::LogError(name, parts...);
    }
};
