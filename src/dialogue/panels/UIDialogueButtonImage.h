#pragma once

#include "dialogue/panels/UIDialogueButton.h"

// An option as a picture; also the pictures of characters that are introduced.
class UIDialogueButtonImage : public UIDialogueButton {
public:
    CLASS(UIDialogueButtonImage, UIDialogueButton)
    FIELDS(buttonNoMask, imageNoMask, buttonCharacterCircle, imageCharacter, imageCircle)

    // As a whole picture, or as somebody's head in the circle of his team.
    void InitButtonImage(KD::NodeDataPtr dialogueData, int index, Callback<int> callback,
                         bool isUsingCharacterCircle, bool isDisabled);
    static std::shared_ptr<Sprite> TeamCircle(std::optional<int> characterID);  // null for nobody

    Ref<Button> buttonNoMask, buttonCharacterCircle;
    Ref<Image> imageNoMask, imageCharacter, imageCircle;

protected:
    void OnPressed() override;
};
