#pragma once

#include "core/engine/AbstractEngine.h"

// The news about the game.
class NewsManager : public AbstractEngine<NewsManager> {
public:
    CLASS(NewsManager, PlainEngine)

    int TotalUnread = 0;  // that the player has not opened yet
};

namespace G {
NewsManager& News();
}
