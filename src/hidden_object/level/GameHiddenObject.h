#pragma once

#include "platform/object/Component.h"

// A hidden-object level while it runs.
class GameHiddenObject : public Component {
public:
    CLASS(GameHiddenObject, Component)

    virtual void ResetGame() {}  // starts over

protected:
    void Awake() override;
};

namespace G {
::GameHiddenObject* GameHiddenObject();  // the level that runs; none outside of one
}
