#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class Chapter;

// What a chapter that the player has finished was about. From here it can be opened again, or rated.
class UIPopupChapter : public UIPopup {
public:
    CLASS(UIPopupChapter, UIPopup)
    FIELDS(buttonClose, buttonRate, buttonReplay, textTitle, textContent, textRate, textReplay, textKeyAmount,
           textAveRate, imageCurrency)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(Chapter* shown, int ownRate, Action onReplay);
    void HideFinish() override;
    void UpdateAveRate();  // when the player asks what others think

    Ref<Button> buttonClose, buttonRate, buttonReplay;
    Ref<Text> textTitle, textContent, textRate, textReplay, textKeyAmount, textAveRate;
    Ref<Image> imageCurrency;

protected:
    void Start() override;

private:
    void UpdateText();
    void PressedRateButton();
    void PressedReplayButton();

    Ref<Chapter> chapter;
    int rate = 0;
    Action replayAction;
};
