#pragma once

#include "platform/ui/Image.h"

// An image that keeps the picture its content gave it: what code assigns to it as a UIImage is ignored.
class UIImage : public Image {
public:
    CLASS(UIImage, Image)

    struct {
        void operator=(const std::shared_ptr<Sprite>&) {}
    } sprite;
};
