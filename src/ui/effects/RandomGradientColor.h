#pragma once

#include "platform/draw/Gradient.h"
#include "platform/object/Component.h"

// Gives its image any colour of a gradient.
class RandomGradientColor : public Component {
public:
    CLASS(RandomGradientColor, Component)
    FIELDS(gradient)
    Gradient gradient;

protected:
    void Start() override;
};
