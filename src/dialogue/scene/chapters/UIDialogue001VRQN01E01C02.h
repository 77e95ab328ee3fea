#pragma once

#include "dialogue/scene/UIDialoguePrefab.h"

// Chapter 2: a bang that nobody waits for.
class UIDialogue001VRQN01E01C02 : public UIDialoguePrefab {
public:
    CLASS(UIDialogue001VRQN01E01C02, UIDialoguePrefab)
    FIELDS(_imageBoom)
    METHODS(UI_Boom)

    void UI_Boom();

    Ref<Image> _imageBoom;

protected:
    void Awake() override;
};
