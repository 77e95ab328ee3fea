/*
 * Shows the current chapter on a card and takes the story on when that card is tapped. UpdateUI
 * makes the chapter current for the menus, then UpdateContinueChapterPanel sets logo, price, locks
 * and picture. A tap on an unlocked chapter loads its dialogue, while a locked one first asks for
 * confirmation. The unlocking comes back as an event, which plays the lock's animation and then
 * runs the tap's handler once more, now for an unlocked chapter. Logo and picture arrive through
 * callbacks, possibly after the card has changed.
 */
#include "menus/home/UIPanelMainMenu.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "accounts/news/NewsManager.h"
#include "backend/AssetBundleManager.h"
#include "core/util/Util.h"
#include "economy/shop/GameItemBundleManager.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/ChapterOffer.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(UIPanelMainMenu)

void UIPanelMainMenu::Awake() {
    Super::Awake();
    iconLock->chapterType = ChapterType::Normal;
    iconLockBonus->chapterType = ChapterType::Bonus;
    // Hidden until a logo has arrived, since there is nothing to show before that.
    imageTitle->object->SetActive(false);
    BindButtons();
    // Fills the badge at once; the subscription made in OnEnable only brings later changes.
    OnNewsDisplayed();
}

void UIPanelMainMenu::OnEnable() {
    Super::OnEnable();
    G::UI()->UpdateAndroidBackButton({this, [] { G::UI()->ChangeState(StateMenu::storyMenu); }});
    // Each subscription here has its counterpart in OnDisable, with the same object and method.
    // Without it a hidden page would go on reacting, and one enabled again would react twice.
    G::News().OnNewsDisplayed += {this, &UIPanelMainMenu::OnNewsDisplayed};
    G::Chapter().OnChapterUnlocked += {this, &UIPanelMainMenu::OnChapterUnlocked};
    G::GameItemBundle().eventOnGameItemBundleMeetRequirement +=
        {this, &UIPanelMainMenu::OnBundleMeetsRequirement};
    isFromEpisode() = false;
}

void UIPanelMainMenu::OnDisable() {
    G::News().OnNewsDisplayed -= {this, &UIPanelMainMenu::OnNewsDisplayed};
    G::Chapter().OnChapterUnlocked -= {this, &UIPanelMainMenu::OnChapterUnlocked};
    G::GameItemBundle().eventOnGameItemBundleMeetRequirement -=
        {this, &UIPanelMainMenu::OnBundleMeetsRequirement};
    Super::OnDisable();
}

// ---- What it shows

void UIPanelMainMenu::Show() {
    Super::Show();
    // Returns early without a current chapter, but the labels and the item bundle below are still
    // set.
    UpdateUI();
    UpdateLocalization();
    G::UI()->ShowGameItemBundle(G::GameItemBundle().currentGameItemBundle);
}

void UIPanelMainMenu::UpdateUI() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;
    // Must come before the panel is updated, which reads currentStoryID and currentChapterID from
    // G::UI().
    G::UI()->TakeCurrentChapter();
    textChapterNumber->SetText(std::to_string(G::UI()->GetChapterNumber(*chapter)));
    UpdateContinueChapterPanel();
    OnNewsDisplayed();
}

void UIPanelMainMenu::UpdateLocalization() {
    // Pairs each fixed label with its key; a new label of this kind needs only another pair.
    const std::pair<Text*, const char*> labels[] = {
        {textButtonStory, "UIPanelChapter_StoryMode"},
        {textButtonGame, "UIPanelChapter_GameMode"},
        {textButtonNews, "UIPanelMainMenu_ButtonNews"},
        {textButtonFriends, "UIPanelMainMenu_ButtonFriends"},
        {textButtonCharacterGallery, "UIPanelMainMenu_ButtonCharacterGallery"},
        {textButtonTimeline, "UIPanelMainMenu_ButtonTimeline"},
    };
    for (const auto& [label, key] : labels) label->SetText(G::Localization().GetValue(key));
}

void UIPanelMainMenu::UpdateContinueChapterPanel() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;
    // Either lock may still stand as the previous chapter's animation left it, so both are reset
    // before ShowPrice picks one.
    iconLock->ResetAnimation();
    iconLockBonus->ResetAnimation();
    auto showLogo = [this](std::shared_ptr<Sprite> logo) {
        // Without a logo the title stays as it was: hidden at first, or with the logo that was set
        // before.
        if (!logo) return;
        imageTitle->sprite = logo;
        imageTitle->object->SetActive(true);
    };
    G::AssetBundle()->FetchSpriteAsync("Logo_Story_Title-" + std::to_string(G::UI()->currentStoryID()),
                                       {this, showLogo});
    ShowPrice(*chapter);
    ShowPicture(*chapter);
}

void UIPanelMainMenu::ShowPrice(const Chapter& chapter) {
    bool isBonus = chapter.Type() == ChapterType::Bonus;
    imageFrame->sprite = SpriteOfStory(isBonus ? "frame_steel_bonus_chapter-" : "frame_steel_chapter-");
    ShowKeyPrice(chapter, imageCurrency, textKeyNeeded);
    // At most one lock shows, chosen by the chapter's type; an unlocked chapter shows neither. The
    // price also needs the chapter to be available, so one that is still to come has a lock but no
    // price.
    iconLock->object->SetActive(!isBonus && !chapter.Unlocked());
    iconLockBonus->object->SetActive(isBonus && !chapter.Unlocked());
    panelPrice->SetActive(chapter.IsAvailable() && !chapter.Unlocked());
}

