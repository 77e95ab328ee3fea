/*
 * Declares the button for one option of a dialogue node. Init has to come before Show and before
 * any tap, as it sets the index and the callback that OnPressed uses.
 */
#pragma once

#include "dialogue/runtime/KD.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class ChapterChoice;
class SubChapter;

// An option as text, with its price and the icon that it brings.
class UIDialogueButton : public Component {
public:
    CLASS(UIDialogueButton, Component)
    FIELDS(canvasGroup, button, textButton, ContainerInventory, imageInventory, imageAffinityBorder,
           textInventory, textCurrency, imageCurrency)

    virtual void Init(KD::NodeDataPtr dialogueData, int index, Callback<int> callback, bool isDisabled);
    void Show();

    // Index of the comment that it shows, and the value that the callback gets.
    int optionIndex = 0;
    // Carries the disabled state, apart from the button's own, which Show switches.
    Ref<CanvasGroup> canvasGroup;
    Ref<Button> button;
    Ref<Text> textButton;
    Ref<SceneObject> ContainerInventory;
    Ref<Image> imageInventory, imageAffinityBorder;
    Ref<Text> textInventory, textCurrency;
    Ref<Image> imageCurrency;

protected:
    virtual void OnPressed();

private:
    void InitChapterChoice(const KD::NodeData& data, const std::string& choiceNumber);
    void ShowPrice(const KD::NodeData& data, SubChapter& subChapter, const ChapterChoice& choice);
    void ShowIcon(const ChapterChoice& choice);

    Callback<int> onPressed;
    // Kept so that a new Show can end the fade before.
    Tween appearing;
};
