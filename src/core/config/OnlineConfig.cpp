/*
 * Holds the current online settings and lends them out by pointer.
 */
#include "core/config/OnlineConfig.h"

#include <optional>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/reflect/Json.h"

static PerGame<std::optional<OnlineConfig>> current;

const OnlineConfig* G::OnlineConfig() {
    return *current ? &**current : nullptr;
}

// A later call assigns over the stored value, so pointers handed out before then show the new
// settings.
void G::SetOnlineConfig(::OnlineConfig config) {
    *current = std::move(config);
}

OnlineConfig::OnlineConfig(const OnlineConfigDB& db) : db(db) {
    Log::Info("[OnlineConfig].created : OnlineConfigDB : " + WriteJson(db));
}
