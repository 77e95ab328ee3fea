#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"

class UIDialogue;

// The base of a chapter's own effects. The chapter's row names a template with one of them as its PrefabFile;
// the scene gives the copy that name, by which dialogues call its methods.
class UIDialoguePrefab : public Component {
public:
    CLASS(UIDialoguePrefab, Component)
    Ref<UIDialogue> dialogue;

protected:
    // Shows a picture, which grows from nothing and shrinks away again.
    static Sequence Burst(Image& picture, Seconds shrinking);
};
