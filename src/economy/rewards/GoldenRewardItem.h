/*
 * Declares one level of a reward track with two sides, golden and free, which change
 * independently. The public setters pick a state, SetGolden and SetFree add the widgets of their
 * side, and Show applies the state to them.
 */
#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// A level of the golden ticket's track: one reward for everybody, one for those with the ticket.
class GoldenRewardItem : public Component {
public:
    CLASS(GoldenRewardItem, Component)
    FIELDS(levelText, goldenTitleText, goldenRewardIcon, goldenLockIcon, goldenClaimedIcon, goldenClaimButton,
           goldenRewardAmountText, freeTitleText, freeRewardIcon, freeLockIcon, freeClaimedIcon,
           freeClaimButton, freeRewardAmountText)

    void Init() {}
    void SetGoldenAsLocked() { SetGolden(Gift::Locked); }
    void SetGoldenAsClaimable() { SetGolden(Gift::Claimable); }
    void SetGoldenAsClaimed() { SetGolden(Gift::Claimed); }
    void SetFreeAsLocked() { SetFree(Gift::Locked); }
    void SetFreeAsClaimable() { SetFree(Gift::Claimable); }
    void SetFreeAsClaimed() { SetFree(Gift::Claimed); }
    void OnClickGoldenClaimButton() {}  // nothing can be won yet
    void OnClickFreeClaimButton() {}

    Ref<Text> levelText;
    Ref<Text> goldenTitleText, goldenRewardAmountText, freeTitleText, freeRewardAmountText;
    // The setters leave the texts and these pictures as they are; they change just the button, the
    // lock and the claimed mark.
    Ref<Image> goldenRewardIcon, freeRewardIcon;
    Ref<SceneObject> goldenLockIcon, goldenClaimedIcon, freeLockIcon, freeClaimedIcon;
    Ref<Button> goldenClaimButton, freeClaimButton;

protected:
    void Start() override;

private:
    // A side has one state at a time, so claiming also hides the lock and disables the button.
    enum class Gift { Locked, Claimable, Claimed };
    void SetGolden(Gift state) { Show(state, goldenClaimButton, goldenLockIcon, goldenClaimedIcon); }
    void SetFree(Gift state) { Show(state, freeClaimButton, freeLockIcon, freeClaimedIcon); }
    // Static, because it works on the widgets passed in and so serves both sides alike.
    static void Show(Gift state, Button* button, SceneObject* lock, SceneObject* claimed);
};
