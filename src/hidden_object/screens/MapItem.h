#pragma once

#include "economy/rewards/AvailabilityRequirement.h"
#include "economy/rewards/ButtonChestItem.h"
#include "story/model/Chapter.h"

class AbstractCharacter;
class UIPanelMap;

// A chapter on the map: who works there, how far its chests are, the player's rank, and the cash that it
// pays from time to time.
class MapItem : public Component {
public:
    CLASS(MapItem, Component)
    FIELDS(chapterNumberText, chapterTitleText, textComingSoon, chapterBGImage, iconLoading,
           unlockedContainer, lockedContainer, rule, currentMark, PanelCommander, PanelCommanderLocked,
           commanderImage, commanderCircleImage, commanderLevelText, PanelDrone, PanelDroneLocked, droneImage,
           droneLevelText, chestRewardButtons, imageChestBar, scoreText, rankText, badgeImage,
           collectCashText, collectCashButton, timerCollectCashGO, timerCollectCashText, chapterButton,
           ladderButton, replayButton)
    METHODS(OnClickChapterButton)

    void Init(Chapter* chapter, UIPanelMap* map);  // draws all of it anew, as cards are used again

    void OnClickChapterButton();
    void OnClickLadderButton();
    void OnClickPlayButton();
    void OnClickCollectCashButton();

    Ref<Text> chapterNumberText, chapterTitleText, textComingSoon;
    Ref<Image> chapterBGImage;
    Ref<SceneObject> iconLoading, unlockedContainer, lockedContainer;
    Ref<AvailabilityRequirement> rule;  // of closed chapters: whether it is their turn
    Ref<SceneObject> currentMark;       // the chapter that is played
    Ref<SceneObject> PanelCommander, PanelCommanderLocked, PanelDrone, PanelDroneLocked;
    Ref<Image> commanderImage, commanderCircleImage, droneImage;
    Ref<Text> commanderLevelText, droneLevelText;
    std::vector<Ref<ButtonChestItem>> chestRewardButtons;  // bronze, silver, gold
    Ref<Image> imageChestBar;
    Ref<Text> scoreText, rankText;
    Ref<Image> badgeImage;
    Ref<SceneObject> timerCollectCashGO;  // covers the cash until it is ready
    Ref<Text> collectCashText, timerCollectCashText;
    Ref<Button> collectCashButton, chapterButton, ladderButton, replayButton;

protected:
    void OnEnable() override;
    void Start() override;

private:
    void ShowState();
    void UpdateCommander();
    void UpdateDrone();
    void UpdateChestRewards();
    void UpdateHighScore();
    bool ShowWorker(AbstractCharacter* worker, const std::string& picture, SceneObject* panel,
                    SceneObject* locked, Image* image, Text* level);
    DateTime CashReadyAt() const;
    void ShowCashTimer();
    Routine UpdateTimerCo();
    bool GoToChapter();  // false while the map takes no input

    Ref<Chapter> _chapter;
    Ref<UIPanelMap> map;
    RoutineHandle cashTimer;
};
