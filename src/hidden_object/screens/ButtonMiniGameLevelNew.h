#pragma once

#include "core/records/save/LevelMenuChallengeSave.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionCollection.h"

// A level of the ladder: its number and objectives, and how well the player has done. It opens the chapter's
// popup on that level. The ladder takes it from a pool, so Init draws all of it anew.
class ButtonMiniGameLevelNew : public Component {
public:
    CLASS(ButtonMiniGameLevelNew, Component)
    FIELDS(ChallengeConditionCollection, levelText, scoreDescText, scorePlayerText, panelButtonMiniGameImage,
           objectivePanelImage, panelLevelImage, starIcon, starIconBG, starSprites, debugStartButton,
           nextSign, lockSign, chestImage, chestSprites)

    void Init(std::shared_ptr<LevelMenuChallengeSave> save, std::shared_ptr<LevelMenuChallengeDB> row);

    // Whether it is the one to play next, and the chest that it brings: bronze, silver, gold; -1: none.
    void ShowPlace(bool isNext, int chest);

    const LevelMenuChallengeSave& Save() const { return *save; }
    ConditionType conditionType() const { return ParseEnum<ConditionType>(row->MainConditionType); }
    StarRatings starRating() const { return ParseEnum<StarRatings>(save->Star); }

    Ref<UIPanelChallengeConditionCollection> ChallengeConditionCollection;
    Ref<Text> levelText, scoreDescText, scorePlayerText;
    Ref<Image> panelButtonMiniGameImage, objectivePanelImage, panelLevelImage;
    Ref<Image> starIcon, starIconBG;
    std::vector<std::shared_ptr<Sprite>> starSprites;  // by StarRatings, and at the end the one for none
    Ref<Button> debugStartButton;                      // for developers: opens locked levels as well
    Ref<SceneObject> nextSign, lockSign;
    Ref<Image> chestImage;
    std::vector<std::shared_ptr<Sprite>> chestSprites;

protected:
    void Awake() override;
    void OnEnable() override;

private:
    void ShowState(bool isUnlocked);
    void ShowStar();
    void OnClick();
    void OpenLevel();

    std::shared_ptr<LevelMenuChallengeSave> save;
    std::shared_ptr<LevelMenuChallengeDB> row;
};
