#pragma once

#include "platform/object/Component.h"

// What the player sees from the first frame on until the game can be played.
class UILoadingInitial : public Component {
public:
    CLASS(UILoadingInitial, Component)
    FIELDS(panelLoadingMV)

    void ShowLoadingMV();  // while something runs that has no progress to show
    void ShowLoadingSG() { ShowLoadingMV(); }

private:
    Ref<SceneObject> panelLoadingMV;
};
