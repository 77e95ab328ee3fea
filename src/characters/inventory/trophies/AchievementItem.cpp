/*
 * Fills one achievement row from a claimed flag and a progress fraction, which together choose its
 * marks, bar, button state and caption.
 */
#include "characters/inventory/trophies/AchievementItem.h"

#include "core/engine/CDebug.h"

REGISTER_CLASS(AchievementItem)

void AchievementItem::init(bool isClaimed, const std::string& title, const std::string& desc,
                           int claimNumerator, int claimDenominator) {
    // With a zero denominator the row stays as it was, and the division below is never reached.
    if (claimDenominator == 0) return;
    bool isComplete = claimNumerator == claimDenominator;
    highlightBg->SetActive(isComplete);
    check->SetActive(isComplete);
    uncheck->SetActive(!isComplete);
    titleText->SetText(title);
    descText->SetText(desc);
    claimButton->interactable = isComplete && !isClaimed;

    bool isFull = isClaimed || isComplete;
    // The casts keep the fraction: 3 of 4 fills 0.75, where integer division would give 0.
    claimFiller->fillAmount = isFull ? 1 : float(claimNumerator) / float(claimDenominator);
    if (isClaimed)
        claimButtonDesc->SetText("PanelInventory_Achievements_ButtonRewardClaimed");
    else if (isComplete)
        claimButtonDesc->SetText("PanelInventory_Achievements_ButtonClaimReward");
    else
        claimButtonDesc->SetText(CDebug::Join(claimNumerator, "/", claimDenominator));
}
