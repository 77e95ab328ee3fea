/*
 * Defines and registers three components that add no fields or methods of their own to
 * UIDialoguePrefab, so each chapter has a class its template can carry.
 */
#include "dialogue/scene/UIDialoguePrefab.h"

// Chapters whose templates bring pictures, but nothing that dialogues could call.

class UIDialogue001VRQN01E01C03 : public UIDialoguePrefab {
public:
    CLASS(UIDialogue001VRQN01E01C03, UIDialoguePrefab)
};
REGISTER_CLASS(UIDialogue001VRQN01E01C03)

class UIDialogue001VRQN01E01C04 : public UIDialoguePrefab {
public:
    CLASS(UIDialogue001VRQN01E01C04, UIDialoguePrefab)
};
REGISTER_CLASS(UIDialogue001VRQN01E01C04)

class UIDialogue001VRQN01E01C05 : public UIDialoguePrefab {
public:
    CLASS(UIDialogue001VRQN01E01C05, UIDialoguePrefab)
};
REGISTER_CLASS(UIDialogue001VRQN01E01C05)
