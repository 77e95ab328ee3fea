#pragma once

#include "platform/object/Component.h"

// Enlarges its object, with all below it, until it covers its parent. It keeps its shape: on screens of
// another shape two of its sides stick out. An image with `keepAspect` gets the shape of its picture first.
class CoverParent : public Component {
public:
    CLASS(CoverParent, Component)

protected:
    void LateUpdate() override;
};
