#pragma once

#include "platform/object/Component.h"

class UIDialogue;

// The base of a chapter's own effects, which its dialogues call by name.
class UIDialoguePrefab : public Component {
public:
    CLASS(UIDialoguePrefab, Component)
    Ref<UIDialogue> dialogue;
};
