/*
 * Shows one thing to find and lets the player hold it to bring its picture back. Pressing hides
 * the picture and starts a count that Update turns into a percentage; at 100 the picture fades in,
 * and letting go earlier stops the count. ChangeObject swaps the thing in the middle of a flip.
 */
#include "hidden_object/level/things/ButtonHiddenObject.h"

#include "hidden_object/level/things/HiddenObject.h"
#include "platform/base/Time.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(ButtonHiddenObject)

// ---- Which thing it shows

void ButtonHiddenObject::ChangeObject(HiddenObject* obj) {
    // The blink is endless and would go on changing the alpha, so it ends before the alpha is set
    // back.
    nameBlink.Kill();
    textName->SetAlpha(1);
    textName->object->SetActive(false);
    panelHint->alpha = 0;
    Ref<HiddenObject> next = obj;
    Sequence(object)
        .Append(ScaleYTo(object, 0, 0.15_s))
        .AppendCallback({this, [this, next] { Fill(next); }})
        .Append(ScaleYTo(object, 1, 0.15_s))
        .SetRealTime();
}

void ButtonHiddenObject::Fill(HiddenObject* obj) {
    _hiddenObject = obj;
    if (!obj) return;
    textName->object->SetActive(true);
    textName->SetText(obj->object->name);
    imageHiddenObject->sprite = obj->isMasking ? obj->spriteMask : obj->picture->sprite;
}

void ButtonHiddenObject::ShowYourSelf() {
    nameBlink = Sequence(textName.Get())
                    .Append(FadeTo(textName, 0, 0.5_s))
                    .Append(FadeTo(textName, 1, 0.5_s))
                    .SetLoops(Endless)
                    .SetRealTime();
    if (_hiddenObject) _hiddenObject->AnimateShowYourSelf();
}

// ---- Held

void ButtonHiddenObject::OnPointerDown(PointerEvent event) {
    if (event) Log::Info("The cursor down UI Element " + event->object->name);
    FadeHint(1);
    imageHiddenObject->SetAlpha(0);
    textPercentage->object->SetActive(true);
    _isPressed = true;
    _timeHold = 0;
}

void ButtonHiddenObject::Update() {
    if (!_isPressed) return;
    _timeHold += float(Time::Delta());
    // Cut to whole percents: 0.5 of 2 seconds gives 25.
    int percentage = std::min(int(_timeHold / timeToReveal * 100), 100);
    textPercentage->SetText(std::to_string(percentage) + "%");
    if (percentage < 100) return;
    _isPressed = false;
    textPercentage->object->SetActive(false);
    FadeTo(imageHiddenObject, 1, 0.25_s);
}

void ButtonHiddenObject::OnPointerUp(PointerEvent event) {
    if (event && event->object) Log::Info("The cursor up UI Element " + event->object->name);
    FadeHint(0);
    _isPressed = false;
}

void ButtonHiddenObject::FadeHint(float alpha) {
    // A quick press and release would otherwise leave two fades working on the same alpha.
    hintFade.Kill();
    hintFade = FadeTo(panelHint, alpha, 0.5_s);
}
