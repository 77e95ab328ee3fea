/*
 * Connects both claim buttons at the start, and shows a gift's state through its button, its lock
 * and its claimed mark, of which one is on.
 */
#include "economy/rewards/GoldenRewardItem.h"

REGISTER_CLASS(GoldenRewardItem)

void GoldenRewardItem::Start() {
    goldenClaimButton->OnClick += {this, &GoldenRewardItem::OnClickGoldenClaimButton};
    freeClaimButton->OnClick += {this, &GoldenRewardItem::OnClickFreeClaimButton};
}

void GoldenRewardItem::Show(Gift state, Button* button, SceneObject* lock, SceneObject* claimed) {
    button->interactable = state == Gift::Claimable;
    lock->SetActive(state == Gift::Locked);
    claimed->SetActive(state == Gift::Claimed);
}
