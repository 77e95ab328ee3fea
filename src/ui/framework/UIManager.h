#pragma once

#include "core/engine/Singletons.h"
#include "platform/draw/Sprite.h"

// The menu state of the game, and what its screens share.
class UIManager : public SingletonPrefab<UIManager> {
public:
    CLASS(UIManager, Component)

    void Init();
    std::string GetStringSD() const { return {}; }  // ends the names of pictures for small screens

    Ref<SceneObject> inGameDebugLog;  // the log on the screen, shown by the developer console
    std::shared_ptr<SpriteAtlas> atlasUI;
};
