#pragma once

#include "hidden_object/level/BaseUI.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"

class HiddenObject;

// A thing in a list of what to find. Its picture goes while it is held, and comes back after a while.
class ButtonHiddenObject : public BaseUI {
public:
    CLASS(ButtonHiddenObject, BaseUI)
    FIELDS(imageHiddenObject, imageButton, panelHint, textName, textPercentage, timeToReveal)

    void ChangeObject(HiddenObject* obj);  // null empties it
    void ShowYourSelf();                   // its name blinks
    HiddenObject* hiddenObject() const { return _hiddenObject; }

    void OnPointerDown(PointerEvent event) override;
    void OnPointerUp(PointerEvent event) override;

    Ref<Image> imageHiddenObject, imageButton;
    Ref<CanvasGroup> panelHint;
    Ref<Text> textName, textPercentage;
    float timeToReveal = 1;  // seconds

protected:
    void Start() override { panelHint->alpha = 0; }
    void Update() override;

private:
    void FadeHint(float alpha);
    void Fill(HiddenObject* obj);

    Ref<HiddenObject> _hiddenObject;
    Tween hintFade, nameBlink;
    bool _isPressed = false;
    float _timeHold = 0;
};
