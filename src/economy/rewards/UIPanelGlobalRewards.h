#pragma once

#include "economy/rewards/GlobalReward.h"
#include "hidden_object/level/CoreGameEngine.h"
#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// Hands over the gifts that every player gets once, one each time. It lies in the floating menu, so that it
// comes wherever the player is.
class UIPanelGlobalRewards : public UIPopup {
public:
    CLASS(UIPanelGlobalRewards, UIPopup)
    FIELDS(buttonClaim, textButtonClaim, textDescription, imageBackground, panelLoading)

    void Init() override;  // each time the floating menu shows; only the first one counts
    void AddReward(const std::vector<GlobalReward*>& rewards);
    void Show() override;  // the one that waits longest, if any
    void ButtonClaimPressed();
    void OnBackKey() override { ButtonClaimPressed(); }

    Ref<Button> buttonClaim;
    Ref<Text> textButtonClaim, textDescription;
    Ref<Image> imageBackground;
    Ref<SceneObject> panelLoading;

protected:
    void Awake() override;
    void Update() override;

private:
    void OfferUnclaimed();
    void PauseLevel();
    void ContinueLevel();

    std::vector<Ref<GlobalReward>> _listReward;  // completed, to be shown
    Ref<GlobalReward> _reward;                   // shown now
    Ref<CoreGameEngine> pausedLevel;             // waits until it is claimed
};