void UIPanelMainMenu::ShowPicture(const Chapter& chapter) {
    // Makes the previous chapter's picture invisible while the new one loads. A chapter that is
    // not available gets neither a loading icon nor a request for a picture, just the notice.
    Util::SetAlphaZero(imageContinueStory);
    iconLoading->SetActive(chapter.IsAvailable());
    if (!chapter.IsAvailable())
        return textChapterTitle->SetText(G::Localization().GetValue("ButtonStory_ComingSoon"));

    textChapterTitle->SetText(chapter.Name());
    // The ID is copied into the callback to tell late answers apart: if chapter 5's picture
    // arrives when the player is at 6, it is dropped. An empty answer changes nothing either, so
    // the loading icon stays.
    auto show = [this, id = chapter.ID()](std::shared_ptr<Sprite> picture) {
        if (!picture || id != G::UI()->currentChapterID) return;  // the player has gone on meanwhile
        iconLoading->SetActive(false);
        Util::SetAlphaOne(imageContinueStory);
        imageContinueStory->sprite = picture;
    };
    G::AssetBundle()->FetchSpriteAsync(chapter.ImageName(), {this, show});
}

void UIPanelMainMenu::OnNewsDisplayed() {
    newsNotif->SetUnread(G::News().TotalUnread());
}

void UIPanelMainMenu::OnBundleMeetsRequirement(GameItemBundle& bundle) {
    G::UI()->ShowGameItemBundle(&bundle);
}

// ---- Its buttons

void UIPanelMainMenu::BindButtons() {
    // Wraps an action so that a tap counts only when the menus are not blocked and the page is not
    // moving. Both are checked at the tap, not when the button is bound.
    auto on = [this](Button* button, std::function<void()> action) {
        button->OnClick += {this, [this, action] {
                                if (!G::UI()->IsBlocked() && !isAnimating) action();
                            }};
    };
    // The inner lambda holds its own copy of the state, because it is called long after leaveFor
    // has returned.
    auto leaveFor = [](StateMenu state) { return [state] { G::UI()->ChangeState(state); }; };

    // Bound without the wrapper, as the handler makes the same checks itself and is also called by
    // the lock.
    buttonContinueStory->AddListener({this, &UIPanelMainMenu::ButtonPressedContinueStory});
    on(buttonStory, [this] { OpenChapters(true); });
    on(buttonGame, [this] { OpenChapters(false); });
    on(buttonQuiz, [this] { GotoPanel(PanelMenuType::quiz); });
    on(buttonCharacterGallery, leaveFor(StateMenu::characterGallery));
    on(buttonExit, leaveFor(StateMenu::storyMenu));
    on(buttonStoryBackground, [] {
        G::UI()->ChangeState(StateMenu::storyBackground);
        G::Tracking()->DoTrack("UIStoryBackgroundTapped");
    });
    on(buttonNews, OpenNews);
    on(buttonInviteFriends, [] { G::Popup()->ShowInviteAffiliatePopup(); });
    // The one button that a template may leave out, hence the null check.
    if (buttonTechUpgrade) buttonTechUpgrade->OnClick += [] { G::Popup()->ShowTechUpgradePanel(); };
}

void UIPanelMainMenu::OpenChapters(bool isStoryMode) {
    // Set before the panel changes, so the chapter page already finds the right mode when it
    // opens.
    G::UI()->isStoryMode = isStoryMode;
    GotoPanel(PanelMenuType::chapter);
}

void UIPanelMainMenu::ButtonPressedChapters() {
    if (!G::UI()->IsBlocked() && !isAnimating) GotoPanel(PanelMenuType::chapter);
}

void UIPanelMainMenu::ButtonPressedEpisodes() {
    if (!G::UI()->IsBlocked() && !isAnimating) GotoPanel(PanelMenuType::episode);
}

void UIPanelMainMenu::ShowPopupOnDevelopment() {
    G::Popup()->AddPopup({.type = PopupType::Notification,
                          .sDescription = "UIPanelMainMenu_OnDevelopment_Desc",
                          .sOptionYES = "UIPanelMainMenu_OnDevelopment_Yes"});
}

// ---- The story goes on

void UIPanelMainMenu::ButtonPressedContinueStory() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (G::UI()->IsBlocked() || isAnimating || !chapter || !chapter->IsAvailable()) return;
    // The opening lock holds this same method as its callback; a tap during the animation would
    // otherwise take the story on twice.
    if (iconLock->IsOpening() || iconLockBonus->IsOpening()) return;  // it goes on by itself

    // A true result ends the tap here, before anything is loaded or offered for unlocking.
    if (ExplainBonusChapter(*chapter)) return;

    if (chapter->Unlocked()) {
        G::Chapter().ContinueStory();
        return G::UI()->ChangeState(StateMenu::loadDialogue);
    }
    // Nothing is unlocked yet: UnlockChapter runs as the popup's callback and looks up the current
    // chapter anew.
    G::Popup()->ShowConfirmationUnlockChapter({this, &UIPanelMainMenu::UnlockChapter});
}

void UIPanelMainMenu::UnlockChapter() {
    UnlockNextChapter(G::Chapter().CurrentChapter());
}

void UIPanelMainMenu::OnChapterUnlocked(Chapter* chapter) {
    // The event can concern a chapter other than the one on the card, and then no lock here may
    // move.
    if (!chapter || chapter != G::Chapter().CurrentChapter()) return;
    IconLock* lock = chapter->Type() == ChapterType::Bonus ? iconLockBonus : iconLock;
    lock->StartAnimationLockOpen({this, &UIPanelMainMenu::ButtonPressedContinueStory});
}
