#include "hidden_object/level/GameHiddenObject.h"

REGISTER_CLASS(GameHiddenObject)

static Ref<GameHiddenObject> current;

GameHiddenObject* G::GameHiddenObject() {
    return current;
}

void GameHiddenObject::Awake() {
    current = this;
}
