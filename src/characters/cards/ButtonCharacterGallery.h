#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"
#include "ui/framework/UILayout.h"

class Character;

// Somebody of the cast as a card to press.
class ButtonCharacterGallery : public UILayout {
public:
    CLASS(ButtonCharacterGallery, UILayout)
    FIELDS(imageCharacter, imageCharacterCircle, imageIsNew, button, textName, canvasGroup, panelLoading,
           indexDialogue)
    OPTIONAL(imageCharacter, imageCharacterCircle, imageIsNew, button, textName, canvasGroup, panelLoading)

    void Init(Character& character,
              bool isShowNewNotification);  // marks those that the player has not looked at
    void UpdateUI() override;
    void UI_Pressed();

    Event<int> OnCharacterPressed;          // with the character's ID
    Event<int> OnCharacterDialoguePressed;  // with `indexDialogue`

    Ref<Image> imageCharacter, imageCharacterCircle, imageIsNew;
    Ref<Button> button;
    Ref<Text> textName;
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> panelLoading;
    int indexDialogue = 0;
};
