/*
 * Runs a chapter's effects with three pictures that stay switched off until they are called for.
 * The shake flashes twice and ends in a Burst while the dialogue shakes; the drone fades in as the
 * characters are hidden, and out on request.
 */
#include "dialogue/scene/chapters/UIDialogue001VRQN01E01C01.h"

#include "dialogue/scene/UIDialogue.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(UIDialogue001VRQN01E01C01)

void UIDialogue001VRQN01E01C01::Awake() {
    for (Image* picture : {_imageFlash.Get(), _imageDrone.Get(), _imageBoom.Get()})
        picture->object->SetActive(false);
}

void UIDialogue001VRQN01E01C01::UI_BackgroundShake() {
    _imageFlash->object->SetActive(true);
    _imageFlash->SetAlpha(0);
    // The flashes take 0.25 + 0.15 = 0.4 seconds and the burst 0.75 + 0.5 = 1.25, so all is over
    // after 1.65, before the dialogue leads on.
    Sequence(_imageFlash)
        .Append(FadeTo(_imageFlash, 1, 0.25_s))
        .Append(FadeTo(_imageFlash, 0, 0_s))
        .Append(FadeTo(_imageFlash, 1, 0.15_s))
        .Append(FadeTo(_imageFlash, 0, 0_s))
        .AppendCallback({this, [this] { Burst(*_imageBoom, 0.5_s); }});
    dialogue->UI_BackgroundShake(2, UIDialogue::NextFromHere());
}

void UIDialogue001VRQN01E01C01::UI_ShowDrone() {
    _imageDrone->object->SetActive(true);
    _imageDrone->SetAlpha(0);
    FadeTo(_imageDrone, 1, 0.75_s);
    UI_ShowForest();
}

void UIDialogue001VRQN01E01C01::UI_HideDrone() {
    Tween::KillAll(_imageDrone);
    FadeTo(_imageDrone, 0, 0.5_s);
}

void UIDialogue001VRQN01E01C01::UI_ShowForest() {
    dialogue->HideAllCharacters();
}
