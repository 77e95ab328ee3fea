#pragma once

#include "economy/rewards/UIRewardItem.h"
#include "ui/popups/UIPopup.h"

struct LevelMenuChallengeSave;

// A chest opens and fans out its rewards.
class UIPopupChestRewards : public UIPopup {
public:
    CLASS(UIPopupChestRewards, UIPopup)

    static UIPopupChestRewards* myInstance();  // while it is open, else none

    // `save`: the level whose chest it is; none for a commander's. `newParent` holds it while it is open.
    void InitChestRewards(const std::string& rewardTemplateId, std::shared_ptr<LevelMenuChallengeSave> save,
                          const std::string& color, SceneObject* newParent, const std::string& title);
};
