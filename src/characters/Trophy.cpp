/*
 * Turns a row's expression and target into a requirement, and pays the trophy's rewards when that
 * is met. Begin settles the saved flags against the present state; Update then polls until the
 * trophy is unlocked. The Rewarded flag is what keeps the payment to a single time.
 */
#include "characters/Trophy.h"

#include "economy/rewards/RewardFactory.h"
#include "platform/text/Rounding.h"
#include "ui/localization/LocalizationManager.h"

Trophy::Trophy(std::shared_ptr<const TrophyDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetTrophySave(row->Id)) {
    ExpReward = RewardFactory::CreateReward(RewardType::Exp, row->ExpReward);
    PlatinumKeyReward = RewardFactory::CreateReward(RewardType::PlatinumKey, row->PlatinumKeyReward);
    TimeTravelReward = RewardFactory::CreateReward(RewardType::ActiveItem, row->TimeTravelReward);
    // An expression X with target 5 becomes "X >= 5". With an empty one Requirement stays null,
    // and the trophy cannot unlock.
    if (!Expression().empty())
        Requirement = RequirementFactory::CreateExpressionRequirement(Expression() +
                                                                      " >= " + ::ToString(TargetValue()));
}

std::string Trophy::Name() const {
    return G::Localization().GetValue(row->Name);
}

std::string Trophy::Desc() const {
    return G::Localization().GetValue(row->Description);
}

int Trophy::CurrentValue() const {
    return Requirement ? RoundToInt(Requirement->CurrentValue) : 0;
}

void Trophy::Begin() {
    bool isReached = Requirement && Requirement->MeetRequirement();
    // Saves did not always tell what was rewarded.
    if (save->Unlocked || save->Claimed || isReached) save->Rewarded = true;
    // Judged anew, so a trophy whose goal is no longer met is locked again. Rewarded stays set, so
    // reaching it a second time pays nothing.
    save->Unlocked = isReached;
}

void Trophy::Update() {
    if (Unlocked() || !Requirement || !Requirement->MeetRequirement()) return;
    save->Unlocked = true;
    fetchReward();
}

void Trophy::fetchReward() {
    // The flag is set before anything is paid, so a call made during the payment returns here.
    if (std::exchange(save->Rewarded, true)) return;
    for (const std::shared_ptr<Reward>& reward : {ExpReward, PlatinumKeyReward, TimeTravelReward})
        if (reward->RewardValueInDouble != 0) reward->FetchReward();
}

bool Trophy::ClaimTrophy() {
    // The order matters: a locked trophy stops at the first test and is not marked as claimed.
    return Unlocked() && !std::exchange(save->Claimed, true);
}

std::string Trophy::ToString() const {
    return "Trophy ##########\nTrophyDB : " + ::ToString(*row) + "\nTrophySave : " + ::ToString(*save);
}
