#pragma once

#include "economy/rewards/ButtonChestItem.h"

// How far the next three chests of the chapter's levels are: bronze, silver and gold on a bar. When the gold
// one has been opened, the next three take their place.
class ChestProgress : public Component {
public:
    CLASS(ChestProgress, Component)
    FIELDS(content, imageChestBar, chestRewardButtons)

    void UpdateUI();  // a chest whose level is done opens

    Ref<SceneObject> content;  // hidden in the prologue, which has no ladder
    Ref<Image> imageChestBar;
    std::vector<Ref<ButtonChestItem>> chestRewardButtons;

protected:
    void Update() override;  // what commanders have brought waits for a free screen as well

private:
    double nextTryAt = 0;  // game time
};
