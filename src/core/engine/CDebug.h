#pragma once

#include <string>
#include <string_view>

#include "platform/base/Log.h"
#include "platform/reflect/Variant.h"
#include "platform/text/Format.h"

// The game's log: each line begins with the game clock's time. A line is given in parts, which become text
// only when it is written:
//
//     CDebug::Log("[GameEngine].AddSubEngine : ", engine);
class CDebug {
public:
    MEMBER_ENUM(LogType, normal, engine)

    // Written while the configuration's IsUsingDebugLog is on.
    template <class... Parts>
    static void Log(const Parts&... parts) {
        if (IsUsingDebugLog()) WriteStamped(::Log::Level::Info, Join(parts...));
    }
    template <class... Parts>
    static void LogWarning(const Parts&... parts) {
        if (IsUsingDebugLog()) WriteStamped(::Log::Level::Warning, Join(parts...));
    }
    template <class... Parts>
    static void LogEngine(const Parts&... parts) {
        Log(parts...);
    }
    static void LogException(const std::exception& exception);
    // Those of the engine type need IsEnableLogEngine as well.
    template <class... Parts>
    static void LogAs(LogType type, const Parts&... parts) {
        if (type == LogType::engine && !IsEnableLogEngine()) return;
        Log(parts...);
    }

    // Always written.
    template <class... Parts>
    static void LogError(const Parts&... parts) {
        WriteStamped(::Log::Level::Error, Join(parts...));
    }
    template <class... Parts>
    static void LogSpecial(const Parts&... parts) {
        WriteStamped(::Log::Level::Info, Join(parts...));
    }
    // On the error channel like an error, so that nobody misses it, though nothing is wrong.
    template <class... Parts>
    static void LogNotice(const Parts&... parts) {
        WriteStamped(::Log::Level::Notice, Join(parts...));
    }

    // Filled patterns, without the time: LogFormat("{0} of {1}", 3, 20).
    template <class... Args>
    static void LogFormat(std::string_view pattern, const Args&... args) {
        if (IsUsingDebugLog()) ::Log::Info(Format(pattern, args...));
    }
    template <class... Args>
    static void LogErrorFormat(std::string_view pattern, const Args&... args) {
        ::Log::Error(Format(pattern, args...));
    }

    static bool IsUsingDebugLog();
    static bool IsEnableLogEngine();

    template <class... Parts>
    static std::string Join(const Parts&... parts) {
        std::string line;
        (Append(line, parts), ...);
        return line;
    }

private:
    template <class Part>
    static void Append(std::string& line, const Part& part) {
        if constexpr (std::is_convertible_v<const Part&, std::string_view>)
            line += std::string_view(part);
        else if constexpr (std::is_same_v<Part, char>)
            line += part;
        else if constexpr (requires { std::string(part.ToString()); })
            line += part.ToString();
        else
            line += ToString(part);
    }
    static void WriteStamped(::Log::Level level, const std::string& line);
};
