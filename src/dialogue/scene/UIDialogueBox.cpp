#include "platform/object/Component.h"

// Marks a dialogue box in templates.
class UIDialogueBox : public Component {
public:
    CLASS(UIDialogueBox, Component)
};
REGISTER_CLASS(UIDialogueBox)
