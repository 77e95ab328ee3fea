#pragma once

#include "platform/object/Component.h"

// The whole cast beside the awards, or those of one episode.
class UIMenuCharacterAward : public Component {
public:
    CLASS(UIMenuCharacterAward, Component)

    void UpdateGallery();
};
