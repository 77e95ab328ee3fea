/*
 * Fills a popup with the title, parts and key price of a chapter, and offers to rate or replay it.
 * Show stores the chapter, the player's own rate and the replay action for the buttons to use
 * later. UpdateAveRate fetches the average separately and needs Show to have run first.
 */
#include "story/screens/UIPopupChapter.h"

#include "backend/records/RateRequests.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/Format.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/ChapterOffer.h"

REGISTER_CLASS(UIPopupChapter)

void UIPopupChapter::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Chapter*, int, Action>(&UIPopupChapter::Show));
    list.Add("UpdateAveRate", &UIPopupChapter::UpdateAveRate);
}

void UIPopupChapter::Start() {
    buttonClose->OnClick += {this, &UIPopupChapter::Hide};
    buttonRate->OnClick += {this, &UIPopupChapter::PressedRateButton};
    buttonReplay->OnClick += {this, &UIPopupChapter::PressedReplayButton};
}

void UIPopupChapter::Show(Chapter* shown, int ownRate, Action onReplay) {
    chapter = shown;
    rate = ownRate;
    replayAction = std::move(onReplay);
    UpdateText();
    // Hidden until a fetched rate arrives, so the average of a chapter shown earlier doesn't
    // appear under this title.
    textAveRate->object->SetActive(false);
    UIPopup::Show();
}

void UIPopupChapter::UpdateText() {
    textTitle->SetText(chapter->Name());
    textRate->SetText("UIPopupChapter_RateButton");
    textReplay->SetText("UIPopupChapter_ReplayButton");
    textContent->SetText(PartNames(*chapter));
    ShowKeyPrice(*chapter, imageCurrency, textKeyAmount);
}

void UIPopupChapter::UpdateAveRate() {
    auto show = [this](const ChapterRate& response) {
        // The answer may come after the popup has been given another chapter; the ID tells whether
        // it still fits.
        if (!chapter || response.ChapterId != chapter->ID()) return;
        // A rate of 0 keeps the text hidden.
        textAveRate->object->SetActive(response.Rate > 0);
        textAveRate->SetText(FormatNumber(response.Rate, "f2") + "/5");
    };
    G::Chapter().FetchChapterRate(chapter->ID(), {this, show});
}

// ---- Its buttons

void UIPopupChapter::PressedRateButton() {
    if (!AcceptsInput()) return;
    G::Popup()->ShowChapterRatePopup(chapter, rate);
    Hide();
}

void UIPopupChapter::PressedReplayButton() {
    if (!AcceptsInput()) return;
    replayAction();
    Hide();
}

void UIPopupChapter::HideFinish() {
    // Releases whatever the action has captured.
    replayAction = {};
    UIPopup::HideFinish();
}
