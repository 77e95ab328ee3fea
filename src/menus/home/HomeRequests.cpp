// What the home page asks for by itself. The queue decides when each popup has its turn.

#include <algorithm>

#include "accounts/UserManager.h"
#include "economy/missions/PlayerMissionManager.h"
#include "economy/player/LevelRewards.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "economy/shop/OfferOfTheDay.h"
#include "economy/shop/UIPopupDailyOffer.h"
#include "menus/UIManager.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/ui/Input.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/WayOn.h"
#include "ui/framework/UIAnimation.h"

static int FirstChapterID() {
    for (const auto& chapter : G::Chapter().Chapters)
        if (chapter->ID() % 100 == 1) return chapter->ID();
    return 0;
}

// Since home was shown the last time, but not twice in a row: who only ever reads would miss the gifts.
static bool HasReadChapter() {
    static PerGame<std::optional<double>> before;
    double read = G::Statistic().GetStatisticValue("NumOfChapterCompleted");
    bool hasRead = before->value_or(read) != read;
    *before = hasRead ? std::nullopt : std::optional(read);
    return hasRead;
}

void UIPanelMainMenuNew::AskForWhatWaits() {
    hasJustRead = HasReadChapter();
    if (hasJustRead) G::Popup()->Queue().Withdraw("UIPopupDailyLogin");
    ShowChapterRewards();
    if (LevelRewards::AreWaiting() && !G::Popup()->Queue().IsAskedFor("UIPopupLevelUp"))
        G::Popup()->ShowLevelUp(G::Player().Level(), {});
    ShowDailyLogin();
}

// Of chapters whose end was seen, but not answered: the game has ended there, or the back key was pressed.
void UIPanelMainMenuNew::ShowChapterRewards() {
    constexpr const char* popup = "UIPopupChapterComplete";
    if (G::Popup()->Queue().IsAskedFor(popup)) return;
    for (const auto& chapter : G::Chapter().Chapters)
        if (chapter->Completed() && !chapter->ChapterRewardGiven() &&
            !chapter->ChapterCompleteRewardTemplateId().empty())
            G::Popup()->AddToPriorityPopup(popup, {this, &UIPanelMainMenuNew::UpdatingUI}, {chapter.get()});
}

void UIPanelMainMenuNew::ShowDailyLogin() {
    // The page may show again meanwhile.
    if (!G::Popup()->Queue().IsAskedFor("UIPopupDailyLogin"))
        ShowDailyLogin({this, &UIPanelMainMenuNew::OnDailyLoginEnded});
}

// Who leaves the game open finds the gift of the next day, too.
void UIPanelMainMenuNew::OnApplicationPause(bool paused) {
    hasJustRead = false;
    if (!paused && !G::Popup()->Queue().IsAskedFor("UIPopupDailyLogin")) ShowDailyLogin(Action());
}

double UIPanelMainMenuNew::DaysPlayed() {
    PlayerSave& player = G::Player().Save();
    DateTime now = ODateTime::Now();
    player.StartedPlayingSince = std::min(player.StartedPlayingSince, now.ticks);  // the clock was ahead
    return (now - DateTime(player.StartedPlayingSince)).TotalDays();
}

// New players are left to play first: for a day, or until they have finished a level or three.
bool UIPanelMainMenuNew::IsTimeForDailyLogin() {
    if (!G::Player().Save().IsFirstDailyLogin || DaysPlayed() > 1) return true;

    int chapter = FirstChapterID();
    for (const auto& level : G::Data().UserData->LevelMenuChallengeSaves)
        if (level->ChapterId == chapter && level->Level >= 3) return level->ChallengeCompleted;
    return false;
}

void UIPanelMainMenuNew::ShowDailyLogin(Action callback) {
    auto missions = G::PlayerMission().GetDailyLoginMission();
    bool waits = std::any_of(missions.begin(), missions.end(),
                             [](const PlayerMission* mission) { return mission->Started(); });
    // One gift a visit, and none beside the end of a chapter.
    bool isEnough = hasJustRead || G::Popup()->Queue().IsAskedFor("UIPopupReturnReward");
    if (waits && !isEnough && IsTimeForDailyLogin())
        G::Popup()->ShowDailyLoginPopup(callback);
    else
        callback();
}

static bool IsPlayerBusy() {
    UIPopupManager& popups = *G::Popup();
    const UIStatus* status = G::StatusBar();
    return popups.Cover().IsShown() || popups.IsPopupActive() || popups.IsOfferOpen() ||
           !Input::Touches().empty() || (status && status->textNameInput->IsActive());
}

static Routine WhenQuiet(Action action) {
    for (double since = Time::Now(); Time::Now() < since + 1; co_await NextFrame())
        if (IsPlayerBusy()) since = Time::Now();
    action();
}

// The page may be hidden by then, and has nothing to run it on.
void UIPanelMainMenuNew::OnDailyLoginEnded() {
    quiet.Stop();
    quiet = G::UI()->StartRoutine(WhenQuiet({this, &UIPanelMainMenuNew::TeachOrAsk}));
}

void UIPanelMainMenuNew::TeachOrAsk() {
    CheckTutorial();
    Action ask(this, &UIPanelMainMenuNew::AskForAnAnswer);  // unless there is a lesson
    G::UI()->StartRoutine(UIAnimation::DelayCallbackCoroutine(1_s, ask));
}

// The day on which the player was asked for something: once is enough for one sitting.
static PerGame<DateTime> askedOn;

static void NoteRequest() {
    *askedOn = ODateTime::Now().Date();
}

// One thing at a time: an account can wait until there is no offer, and nothing is left to read.
void UIPanelMainMenuNew::AskForAnAnswer() {
    if (!object->IsActive() || hasJustRead || *askedOn == ODateTime::Now().Date()) return;
    if (!IsPlayerBusy()) ShowFacebookLikePopup();
    if (!IsPlayerBusy()) ShowDailyOffer();
    bool isReading = WayOn::Find().isStory && !WayOn::IsAllRead();
    if (!IsPlayerBusy() && !isReading) ShowLoginPopup();
}

void UIPanelMainMenuNew::ShowDailyOffer() {
    if (G::Popup()->Queue().IsAskedFor("UIPopupDailyOffer") || !IsOfferDue()) return;
    G::Popup()->ShowDailyOfferPopup([] {
        const auto* popup = G::Popup()->Popup<UIPopupDailyOffer>();
        if (!popup || !popup->foundItem) return;  // there was nothing to see
        NoteOffer();
        NoteRequest();
    });
}

void UIPanelMainMenuNew::ShowFacebookLikePopup() {
    PlayerSave& player = G::Player().Save();
    if (player.NumGamePlayed < 5 || player.isFBShown || player.HasLikedFacebook) return;
    player.isFBShown = true;
    G::Popup()->ShowFacebookLikePopup(NoteRequest);
}

void UIPanelMainMenuNew::ShowLoginPopup() {
    if (G::Player().Save().isLoginShown || !G::User().IsGuestUser()) return;
    if (G::Popup()->Queue().IsAskedFor("UIPopupLogin")) return;
    // Without making a save for the level: it would count as the latest one.
    UserData& user = *G::Data().UserData;
    auto level = FindRow(user.LevelMenuChallengeSaves, &LevelMenuChallengeSave::ChapterId,
                         int(ChapterManager::ChapterOneID), &LevelMenuChallengeSave::Level, 3);
    const Chapter* first = G::Chapter().GetChapter(FirstChapterID());
    bool hasPlayed = (first && first->Completed()) || (level && level->ChallengeCompleted);
    if (hasPlayed) G::Popup()->ShowLoginPopup(NoteRequest);
}
