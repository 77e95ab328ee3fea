#pragma once

#include "hidden_object/level/objectives/LevelOutcome.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionCollection.h"
#include "hidden_object/result/HighscoreTable.h"
#include "menus/popups/UIPopup.h"
#include "platform/tween/Animator.h"

enum class AdsStatus;
class CoreEngineLoader;
enum class TutorialType;
class UnreadBadge;

// The result of a won level of the ladder: score, stars and rewards come one after the other, then the ways
// on. It lies in the floating menu; the level sleeps behind it until the player leaves.
//
// Its files: UIPanelHOResult.cpp shows the level and answers the buttons, ResultSequence.cpp plays what comes
// one after the other, ResultTutorials.cpp shows new players the ways on.
class UIPanelHOResult : public UIPopup {
public:
    CLASS(UIPanelHOResult, UIPopup)
    FIELDS(homeButton, closeButton, ladderButton, techUpgradeButton, replayButton, playButton, previousButton,
           continueButton, doubleCashReward, skipButton, ChallengeConditionCollection, objectivePanelImage,
           challengeLevelText, challengeCompletedFailedText, objectiveDescriptionText, previousLevelText,
           nextLevelText, scoreText, HighscoreText, newHighScoreText, textEndColor, newStarVFX, starIcons,
           starTexts, ratingText, circleStarBar, circleRotateBar, starObject, RewardsContainer,
           cashRewardText, rewardItems, highscoreTable, parentButton, upgradesNotif)

    void ShowPopup(LevelOutcome won);  // of the level that the loader has
    void Hide() override;
    void OnBackKey() override { OnClickHome(); }

    // ---- The player presses. Nothing happens before all was shown.
    void OnClickHome();
    void OnClickTechUpgradeMenu();
    void OnClickLadder();
    void OnClickReplay();
    void OnClickPlay();
    void OnClickContinue();  // to the next level
    void OnClickPrevious();
    void OnClickDoubleCash();
    void Skip();  // a tap while the result is being shown: at once to its end

    Ref<Button> homeButton, closeButton, ladderButton, techUpgradeButton, replayButton, playButton,
        previousButton, continueButton, doubleCashReward;
    Ref<Button> skipButton;  // over everything while the result is being shown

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

    Ref<SceneObject> RewardsContainer;
    Ref<Text> cashRewardText;
    std::vector<Ref<SceneObject>> rewardItems;  // RewardItem: what was given besides cash
    Ref<HighscoreTable> highscoreTable;
    Ref<CanvasGroup> parentButton;   // the row of buttons
    Ref<UnreadBadge> upgradesNotif;  // how many wait in the workshop

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    // The level that is shown
    void ShowLevel();
    void SetChallenge();
    void ShowObjective();
    void ShowLevelBeside(void (CoreEngineLoader::*step)());
    bool IsWonLevel() const;  // the one that is shown
    bool HasNext() const;
    void OpenLevel();  // in the chapter's popup
    void OnShown();
    void SaveHighscore();

    bool MayDoubleCash() const;
    void OnAdsGetDoubleCash(AdsStatus status, double cash);
    void ShowFinishedUpgrades();

    // One after the other (ResultSequence.cpp)
    Routine DisplayAnimations();
    void ClearResult();  // as it is before anything was told
    void ReadResult();
    double CashShare() const;
    Tween CountUp(double from, double to, Seconds duration, void (UIPanelHOResult::*show)(double));
    Routine ShowScoreAndStars();
    void ShowScore(double score);
    void JumpStars(double landed);
    int CountStars(size_t color, size_t among);
    void ReachStar(int star);
    void ShowRating(float rating);
    Routine ShowRewards();
    void ShowCash(double cash);
    void ShowReward(size_t index);
    void StopMotion();
    void ShowAllAtOnce();  // what is left of it
    void ShowWaysOn();
    void ShowBest(int score);
    void ShowNewBest();
    void ShowDoubleCash();

    // For a new player (ResultTutorials.cpp)
    void PressAfterLesson(TutorialType type, Button& button, Action action);
    void CheckTutorial();
    void ShowTutorialNextLevel();
    bool IsUpgradeNew(TutorialType type) const;
    void ShowTutorialUpgrade(TutorialType type);

    LevelOutcome outcome;
    std::shared_ptr<LevelMenuChallengeDB> _dbLevelMenuChallenge;
    std::shared_ptr<LevelMenuChallengeSave> _saveData;
    double shownCash = 0;            // what cashRewardText says, and doubling pays
    bool blockInteractions = false;  // the result is still being shown
    RoutineHandle sequence;
    struct {
        int score = 0;
        std::vector<StarRatings> stars;  // as they were collected
        size_t starsShown = 0;
        std::vector<double> cash;  // that is counted up, step by step
        RewardList rewards;        // that are shown as things
        bool isDoubled = false;    // the cash
    } told;
};
