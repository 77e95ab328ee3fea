#pragma once

#include "platform/ui/LayoutGroup.h"

// Makes its object, which hangs in the middle of its parent, so much smaller that it fits there, with room
// around it. Never larger.
class ScaleToFit : public Component {
public:
    CLASS(ScaleToFit, Component)
    FIELDS(margins)

    Padding margins;

protected:
    void OnEnable() override { Fit(); }
    void Update() override { Fit(); }

private:
    void Fit();
};
