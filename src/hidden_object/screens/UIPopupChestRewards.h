#pragma once

#include "economy/rewards/UIRewardItem.h"
#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"

struct ChestRewardSave;
struct LevelMenuChallengeSave;

// A chest opens, its rewards fan out, and fly to the status bar when the player claims them; the back key
// does so, too. Only then does the save say that they are given: should the game end before, the chest is
// opened again.
class UIPopupChestRewards : public UIPopup {
public:
    CLASS(UIPopupChestRewards, UIPopup)
    FIELDS(claimButton, claimButtonTitle, chestRewardName, chestRewardTitle, chestAnimator, rewardsContainer,
           rewardItem, particleColor, background, burst, panelProgress, statusProgressBar, ImageChest,
           bronzeChestImage, silverChestImage, goldChestImage, bronzeItem, silverItem, goldItem, bronzeStatus,
           silverStatus, goldStatus, commanderStatus)
    static void DescribeMethods(MethodList& list);

    static UIPopupChestRewards* myInstance();  // while it is open, else null

    // `save`: the level whose chest it is; null for a commander's. `newParent` holds it while it is open.
    void InitChestRewards(const std::string& rewardTemplateId, std::shared_ptr<LevelMenuChallengeSave> save,
                          const std::string& color, SceneObject* newParent, const std::string& title);
    // The same, and shows it unless that chest was claimed already.
    void Show(std::string rewardTemplateId, std::shared_ptr<LevelMenuChallengeSave> save, std::string color,
              SceneObject* newParent, std::string title);
    void Show() override;
    void ShowRewardsAnimation();  // the lid has opened
    void CheckStatus();           // shows the way to the next chests as the status bar does
    void FetchReward();
    void OnBackKey() override;
    void HideFinish() override;

    RewardList Rewards;
    std::vector<Ref<UIRewardItem>> listRewardItems;
    std::string _Color;   // "Bronze", "Commander_Gold": whose chest, and which
    bool claimed = true;  // or none is open

    Ref<Button> claimButton;
    Ref<Text> claimButtonTitle, chestRewardName, chestRewardTitle;
    Ref<Animator> chestAnimator;  // opens it at a trigger named by the colour
    Ref<SceneObject> rewardsContainer;
    Ref<UIRewardItem> rewardItem;      // copied for each reward
    std::vector<Color> particleColor;  // bronze, silver, gold, platinum
    Ref<Image> background;
    Ref<Particles> burst;
    Ref<Image> ImageChest;

    Ref<SceneObject> panelProgress;
    Ref<Image> statusProgressBar;
    Ref<Image> bronzeChestImage, silverChestImage, goldChestImage;
    Ref<SceneObject> bronzeItem, silverItem, goldItem;
    // Closed, and open
    std::vector<std::shared_ptr<Sprite>> bronzeStatus, silverStatus, goldStatus, commanderStatus;

protected:
    void Awake() override;
    void OnDisable() override;

private:
    const std::vector<std::shared_ptr<Sprite>>& Pictures() const;
    Color ParticleColor() const;
    bool IsGiven() const;
    void SetGiven();
    Routine OpenChest();
    void Leave();  // untaken

    // For who opens the first ones (ChestTutorials.cpp)
    void CheckTutorial();
    void ShowIntroduction();
    void ShowKey();
    void ShowShard();
    void ShowShardClaim();
    void ClaimKey();
    UIRewardItem* FindItem(RewardType type) const;
    UIRewardItem* FindStory() const;  // the shard of one that can be played

    std::shared_ptr<LevelMenuChallengeSave> mySave;
    std::shared_ptr<ChestRewardSave> commanderChest;
    Ref<SceneObject> oldParent;
    int oldSiblingsIndex = 0;
};
