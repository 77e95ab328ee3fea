#pragma once

#include "dialogue/panels/UIDialogueButton.h"

// An option as a picture; also the pictures of characters that are introduced.
class UIDialogueButtonImage : public UIDialogueButton {
public:
    CLASS(UIDialogueButtonImage, UIDialogueButton)
    FIELDS(imageNoMask)

    void InitButtonImage(KD::NodeDataPtr dialogueData, int index, Callback<int> callback, bool isDisabled);
    static std::shared_ptr<Sprite> TeamCircle(std::optional<int> characterID);  // none of nobody

    Ref<Image> imageNoMask;
};
