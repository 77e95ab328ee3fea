/*
 * Draws one chapter card from the chapter and its save, and handles its four buttons. Init sets
 * everything at once; after that the countdown for the cash is the part that changes by itself, in
 * a routine. The chapter, ladder and replay buttons first make this chapter the current one
 * through GoToChapter and stop if that fails. The cash button works on this chapter without
 * switching to it.
 */
#include "hidden_object/screens/MapItem.h"

#include "audio/SoundManager.h"
#include "characters/CharacterManager.h"
#include "hidden_object/meta/ChestGroup.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "hidden_object/result/PanelPlayerScore.h"
#include "hidden_object/screens/UIPanelMap.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "platform/ui/SpriteInto.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(MapItem)

void MapItem::Start() {
    chapterButton->OnClick += {this, &MapItem::OnClickChapterButton};
    ladderButton->OnClick += {this, &MapItem::OnClickLadderButton};
    replayButton->OnClick += {this, &MapItem::OnClickPlayButton};
    collectCashButton->OnClick += {this, &MapItem::OnClickCollectCashButton};
}

void MapItem::OnEnable() {
    // UIPanelMap activates a card before it calls Init, so a new card has no chapter yet.
    if (_chapter) ShowCashTimer();
}

// ---- What it says

void MapItem::Init(Chapter* chapter, UIPanelMap* owner) {
    _chapter = chapter;
    map = owner;
    G::TableLocalization()->SetStringFormat(
        chapterNumberText, {"String-UI-Main", "CHAPTER {0}", {G::UI()->GetChapterNumber(*chapter)}});
    chapterTitleText->SetText(chapter->Name());
    collectCashText->SetText(chapter->ChapterCashReward->RewardValue);
    FetchPicture(chapterBGImage, chapter->ImageName(), iconLoading);
    currentMark->SetActive(chapter == G::Chapter().CurrentChapter());
    ShowState();
    UpdateCommander();
    UpdateDrone();
    UpdateChestRewards();
    UpdateHighScore();
    ShowCashTimer();
}

void MapItem::ShowState() {
    const ChapterSave& save = _chapter->Save();
    // Either flag opens the card, but the ladder button below needs HOUnlocked itself.
    bool isOpen = save.Unlocked || save.HOUnlocked;
    textComingSoon->object->SetActive(!_chapter->IsAvailable() && !_chapter->IsHOAvailable());
    unlockedContainer->SetActive(isOpen);
    lockedContainer->SetActive(!isOpen);
    ladderButton->object->SetActive(save.HOUnlocked);

    // The rule takes the ids of the previous chapter and of this one; 0 stands in when there is no
    // previous chapter.
    const Chapter* previous = G::Chapter().GetPreviousChapter(_chapter->ID());
    rule->SetRequirementExpressionAttributes(
        {ToString(previous ? previous->ID() : 0), ToString(_chapter->ID())}, true);
}

void MapItem::UpdateCommander() {
    CommanderData* commander = G::CommanderManager().GetCommander(_chapter->CurrentCommanderId());
    // ShowWorker returns false for a null commander, so the lines after the return may use the
    // pointer.
    if (!ShowWorker(commander, commander ? commander->GetImageName(_chapter) : "", PanelCommander,
                    PanelCommanderLocked, commanderImage, commanderLevelText))
        return;
    const Character* character = G::Character().GetCharacter(commander->ID());
    if (auto circle = character ? character->GetCharacterHexagon() : nullptr)
        commanderCircleImage->sprite = circle;
}

void MapItem::UpdateDrone() {
    DroneData* drone = G::DroneManager().GetDrone(_chapter->CurrentDroneId());
    ShowWorker(drone, drone ? drone->GetButtonImageName(_chapter) : "", PanelDrone, PanelDroneLocked,
               droneImage, droneLevelText);
}

