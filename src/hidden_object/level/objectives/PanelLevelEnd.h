#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"
#include "saves/SaveRow.h"

class GameHiddenObject;
class UIPanelChallengeConditionChecker;
struct LevelMenuChallengeDB;

// A level of the ladder is won: writes down what was reached, gives what it brings, and leads on.
class PanelLevelEnd : public Component {
public:
    CLASS(PanelLevelEnd, Component)
    FIELDS(levelText, scoreText, cashText, stars, nextButton, backButton)

    // Each at once when it is reached, so that nothing is lost whatever happens next.
    void Pass(const LevelMenuChallengeDB& row, SaveRow<LevelMenuChallengeSave> levelSave);
    void Keep(GameHiddenObject& level, const UIPanelChallengeConditionChecker& checker);
    void KeepScore(const GameHiddenObject& level);
    void Show(GameHiddenObject& level);

    Ref<Text> levelText, scoreText, cashText;
    std::vector<Ref<SceneObject>> stars;  // as many show as the rating is high
    Ref<Button> nextButton, backButton;

protected:
    void Awake() override;

private:
    std::shared_ptr<LevelMenuChallengeSave> NextSave() const;
    void SaveWay();
    void SaveRating();
    void GiveRewards(const LevelMenuChallengeDB& row, bool isPerfect,
                     const UIPanelChallengeConditionChecker& checker);
    void GoOn();
    void GoBack();

    std::optional<SaveRow<LevelMenuChallengeSave>> save;
    bool hasNext = false;
    float rating = 0;  // 0 to 1
};
