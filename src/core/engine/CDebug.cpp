/*
 * Asks the game configuration at each call, so a changed setting counts from the next line on, and
 * stamps lines to the millisecond.
 */
#include "core/engine/CDebug.h"

#include "core/config/IGameConfig.h"
#include "core/util/ODateTime.h"

bool CDebug::IsUsingDebugLog() {
    return G::GameConfig().IsUsingDebugLog();
}

bool CDebug::IsEnableLogEngine() {
    return G::GameConfig().IsEnableLogEngine();
}

// Goes out without the time stamp.
void CDebug::LogException(const std::exception& exception) {
    if (IsUsingDebugLog()) ::Log::Write(::Log::Level::Exception, exception.what());
}

void CDebug::WriteStamped(::Log::Level level, const std::string& line) {
    ::Log::Write(level, "[" + ODateTime::Now().ToString("HH:mm:ss.fff") + "]." + line);
}
