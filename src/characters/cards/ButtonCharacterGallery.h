#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"
#include "ui/framework/UILayout.h"

class Character;
class VirtualizedGrid;

// Somebody of the cast as a card to press.
class ButtonCharacterGallery : public UILayout {
public:
    CLASS(ButtonCharacterGallery, UILayout)
    FIELDS(imageCharacter, imageCharacterCircle, imageIsNew, button, textName, canvasGroup, panelLoading,
           indexDialogue)
    OPTIONAL(canvasGroup)

    // With `isShowNewNotification` it marks those whose card has not been pressed yet.
    void Init(Character& character, bool isShowNewNotification);
    void UpdateUI() override;
    void SetCharacterImage(std::shared_ptr<Sprite> sprite);  // in place of the character's own portrait
    void SetNotNew();                                        // takes the mark off
    void UI_Pressed();

    Event<int> OnCharacterPressed;          // with the character's ID
    Event<int> OnCharacterDialoguePressed;  // with `indexDialogue`

    Ref<Image> imageCharacter, imageCharacterCircle, imageIsNew;
    Ref<Button> button;
    Ref<Text> textName;
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> panelLoading;  // turns until the portrait is there
    int indexDialogue = 0;

protected:
    void Awake() override;

private:
    void ShowNewSign();
    void ShowOwnPortrait();

    Ref<Character> _character;
    bool _isShowNewNotification = false;
};

// A card for each of them, new faces marked. A press on it tells who that is.
void ShowCards(VirtualizedGrid* grid, const Ref<ButtonCharacterGallery>& prefab,
               const std::vector<Character*>& characters);
