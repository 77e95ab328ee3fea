/*
 * Declares an engine without state or methods of its own, reached through G::GameItem.
 */
#pragma once

#include "core/engine/AbstractEngine.h"

// What the shop sells.
class GameItemManager : public AbstractEngine<GameItemManager> {
public:
    CLASS(GameItemManager, PlainEngine)
};

namespace G {
GameItemManager& GameItem();
}
