#pragma once

#include "dialogue/scene/UIDialoguePrefab.h"

// A bang that the story waits for.
class UIDialogue001VRQN01E02C03 : public UIDialoguePrefab {
public:
    CLASS(UIDialogue001VRQN01E02C03, UIDialoguePrefab)
    FIELDS(_imageBaam)
    METHODS(UI_ShowBaam)

    void UI_ShowBaam();  // leads on when it is over

    Ref<Image> _imageBaam;

protected:
    void Awake() override;
};
