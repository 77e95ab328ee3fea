/*
 * Shows a picture's burst and leads the dialogue on when the sequence completes, after 0.75 + 0.25
 * = 1 second.
 */
#include "dialogue/scene/chapters/UIDialogue001VRQN01E02C03.h"

#include "dialogue/scene/UIDialogue.h"

REGISTER_CLASS(UIDialogue001VRQN01E02C03)

void UIDialogue001VRQN01E02C03::Awake() {
    _imageBaam->object->SetActive(false);
}

void UIDialogue001VRQN01E02C03::UI_ShowBaam() {
    Burst(*_imageBaam, 0.25_s).OnComplete(UIDialogue::NextFromHere());
}
