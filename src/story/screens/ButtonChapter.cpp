/*
 * Shows one chapter as a button and keeps it in step with the chapter manager. Init sets the
 * picture and the look of the lock, then UpdateChapterUI derives the lock, price and play state
 * and requests the ratings, which arrive later in ShowRate. A press either starts the chapter or
 * opens a popup whose answer leads to UnlockChapter. The button does not redraw itself at that
 * point: it waits for OnChapterUnlocked, plays the lock animation and passes UpdateChapterUI along
 * as its callback.
 */
#include "story/screens/ButtonChapter.h"

#include "accounts/TrackingManager.h"
#include "backend/records/RateRequests.h"
#include "core/util/NumberTexts.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/ChapterOffer.h"
#include "story/screens/FetchPicture.h"
#include "story/screens/UIPopupChapterRate.h"

REGISTER_CLASS(ButtonChapter)

void ButtonChapter::OnEnable() {
    // The button can be enabled before Init has given it a chapter, which is why the handlers test
    // for null.
    G::Chapter().OnChapterUnlocked += {this, &ButtonChapter::OnChapterUnlocked};
    G::Chapter().OnRate += {this, &ButtonChapter::OnRate};
}

void ButtonChapter::OnDisable() {
    G::Chapter().OnChapterUnlocked -= {this, &ButtonChapter::OnChapterUnlocked};
    G::Chapter().OnRate -= {this, &ButtonChapter::OnRate};
}

// ---- What it shows

void ButtonChapter::Init(Chapter* shown) {
    chapter = shown;
    // Forgets the rating of the chapter shown before, which would otherwise be passed to the
    // popups until a new response arrives.
    rate = 0;
    button->AddListener({this, &ButtonChapter::ButtonPressedChapter});
    ShowKind();
    FetchPicture(imageChapter, chapter->IsAvailable() ? chapter->ImageName() : "", iconLoading);
    // Leaves before UpdateChapterUI, so no ratings are requested and the button stays disabled.
    if (!chapter->IsAvailable()) return ShowAsComingSoon();
    textTitle->SetText(chapter->Name());
    UpdateChapterUI();
}

void ButtonChapter::ShowKind() {
    bool isBonus = chapter->Type() == ChapterType::Bonus;
    iconLock->chapterType = chapter->Type();
    iconLock->imageLockPad->sprite = SpriteOfStory(isBonus ? "icon_platinum_lock-" : "icon_padlock-");
    iconLock->imageLockTail->sprite = SpriteOfStory("icon_padlock-");
    iconLock->imageLockTail->object->SetActive(!isBonus);
    imageFrame->sprite = SpriteOfStory(isBonus ? "frame_steel_bonus_chapter-" : "frame_steel_chapter-");
    ShowKeyPrice(*chapter, imageCurrency, textKeysNeeded);
    // Must follow ShowKeyPrice, which puts a key into the same image: normal chapters show a lock
    // there instead, bonus ones keep the key.
    if (!isBonus) imageCurrency->sprite = SpriteOfStory("icon_lock-");
}

void ButtonChapter::ShowAsComingSoon() {
    textTitle->SetText("Story_Update_ComingSoon");
    iconLock->object->SetActive(true);
    iconLock->ResetAnimation();
    imageStatus->object->SetActive(false);
    panelRating->SetActive(false);
    panelPrice->SetActive(false);
    button->interactable = false;
}

void ButtonChapter::UpdateChapterUI() {
    bool isUnlocked = chapter->Unlocked();
    iconLock->object->SetActive(!isUnlocked);
    iconLock->ResetAnimation();
    imageStatus->object->SetActive(isUnlocked);
    if (isUnlocked)
        imageStatus->sprite =
            SpriteOfStory(chapter->Started() ? "button_flat_replay_chapter-" : "button_flat_play_chapter-");
    // A locked chapter can be pressed only if it is the active one or was completed before; any
    // other locked one shows no price.
    bool isForSale = !isUnlocked && IsNextChapter(*chapter);
    panelPrice->SetActive(isForSale);
    button->interactable = isUnlocked || isForSale;
    // Hidden before the request, so that ShowRate alone decides whether the panel comes back.
    panelRating->SetActive(false);
    UpdateRate();
}

// ---- What players think of it

void ButtonChapter::UpdateRate() {
    G::Chapter().FetchChapterRate(chapter->ID(), {this, &ButtonChapter::ShowRate});
}

// The response may be a stale one, for a chapter that was shown here before.
void ButtonChapter::ShowRate(const ChapterRate& response) {
    if (!chapter || response.ChapterId != chapter->ID() || !chapter->Completed()) return;
    int likes = 0, dislikes = 0;
    // Anything above 2 is a like: the rates 5, 3 and 2 make two likes and one dislike.
    for (const ChapterUserRate& each : response.ChapterUserRateList) ++(each.Rate > 2 ? likes : dislikes);
    panelRating->SetActive(true);
    textLikes->SetText(NumberTexts::FormatNotation(likes, 3, 1));
    textDislikes->SetText(NumberTexts::FormatNotation(dislikes, 3, 1));
    rate = int(response.UserRate);
}

void ButtonChapter::ButtonPressedRate() {
    if (!G::UI()->IsBlocked()) G::Popup()->ShowChapterRatePopup(chapter, rate);
}

// Fetches the numbers anew instead of adding the sent rate to those on display, and does so
// whether or not sending succeeded.
void ButtonChapter::OnRate(Chapter* rated, double, bool) {
    if (!chapter || rated != chapter) return;
    UpdateRate();
    if (auto* popup = G::Popup()->Popup<UIPopupChapterRate>()) popup->Hide();
}

// ---- The player presses it

void ButtonChapter::ButtonPressedChapter() {
    if (G::UI()->IsBlocked()) return;
    // When the tutorial for bonus chapters opens, it takes the place of this press, which is then
    // not tracked either.
    if (ExplainBonusChapter(*chapter)) return;

    if (chapter->Unlocked()) {
        G::Chapter().GoToChapter(chapter->ID());  // with its episode: the page may show another one's
        G::Chapter().ChapterStart(chapter->ID());
        G::UI()->ChangeState(StateMenu::loadDialogue);
    } else if (chapter->Completed()) {
        // Completed but locked again: this popup also gets the player's own rating, while a
        // chapter not yet completed gets a plain confirmation.
        G::Popup()->ShowChapterPopup(chapter, rate, {this, &ButtonChapter::UnlockChapter});
    } else {
        G::Popup()->ShowConfirmationUnlockChapter({this, &ButtonChapter::UnlockChapter});
    }
    G::Tracking()->DoTrack("UIChapterSelected", {{"ChapterId", chapter->ID()}});
}

void ButtonChapter::UnlockChapter() {
    UnlockNextChapter(chapter);
}

// Every button hears of each unlocking, so all but the one that shows this chapter ignore it. The
// price goes at once, the rest follows through the callback.
void ButtonChapter::OnChapterUnlocked(Chapter* unlocked) {
    if (!chapter || unlocked != chapter) return;
    panelPrice->SetActive(false);
    iconLock->StartAnimationLockOpen({this, &ButtonChapter::UpdateChapterUI});
}
