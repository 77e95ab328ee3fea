#pragma once

#include "hidden_object/level/objectives/LevelOutcome.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionCollection.h"
#include "hidden_object/result/HighscoreTable.h"
#include "menus/popups/UIPopup.h"
#include "platform/audio/AudioSource.h"
#include "platform/tween/Animator.h"

enum class AdsStatus;
enum class TutorialType;
class Ability;
class CoreEngineLoader;
class UIPanelChallengeConditionChecker;

// The result of a won level of the ladder: score, stars and rewards come one after the other, then the
// navigation. It lies in the floating menu; the level is inactive behind it until the player leaves.
//
// Its files: UIPanelHOResult.cpp shows the level and answers the buttons, ResultSequence.cpp plays what comes
// one after the other, ResultTutorials.cpp has the tutorials.
class UIPanelHOResult : public UIPopup {
public:
    CLASS(UIPanelHOResult, UIPopup)
    FIELDS(homeButton, closeButton, ladderButton, techUpgradeButton, replayButton, playButton, previousButton,
           continueButton, doubleCashReward, ChallengeConditionCollection, objectivePanelImage,
           challengeLevelText, challengeCompletedFailedText, objectiveDescriptionText, previousLevelText,
           nextLevelText, scoreText, HighscoreText, newHighScoreText, textEndColor, newStarVFX, starIcons,
           starTexts, ratingText, circleStarBar, circleRotateBar, starObject, cashRewardText, coinSound,
           rewardItems, highscoreTable, parentButton)

    Ref<UIPanelChallengeConditionChecker> checker;  // of the won level; null when another one is shown
    void ShowPopup();
    void Hide() override;
    void OnBackKey() override { OnClickHome(); }
    bool IsTelling() const { return object->IsActive() && isTelling; }  // chests wait until it is over

    // ---- The player presses. Nothing happens before all was shown.
    void OnClickHome();
    void OnClickTechUpgradeMenu();
    void OnClickLadder();
    void OnClickReplay();
    void OnClickPlay();      // opens the chapter's popup
    void OnClickContinue();  // to the next level
    void OnClickPrevious();
    void OnClickDoubleCash();

    Ref<Button> homeButton, closeButton, ladderButton, techUpgradeButton, replayButton, playButton,
        previousButton, continueButton, doubleCashReward;

    Ref<UIPanelChallengeConditionCollection> ChallengeConditionCollection;
    Ref<Image> objectivePanelImage;
    Ref<Text> challengeLevelText, challengeCompletedFailedText, objectiveDescriptionText, previousLevelText,
        nextLevelText;

    Ref<Text> scoreText, HighscoreText, newHighScoreText;
    Color textEndColor = Color::White;  // to which the text of a new best score pulses
    Ref<SceneObject> newStarVFX;
    std::vector<Ref<Animator>> starIcons;  // by StarRatings from Grey to Fire: how many were collected
    std::vector<Ref<Text>> starTexts;
    Ref<Text> ratingText;                      // 0 to 6
    Ref<Image> circleStarBar;                  // the ring, which fills once for each step of the rating
    Ref<SceneObject> circleRotateBar;          // spins while a step completes
    std::vector<Ref<SceneObject>> starObject;  // in its middle: none, Grey ... Fire

    Ref<Text> cashRewardText;
    Ref<AudioSource> coinSound;                 // of its own: it would cut off what tells of a reward
    std::vector<Ref<SceneObject>> rewardItems;  // RewardItem: what was given besides cash
    Ref<HighscoreTable> highscoreTable;
    Ref<CanvasGroup> parentButton;  // the row of buttons

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    // The level that is shown: that of the loader
    void InitDefaultValues();          // nothing of it was told yet
    void InitDefaultValuesNoMiddle();  // score, stars and cash stay
    void LoadSaveDataNonAnim(bool loadHighscore);
    void SetChallenge();
    void GoToNeighbourLevel(void (CoreEngineLoader::*step)());
    void OnShowFinish();

    bool MayDoubleCash() const;
    void OnAdsGetDoubleCash(AdsStatus status, double cash);
    void AbilityUpgradeFinished(Ability& ability);
    Routine AbilityUpgradeFinishedCo();

    // One after the other (ResultSequence.cpp)
    Routine DisplayAnimations();
    void SaveHighscore(int score);
    Routine ShowScoreAndStars();
    Routine AnimateStars(std::vector<StarRatings> stars, Seconds duration);
    void ReachStar(int star);
    double CashShare() const;
    Routine CountMoney(RewardList rewards);
    Routine CountCash(double amount);
    void ShowCash(double cash);
    void ShowThings(const RewardList& rewards, const char* why);
    void ShowNewBest();

    // For a new player (ResultTutorials.cpp)
    void PressAfterTutorial(TutorialType type, Button& button, Action action);
    Routine BeginTutorials();
    void CheckTutorial();
    void ShowTutorialNextLevel();
    bool IsUpgradeNew(TutorialType type) const;
    void ShowTutorialUpgrade(TutorialType type);

    LevelOutcome outcome;
    std::shared_ptr<LevelMenuChallengeDB> _dbLevelMenuChallenge;
    std::shared_ptr<LevelMenuChallengeSave> _saveData;
    double shownCash = 0;            // what cashRewardText says, and doubling pays
    bool blockInteractions = false;  // the result is still being shown
    bool isTelling = false;          // score, stars and rewards are still being counted
    RoutineHandle handOff;           // to the workshop, where an upgrade has finished
};
