#pragma once

#include "platform/tween/Animation.h"

// A clip that only makes a place live, such as the light of a fire. It stands still while a popup dims what
// lies behind it: a player who reads shall not pay for it with a warm phone.
class AmbientAnimation : public Animation {
public:
    CLASS(AmbientAnimation, Animation)

protected:
    void Update() override;
};
