#pragma once

#include "dialogue/panels/UIDialogueButton.h"

// An option as a picture; also the pictures of characters that are introduced.
class UIDialogueButtonImage : public UIDialogueButton {
public:
    CLASS(UIDialogueButtonImage, UIDialogueButton)

    void InitButtonImage(KD::NodeDataPtr dialogueData, int index, Callback<int> callback,
                         bool isUsingCharacterCircle, bool isDisabled);
};