// `locked` stays until the picture has come.
bool MapItem::ShowWorker(AbstractCharacter* worker, const std::string& picture, SceneObject* panel,
                         SceneObject* locked, Image* image, Text* level) {
    // A worker is hidden as well while HOUnlocked is not set, even if the chapter already has one.
    bool isKnown = worker && _chapter->Save().HOUnlocked;
    panel->SetActive(isKnown);
    FetchPicture(image, isKnown ? picture : "", locked);
    if (isKnown)
        G::TableLocalization()->SetStringFormat(level,
                                                {"String-Map", "Lv.{0}", {worker->GetLevel(_chapter)}});
    else
        locked->SetActive(true);
    return isKnown;
}

void MapItem::UpdateChestRewards() {
    auto group = ChestGroup::Find(_chapter->ID(), ChestGroup::AtGold::Stay);
    if (group) group->Show(*imageChestBar, chestRewardButtons, int(imageChestBar->object->Size().x));
}

void MapItem::UpdateHighScore() {
    scoreText->SetText(FormatNumber(_chapter->Score(), "f0"));
    int rank = _chapter->Rank();
    // Ranks count from 0, so 0 is shown and a negative rank is not. Without a score there is no
    // badge either.
    bool isRanked = _chapter->Score() > 0 && rank >= 0;
    badgeImage->object->SetActive(isRanked);
    if (isRanked) PanelPlayerScore::ShowRank(rank, rankText, badgeImage);
}

// ---- The cash reward

DateTime MapItem::CashReadyAt() const {
    return DateTime(_chapter->Save().ChapterCashRewardReadyAt);
}

void MapItem::ShowCashTimer() {
    bool mustWait = ODateTime::Now() < CashReadyAt();
    timerCollectCashGO->SetActive(mustWait);
    // The old routine has to end first, or two would write to the same text. It may also date from
    // another chapter, as cards are used again.
    cashTimer.Stop();
    if (mustWait) cashTimer = StartRoutine(UpdateTimerCo());
}

Routine MapItem::UpdateTimerCo() {
    // The rest is worked out from the clock on each pass, so the waits add up to no error. With 1
    // hour, 5 minutes and 30 seconds left the text is "01h 05m". Once the rest is negative the
    // loop ends and the cover goes.
    for (TimeSpan left; (left = CashReadyAt() - ODateTime::Now()).ticks >= 0; co_await WaitReal(0.5_s))
        timerCollectCashText->SetText(Format("{0:00}h {1:00}m", left.Hours(), left.Minutes()));
    timerCollectCashGO->SetActive(false);
}

void MapItem::OnClickCollectCashButton() {
    if (!map->AcceptsInput()) return;
    // Counts from now and not from when the cash became ready, so a late visit earns nothing
    // extra: with an interval of 3600 seconds, collecting at 12:40 makes it ready at 13:40. The
    // new time is stored and the cover shown before the reward is paid.
    _chapter->Save().ChapterCashRewardReadyAt =
        ODateTime::Now().AddSeconds(double(_chapter->ChapterCashRewardInterval())).ticks;
    ShowCashTimer();
    _chapter->ChapterCashReward->FetchReward();
    G::Sound()->PlaySFX("SFX/coins");
}

// ---- Navigation

bool MapItem::GoToChapter() {
    // The map is asked first, so the current chapter stays as it is while input is refused. The
    // result is also false when the chapter manager does not go there.
    return map->AcceptsInput() && G::Chapter().GoToChapter(_chapter->ID());
}

void MapItem::OnClickChapterButton() {
    if (GoToChapter()) map->OnClickClose();
}

void MapItem::OnClickLadderButton() {
    if (!GoToChapter()) return;
    // The chapter and the mark that the player comes from the map are set before the map closes
    // and the ladder opens.
    G::UI()->currentChapterID = _chapter->ID();
    if (UIMenu* menu = G::UI()->menu) menu->isFromMap = true;
    map->GoToMiniGame();
}

void MapItem::OnClickPlayButton() {
    if (!GoToChapter()) return;
    map->OnClickClose();  // first, as a tutorial may begin
    OpenCurrentChapter();
}
