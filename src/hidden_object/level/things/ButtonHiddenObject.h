#pragma once

#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"
#include "ui/widgets/BaseUI.h"

class HiddenObject;

// A thing in a list of what to find. Held for a while, it lifts its secret.
class ButtonHiddenObject : public BaseUI {
public:
    CLASS(ButtonHiddenObject, BaseUI)
    FIELDS(imageHiddenObject, imageButton, panelHint, textName, textPercentage, timeToReveal)

    void ChangeObject(HiddenObject* obj);  // none empties it
    void ShowYourSelf();                   // its name blinks

    Ref<Image> imageHiddenObject, imageButton;
    Ref<CanvasGroup> panelHint;
    Ref<Text> textName, textPercentage;
    float timeToReveal = 1;
};
