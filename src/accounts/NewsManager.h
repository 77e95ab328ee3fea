#pragma once

#include "core/engine/AbstractEngine.h"

// The news about the game.
class NewsManager : public AbstractEngine<NewsManager> {
public:
    CLASS(NewsManager, PlainEngine)
};

namespace G {
NewsManager& News();
}
