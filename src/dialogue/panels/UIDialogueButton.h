#pragma once

#include "dialogue/runtime/KD.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// An option as text, with its price and the icon that it brings.
class UIDialogueButton : public Component {
public:
    CLASS(UIDialogueButton, Component)
    FIELDS(button, textButton, ContainerInventory, imageInventory, imageAffinityBorder, textCurrency,
           imageCurrency)

    virtual void Init(KD::NodeDataPtr dialogueData, int index, Callback<int> callback, bool isDisabled);
    void Show();
    void Hide();

    int optionIndex = 0;
    Ref<Button> button;
    Ref<Text> textButton;
    Ref<SceneObject> ContainerInventory;
    Ref<Image> imageInventory, imageAffinityBorder;
    Ref<Text> textCurrency;
    Ref<Image> imageCurrency;
};
