#pragma once

#include "platform/draw/Camera.h"

// Scales its object, with all below it, until it covers its parent, or just fits inside. It keeps its aspect
// ratio: where the parent has another one, two sides stick out, or stay free. An image with `keepAspect` gets
// that of its picture first.
class CoverParent : public Component {
public:
    CLASS(CoverParent, Component)
    FIELDS(fit)

    PictureFit fit = PictureFit::Outside;

protected:
    void LateUpdate() override;
};
