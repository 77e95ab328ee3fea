#pragma once

#include "platform/object/Component.h"

// Keeps the text on its object exactly as large as what it says.
class SizeFitter : public Component {
public:
    CLASS(SizeFitter, Component)

protected:
    void LateUpdate() override;
};
