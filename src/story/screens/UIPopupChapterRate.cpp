/*
 * Turns a like or dislike into a rate for a chapter and sends it. Show sets the toggles from the
 * former rate and hides the submit button; the toggle handlers keep rateID at 1, -1 or 0 and show
 * the button for a choice. Submitting converts that choice into a number, and the button's delay
 * timer writes the seconds left on it.
 */
#include "story/screens/UIPopupChapterRate.h"

#include "menus/UIManager.h"
#include "platform/text/Format.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(UIPopupChapterRate)

void UIPopupChapterRate::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Chapter*, int>(&UIPopupChapterRate::Show));
}

void UIPopupChapterRate::Start() {
    buttonClose->OnClick += {this, &UIPopupChapterRate::Hide};
    buttonSubmit->AddListener({this, &UIPopupChapterRate::UI_ButtonSubmitPressed}, 5_s);
    buttonSubmit->delayTimerTick += {this, &UIPopupChapterRate::ButtonSubmitDelayTimerTick};
    toggleLike->OnValueChanged += {this, &UIPopupChapterRate::TogglePressedLike};
    toggleDislike->OnValueChanged += {this, &UIPopupChapterRate::TogglePressedDislike};
}

void UIPopupChapterRate::Show(Chapter* shown, int formerRate) {
    chapter = shown;
    rateValue = formerRate;
    textRate->SetText("UIPopupChapterRate_RateText");
    textSubmit->SetText("UIPopupChapterRate_SubmitButton");
    // Rates 1 and 2 switch dislike on, 3 and above like, and 0 neither. This is done silently so
    // that the toggle handlers don't run.
    toggleDislike->SetOnSilently(rateValue > 0 && rateValue < 3);
    toggleLike->SetOnSilently(rateValue >= 3);
    rateID = 0;
    UpdateSubmitButton();  // there is something to send once the choice has changed
    rateID = rateValue < 3 ? -1 : 1;
    buttonSubmit->isDelayInProgress = false;
    UIPopup::Show();
}

// ---- The choice. Switching the other one off runs its handler first.

void UIPopupChapterRate::TogglePressedLike(bool on) {
    // rateID must still be -1 here: the dislike handler then sets it to 0 and leaves like alone.
    // If it were 1 already, that handler would switch like off again.
    if (rateID == -1) toggleDislike->SetOn(false);
    rateID = on ? 1 : 0;
    UpdateSubmitButton();
}

void UIPopupChapterRate::TogglePressedDislike(bool on) {
    if (rateID == 1) toggleLike->SetOn(false);
    rateID = on ? -1 : 0;
    UpdateSubmitButton();
}

void UIPopupChapterRate::UpdateSubmitButton() {
    buttonSubmit->object->SetActive(rateID != 0);
}

// ---- Sending it

void UIPopupChapterRate::UI_ButtonSubmitPressed() {
    if (G::UI()->IsBlocked() || !chapter) return;
    // A like is sent as 5 and a dislike as 1, so a former 4 becomes 5 when like is chosen anew.
    if (rateID != 0) rateValue = rateID == 1 ? 5 : 1;
    G::Chapter().Rate(chapter, rateValue);
}

void UIPopupChapterRate::ButtonSubmitDelayTimerTick(float secondsLeft) {
    textSubmit->SetText(secondsLeft > 0 ? FormatNumber(secondsLeft, "n1") + "s"
                                        : "UIPopupChapterRate_SubmitButton");
}
