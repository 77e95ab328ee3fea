#include "hidden_object/level/GameHiddenObject.h"

#include "core/engine/G.h"

REGISTER_CLASS(GameHiddenObject)

static Ref<GameHiddenObject> current;

GameHiddenObject* G::GameHiddenObject() {
    return current;
}

void GameHiddenObject::Awake() {
    current = this;
}
