#pragma once

#include "dialogue/scene/UIDialoguePrefab.h"

// Chapter 1: what flies through the picture, and a bang.
class UIDialogue001VRQN01E01C01 : public UIDialoguePrefab {
public:
    CLASS(UIDialogue001VRQN01E01C01, UIDialoguePrefab)
    FIELDS(_imageDrone, _imageBoom, _imageFlash)
    METHODS(UI_BackgroundShake, UI_ShowDrone, UI_HideDrone, UI_ShowForest)

    void UI_BackgroundShake();  // leads on after two seconds
    void UI_ShowDrone();
    void UI_HideDrone();
    void UI_ShowForest();  // the background alone

    Ref<Image> _imageDrone, _imageBoom, _imageFlash;

protected:
    void Awake() override;
};
