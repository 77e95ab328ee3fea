/*
 * Shows one trophy with its progress and passes clicks on to the page. The page reuses rows, so
 * Init may bind the same row to another trophy later. A click selects the row and asks the page to
 * claim; if that succeeds, the page calls ClaimTrophy here, and the row takes its claimed look
 * only when the fade ends in UpdateData.
 */
#include "characters/inventory/trophies/TrophyRow.h"

#include "backend/AssetBundleManager.h"
#include "characters/InventoryManager.h"
#include "characters/inventory/trophies/TrophyPage.h"
#include "menus/UIManager.h"
#include "platform/ui/UiTween.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(TrophyRow)

void TrophyRow::Awake() {
    trophyButton->OnClick += {this, &TrophyRow::OnTrophyClicked};
}

void TrophyRow::Init(TrophyPage& itsPage, Trophy& itsTrophy) {
    page = &itsPage;
    trophy = &itsTrophy;
    // A fade begun for the previous trophy would otherwise run on over the new one's cover.
    fade.Kill();
    trophyName->SetText(trophy->Name());
    trophyDesc->SetText(trophy->Desc());
    if (const Inventory* icon = G::Inventory().GetInventory(trophy->InventoryID()))
        iconMode->sprite = G::AssetBundle()->GetSprite(icon->ImageName());
    FetchPicture(trophyIcon, trophy->ImageName(), loadingSG);
    UpdateData();
}

void TrophyRow::UpdateData() {
    if (!trophy) return;
    bool isClaimed = trophy->Claimed();
    claimContainer->SetActive(isClaimed);
    requirementContainer->SetActive(!isClaimed);
    trophyCover->object->SetActive(!isClaimed);
    trophyCover->SetAlpha(1);

    // Progress is capped at the target: 12 of 10 shows as 10/10 with a full bar.
    int target = trophy->TargetValue(), reached = std::min(trophy->CurrentValue(), target);
    amount->SetText(CDebug::Join(reached, "/", target));
    if (amountProgressBar) amountProgressBar->fillAmount = target > 0 ? float(reached) / float(target) : 1;
    SetHighlightTrophyItem();
}

void TrophyRow::SetHighlightTrophyItem() {
    bool isWaiting = trophy->IsClaimable();
    trophyItemRT->SetSize(isWaiting ? highlightedSize : normalSize);
    layoutRT->SetLocalScale(isWaiting ? highlightedScale : normalScale);
    highlightedFrame->SetActive(isWaiting);
}

void TrophyRow::OnTrophyClicked() {
    if (G::UI()->IsBlocked() || fade.IsRunning() || !page) return;
    page->UpdateTrophyItems(*this);
    page->ClaimTrophy();
}

void TrophyRow::ClaimTrophy() {
    fade = FadeTo(trophyCover, 0, 1_s).OnComplete({this, &TrophyRow::UpdateData});
}
