#pragma once

#include "menus/popups/UIPopup.h"

// Buttons that open everything there is to see of the interface, for developers. The small menu leads here.
class UIPopupSamples : public UIPopup {
public:
    CLASS(UIPopupSamples, UIPopup)
    FIELDS(content, sample)

    Ref<SceneObject> content;
    Ref<SceneObject> sample;  // the button that is copied for each

protected:
    void Start() override;
};
