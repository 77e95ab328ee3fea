// Popups that the home page requests by itself. The queue decides when each has its turn.

#include <algorithm>

#include "accounts/UserManager.h"
#include "economy/missions/PlayerMissionManager.h"
#include "economy/player/LevelRewards.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/UIPopupDailyOffer.h"
#include "menus/UIManager.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/ChapterManager.h"
#include "ui/framework/UIAnimation.h"

// The page may show again before the player has answered: nothing is requested twice.
static bool IsRequested(const char* popup) {
    return G::Popup()->Queue().IsRequested(popup);
}

static int FirstChapterID() {
    for (const auto& chapter : G::Chapter().Chapters)
        if (chapter->ID() % 100 == 1) return chapter->ID();
    return 0;
}

void UIPanelMainMenuNew::RequestPopups() {
    ShowChapterRewards();
    if (LevelRewards::AreWaiting() && !IsRequested("UIPopupLevelUp"))
        G::Popup()->ShowLevelUp(G::Player().Level(), {});
    ShowDailyLogin();
    ShowDailyOffer();
    ShowFacebookLikePopup();
    ShowLoginPopup();
}

// Of chapters whose end was seen, but not answered: the game has ended there, or the back key was pressed.
void UIPanelMainMenuNew::ShowChapterRewards() {
    constexpr const char* popup = "UIPopupChapterComplete";
    if (IsRequested(popup)) return;
    for (const auto& chapter : G::Chapter().Chapters)
        if (chapter->Completed() && !chapter->ChapterRewardGiven() &&
            !chapter->ChapterCompleteRewardTemplateId().empty())
            G::Popup()->AddToPriorityPopup(popup, {this, &UIPanelMainMenuNew::UpdatingUI}, {chapter.get()});
}

void UIPanelMainMenuNew::ShowDailyLogin() {
    if (!IsRequested("UIPopupDailyLogin")) ShowDailyLogin({this, &UIPanelMainMenuNew::OnDailyLoginEnded});
}

// New players are left to play first: for a day, or until they have finished a level or three.
static bool IsTimeForDailyLogin() {
    const PlayerSave& player = G::Player().Save();
    if (!player.IsFirstDailyLogin) return true;
    if (ODateTime::Now() > DateTime(player.StartedPlayingSince).AddDays(1)) return true;

    int chapter = FirstChapterID();
    for (const auto& level : G::Data().UserData->LevelMenuChallengeSaves)
        if (level->ChapterId == chapter && level->Level >= 3) return level->ChallengeCompleted;
    return false;
}

void UIPanelMainMenuNew::ShowDailyLogin(Action callback) {
    auto missions = G::PlayerMission().GetDailyLoginMission();
    bool waits = std::any_of(missions.begin(), missions.end(),
                             [](const PlayerMission* mission) { return mission->Started(); });
    if (waits && IsTimeForDailyLogin())
        G::Popup()->ShowDailyLoginPopup(callback);
    else
        callback();
}

void UIPanelMainMenuNew::OnDailyLoginEnded() {
    G::UI()->ShowGameItemBundle(G::GameItemBundle().currentGameItemBundle);
    // The page may be hidden by then, and has nothing to run it on.
    Action check(this, &UIPanelMainMenuNew::CheckTutorial);
    G::UI()->StartRoutine(UIAnimation::DelayCallbackCoroutine(1_s, check));
}

void UIPanelMainMenuNew::ShowDailyOffer() {
    if (IsRequested("UIPopupDailyOffer")) return;
    if (ODateTime::Now().ticks <= G::Player().Save().NextDailyOfferAvailableAt) return;
    G::Popup()->ShowDailyOfferPopup([] {
        const auto* popup = G::Popup()->Popup<UIPopupDailyOffer>();
        if (popup && popup->foundItem)  // else there was nothing to see
            G::Player().Save().NextDailyOfferAvailableAt = ODateTime::Now().AddDays(1).ticks;
    });
}

void UIPanelMainMenuNew::ShowFacebookLikePopup() {
    PlayerSave& player = G::Player().Save();
    if (player.NumGamePlayed < 5 || player.isFBShown || player.HasLikedFacebook) return;
    player.isFBShown = true;
    G::Popup()->ShowFacebookLikePopup({});
}

void UIPanelMainMenuNew::ShowLoginPopup() {
    if (G::Player().Save().isLoginShown || !G::User().IsGuestUser() || IsRequested("UIPopupLogin")) return;
    // Without making a save for the level: it would count as the latest one.
    UserData& user = *G::Data().UserData;
    auto level = FindRow(user.LevelMenuChallengeSaves, &LevelMenuChallengeSave::ChapterId,
                         int(ChapterManager::ChapterOneID), &LevelMenuChallengeSave::Level, 3);
    const Chapter* first = G::Chapter().GetChapter(FirstChapterID());
    bool hasPlayed = (first && first->Completed()) || (level && level->ChallengeCompleted);
    if (hasPlayed) G::Popup()->ShowLoginPopup({});
}
