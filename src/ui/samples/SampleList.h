#pragma once

#include "platform/object/Component.h"

// Buttons that open everything there is to see of the interface, until the home pages lead there.
class SampleList : public Component {
public:
    CLASS(SampleList, Component)
    FIELDS(content, sample)

    Ref<SceneObject> content;
    Ref<SceneObject> sample;  // the button that is copied for each

protected:
    void Start() override;
};
