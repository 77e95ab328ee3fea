/*
 * Draws one button of the ladder from a save and a row, and opens the chapter popup when it is
 * pressed. Init has to run first, because ShowPlace and a press both read the save it stores. The
 * look is then split in two: ShowState follows whether the level is unlocked, ShowStar follows the
 * rating.
 */
#include "hidden_object/screens/ButtonMiniGameLevelNew.h"

#include <cmath>

#include "core/config/IGameConfig.h"
#include "core/records/save/UserData.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"

REGISTER_CLASS(ButtonMiniGameLevelNew)

void ButtonMiniGameLevelNew::Awake() {
    GetComponent<Button>()->OnClick += {this, &ButtonMiniGameLevelNew::OnClick};
    debugStartButton->OnClick += {this, &ButtonMiniGameLevelNew::OpenLevel};
}

void ButtonMiniGameLevelNew::OnEnable() {
    debugStartButton->object->SetActive(G::GameConfig().IsUsingDebugConsole());
}

void ButtonMiniGameLevelNew::Init(std::shared_ptr<LevelMenuChallengeSave> newSave,
                                  std::shared_ptr<LevelMenuChallengeDB> newRow) {
    save = std::move(newSave);
    row = std::move(newRow);
    ChallengeConditionCollection->SetConditions(*row, false);
    levelText->SetText(ToString(save->Level));
    ShowState(save->Unlocked(*G::Data().UserData));
    ShowStar();
}

void ButtonMiniGameLevelNew::ShowState(bool isUnlocked) {
    Color color = isUnlocked ? PanelAbstractObjective::ColorOf(conditionType()) : Color::White;
    objectivePanelImage->color = panelButtonMiniGameImage->color = color;
    // Set in both cases, so a button that was grey for a locked level loses the grey when it is
    // used again for an open one.
    auto material = isUnlocked ? nullptr : G::UI()->materialGrayScale;
    for (Image* image : {objectivePanelImage, panelButtonMiniGameImage, panelLevelImage, starIcon})
        image->material = material;
    scoreDescText->color = isUnlocked ? Color::White : Color{0.5f, 0.5f, 0.5f, 1};
    scorePlayerText->SetText(isUnlocked ? ToString(save->OldHighScore) : "");
    lockSign->SetActive(!isUnlocked);  // in its place
    GetComponent<Button>()->interactable = isUnlocked;
}

// Its filled part tells how near the next star was.
void ButtonMiniGameLevelNew::ShowStar() {
    // A rating of Null has no index to use, so it takes the last sprite.
    size_t star = starRating() == StarRatings::Null ? starSprites.size() - 1 : size_t(starRating());
    starIcon->sprite = starIconBG->sprite = starSprites[star];
    // Only the fraction counts: 2.25 fills a quarter, while 3.0 leaves 0 and is drawn full, as is
    // a level without a rating.
    float part = save->StarRating > 0 ? save->StarRating - std::floor(save->StarRating) : 0;
    starIcon->fillAmount = part > 0 ? part : 1;
}

void ButtonMiniGameLevelNew::ShowPlace(bool isNext, int chest) {
    nextSign->SetActive(isNext);
    // The test for -1 also guards the index into chestSprites below.
    bool bringsChest = chest >= 0 && !save->IsChallengeChestRewardGiven;
    chestImage->object->SetActive(bringsChest);
    if (bringsChest) chestImage->sprite = chestSprites[size_t(chest)];
}

void ButtonMiniGameLevelNew::OnClick() {
    // Asks the save again, as interactable still shows the state at the time of Init.
    if (save->Unlocked(*G::Data().UserData)) OpenLevel();
}

void ButtonMiniGameLevelNew::OpenLevel() {
    G::Popup()->ShowPopupChapterMenuSwitch(false, save);
}
