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
    void Keep(GameHiddenObject& level, UIPanelChallengeConditionChecker& checker,
              std::shared_ptr<LevelMenuChallengeSave> levelSave);
    void Show(GameHiddenObject& level);

    Ref<Text> levelText, scoreText, cashText;
    std::vector<Ref<SceneObject>> stars;  // as many show as the rating is high
    Ref<Button> nextButton, backButton;

protected:
    void Awake() override;

private:
    void SaveRating();
    void GiveRewards(const LevelMenuChallengeDB& row, bool isPerfect,
                     UIPanelChallengeConditionChecker& checker);
    void GoOn();
    void GoBack();

    std::shared_ptr<LevelMenuChallengeSave> save, nextSave;
    float rating = 0;  // 0 to 1
};
