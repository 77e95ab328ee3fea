/*
 * Asks at the end of a chapter whether to continue or to travel back, and keeps the continuation
 * until the player decides. OnClickContinue hides the popup and runs it. OnClickBuy steps back at
 * once if time travel is active; otherwise it opens the time travel popup, whose return shows this
 * one again with the same continuation.
 */
#include "story/screens/UIPopupChapterEnded.h"

#include <utility>

#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/UITimeTravel.h"

REGISTER_CLASS(UIPopupChapterEnded)

void UIPopupChapterEnded::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Action>(&UIPopupChapterEnded::Show), "onContinue");
}

void UIPopupChapterEnded::Awake() {
    Super::Awake();
    continueButton->OnClick += {this, &UIPopupChapterEnded::OnClickContinue};
    timeTravelButton->OnClick += {this, &UIPopupChapterEnded::OnClickBuy};
}

void UIPopupChapterEnded::Show(Action onContinue) {
    OnContinue = std::move(onContinue);
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Only a known chapter without a successor counts as the last; with no current chapter the
    // usual text appears.
    bool isLast = chapter && !G::Chapter().GetNextChapter(chapter->ID());
    textDescription->SetText(isLast ? "UIPopupChapterEnded_StoryRests" : "UIPopupChapterEnded_Desc");
    UIPopup::Show();
    G::UI()->RearrangeChildToTop(object);
}

void UIPopupChapterEnded::OnEnable() {
    G::ActiveItem().OnActiveItemActivated += {this, &UIPopupChapterEnded::UpdateTimeTravelButton};
    G::ActiveItem().OnActiveItemStopped += {this, &UIPopupChapterEnded::UpdateTimeTravelButton};
    // Changes made while the popup was disabled didn't reach its handlers, so the label is brought
    // up to date here.
    UpdateTimeTravelButton();
}

void UIPopupChapterEnded::OnDisable() {
    G::ActiveItem().OnActiveItemActivated -= {this, &UIPopupChapterEnded::UpdateTimeTravelButton};
    G::ActiveItem().OnActiveItemStopped -= {this, &UIPopupChapterEnded::UpdateTimeTravelButton};
}

void UIPopupChapterEnded::UpdateTimeTravelButton() {
    timeTravelButtonText->SetText(G::Player().TimeTravelActivated()
                                      ? "UIPopupChapterEnded_GoBack"
                                      : "UIPopupChapterEnded_BuyTimeTravelButtonText");
}

void UIPopupChapterEnded::OnClickContinue() {
    if (!AcceptsInput()) return;
    Hide();
    // Taken out of the field before it runs, so it can't run a second time.
    std::exchange(OnContinue, {})();
}

void UIPopupChapterEnded::OnClickBuy() {
    UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu;
    if (!AcceptsInput() || !menu) return;
    Hide();
    if (G::Player().TimeTravelActivated())
        return dialogue ? dialogue->ButtonPressedSubChapterPrev() : G::Chapter().SubChapterHistoryPrev();
    menu->timeTravel->ShowPopup({this, &UIPopupChapterEnded::OnReturnFromTimeTravel});
}

void UIPopupChapterEnded::OnReturnFromTimeTravel() {
    // While the popup is still fading out, Show has to wait, and the flag leaves it to HideFinish.
    // Otherwise it is shown at once. Both ways pass on the stored OnContinue, as the player hasn't
    // continued yet.
    isComingBack = isAnimating;
    if (!isComingBack) Show(OnContinue);
}

void UIPopupChapterEnded::HideFinish() {
    Super::HideFinish();
    // The flag is reset before Show, so the next hiding is an ordinary one.
    if (std::exchange(isComingBack, false)) Show(OnContinue);
}
