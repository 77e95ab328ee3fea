#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class GameHiddenObject;
class UIPanelChallengeConditionChecker;
struct LevelMenuChallengeDB;
struct LevelMenuChallengeSave;

// A level of the ladder is won: writes down what was reached, gives what it brings, and leads on.
class PanelLevelEnd : public Component {
public:
    CLASS(PanelLevelEnd, Component)
    FIELDS(levelText, scoreText, cashText, stars, nextButton, backButton)

    // At once when the level is over, so that nothing is lost whatever happens next. Points still come.
    void Keep(GameHiddenObject& level, UIPanelChallengeConditionChecker& checker);
    void Show(GameHiddenObject& level);

    Ref<Text> levelText, scoreText, cashText;
    std::vector<Ref<SceneObject>> stars;  // as many show as the rating is high
    Ref<Button> nextButton, backButton;

protected:
    void Awake() override;

private:
    void SaveRating(LevelMenuChallengeSave& save) const;
    void GiveRewards(const LevelMenuChallengeDB& row, LevelMenuChallengeSave& save, bool isPerfect,
                     UIPanelChallengeConditionChecker& checker);
    void GoOn();
    void GoBack();

    float rating = 0;  // 0 to 1
};
