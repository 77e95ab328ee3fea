#pragma once

#include "platform/object/Component.h"

// Makes its object a root of the scene as soon as it is there; it stays where it is.
class DetachFromParent : public Component {
public:
    CLASS(DetachFromParent, Component)

protected:
    void Awake() override { object->SetParent(nullptr); }
};
