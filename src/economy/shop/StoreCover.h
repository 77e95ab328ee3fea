#pragma once

#include "platform/object/Component.h"

// Lies over a screen that sells for real money, and keeps the player from pressing anything until the store
// has answered. It opens after a while in any case: a purchase that is answered later still pays.
class StoreCover : public Component {
public:
    CLASS(StoreCover, Component)
    FIELDS(cover, secondsAtMost)

    Ref<SceneObject> cover;
    float secondsAtMost = 20;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Close();
    void Open();
    Routine OpenLater();

    RoutineHandle timeLimit;
};
