#pragma once

#include "platform/object/Component.h"

// A hidden-object level while it runs.
class GameHiddenObject : public Component {
public:
    CLASS(GameHiddenObject, Component)

protected:
    void Awake() override;
};
