#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Text.h"
#include "platform/ui/Toggle.h"
#include "ui/widgets/ButtonExtension.h"

class Chapter;

// Asks whether the player liked a chapter. It stays open until the server has received the rating; the
// chapter's button then closes it.
class UIPopupChapterRate : public UIPopup {
public:
    CLASS(UIPopupChapterRate, UIPopup)
    FIELDS(buttonClose, buttonSubmit, toggleLike, toggleDislike, textRate, textSubmit)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(Chapter* shown, int formerRate);  // 1 to 5; 0: none yet

    Ref<Button> buttonClose;
    Ref<ButtonExtension> buttonSubmit;
    Ref<Toggle> toggleLike, toggleDislike;
    Ref<Text> textRate, textSubmit;

protected:
    void Start() override;

private:
    void TogglePressedLike(bool on);
    void TogglePressedDislike(bool on);
    void UpdateSubmitButton();
    void UI_ButtonSubmitPressed();
    void ButtonSubmitDelayTimerTick(float secondsLeft);

    Ref<Chapter> chapter;
    int rateValue = 0;  // as it is sent
    int rateID = 0;     // the choice: 1 like, -1 dislike
};
