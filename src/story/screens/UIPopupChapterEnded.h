#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class UIDialogue;

// The last part of a chapter is over: the player goes on, or back in time to choose differently.
class UIPopupChapterEnded : public UIPopup {
public:
    CLASS(UIPopupChapterEnded, UIPopup)
    FIELDS(continueButton, timeTravelButton, title, textDescription, continueButtonText, timeTravelButtonText)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(Action onContinue);  // runs once, also when the player travels in between
    void OnClickContinue();
    void OnBackKey() override { OnClickContinue(); }
    void OnClickBuy();
    void OnReturnFromTimeTravel();  // shows itself again
    void HideFinish() override;

    Ref<UIDialogue> dialogue;  // in which one steps back

    Ref<Button> continueButton, timeTravelButton;
    Ref<Text> title, textDescription, continueButtonText, timeTravelButtonText;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void UpdateTimeTravelButton();

    Action OnContinue;
    bool isComingBack = false;  // the travel ended before this had faded out
};
