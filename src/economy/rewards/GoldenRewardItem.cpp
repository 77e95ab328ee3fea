#include "economy/rewards/GoldenRewardItem.h"

REGISTER_CLASS(GoldenRewardItem)

void GoldenRewardItem::Start() {
    goldenClaimButton->OnClick += {this, &GoldenRewardItem::OnClickGoldenClaimButton};
    freeClaimButton->OnClick += {this, &GoldenRewardItem::OnClickFreeClaimButton};
}

enum class Gift { Locked, Claimable, Claimed };

static void Set(Button& button, SceneObject& lock, SceneObject& claimed, Gift state) {
    button.interactable = state == Gift::Claimable;
    lock.SetActive(state == Gift::Locked);
    claimed.SetActive(state == Gift::Claimed);
}

void GoldenRewardItem::SetGoldenAsLocked() {
    Set(*goldenClaimButton, *goldenLockIcon, *goldenClaimedIcon, Gift::Locked);
}
void GoldenRewardItem::SetGoldenAsClaimable() {
    Set(*goldenClaimButton, *goldenLockIcon, *goldenClaimedIcon, Gift::Claimable);
}
void GoldenRewardItem::SetGoldenAsClaimed() {
    Set(*goldenClaimButton, *goldenLockIcon, *goldenClaimedIcon, Gift::Claimed);
}
void GoldenRewardItem::SetFreeAsLocked() {
    Set(*freeClaimButton, *freeLockIcon, *freeClaimedIcon, Gift::Locked);
}
void GoldenRewardItem::SetFreeAsClaimable() {
    Set(*freeClaimButton, *freeLockIcon, *freeClaimedIcon, Gift::Claimable);
}
void GoldenRewardItem::SetFreeAsClaimed() {
    Set(*freeClaimButton, *freeLockIcon, *freeClaimedIcon, Gift::Claimed);
}
