#pragma once

#include "hidden_object/level/objectives/UIPanelChallengeConditionCollection.h"
#include "hidden_object/screens/BoosterSlot.h"
#include "menus/UnlimitedRewardTimer.h"
#include "story/screens/ChapterPage.h"

enum class TutorialType;
class Chapter;
struct LevelMenuChallengeSave;

// From here a level is played: what it asks for, and which boosters to take along. Mostly
// UIPopupChapterMenuSwitch has chosen the level.
class UIPopupMiniGame : public ChapterPage {
public:
    CLASS(UIPopupMiniGame, ChapterPage)
    FIELDS(aboutLevel, rewardPanel, giftText, bonusChallengesText, platinumKeyAmountText, ladderButton,
           showDetailsButton, playBlockedButton, ChallengeConditionCollection,
           ChallengeConditionCollectionDetails, slots, droneChallengePanel, droneBGUnlocked, droneImage,
           chapterText, difficultyGO, difficultyNaming, room, roomLoading, unlimitedRewardTimer)

    void Show() override;
    void InitPopupContent();   // anew: no booster is chosen
    void UpdateUI() override;  // after a change of what the player owns
    void CheckTutorial();

    void OnClickUnlockButton();  // the levels, or their loop, for one platinum key
    void OnClickPlayButton();
    void OnClickPlayBlockedButton();
    void OnClickLadderButton();
    void OnClickVivuzivShopButton();
    void OnClickShowDetails();

    Ref<SceneObject> aboutLevel;           // hidden while the levels are still to come
    Ref<SceneObject> rewardPanel;          // a gift waits
    Ref<Text> giftText;                    // what it asks for
    Ref<SceneObject> bonusChallengesText;  // marks levels of the loop
    Ref<Text> platinumKeyAmountText;
    Ref<Button> ladderButton, showDetailsButton;
    Ref<Button> playBlockedButton;  // lies over `playButton` while there is no life
    Ref<UIPanelChallengeConditionCollection> ChallengeConditionCollection,
        ChallengeConditionCollectionDetails;
    std::vector<Ref<BoosterSlot>> slots;
    Ref<SceneObject> droneChallengePanel;
    std::vector<Ref<SceneObject>> droneBGUnlocked;
    std::vector<Ref<Image>> droneImage;
    Ref<SceneObject> difficultyGO;
    Ref<Text> chapterText, difficultyNaming;
    Ref<Image> room;  // where the level is played
    Ref<SceneObject> roomLoading;
    Ref<UnlimitedRewardTimer> unlimitedRewardTimer;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void ChooseLevel();
    bool IsOfUse(BoosterType type) const;  // in this level
    void ShowLevel();
    void ShowDrones();
    void ShowWay(const Chapter& chapter);

    // For a new player (MiniGameTutorials.cpp)
    void CheckTutorialBooster();
    void CheckTutorialBooster(BoosterSlot& slot, bool onlyUnseen);
    void ExplainBooster(Ref<BoosterSlot> slot, TutorialType type, TutorialType next);
    void ExplainPlaying(Ref<BoosterSlot> slot, TutorialType type);
    void ExplainObjectives();
    void ExplainDetails();
    void ExplainMeetingAll();

    std::shared_ptr<LevelMenuChallengeSave> save;
    std::shared_ptr<LevelMenuChallengeDB> row;  // null when the database has none
    bool isDroneChallengeMode = false;          // it leaves them work
};
