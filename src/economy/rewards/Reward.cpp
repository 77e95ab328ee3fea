/*
 * Carries the steps that rewards share, while a subclass does the actual giving. The constructor
 * settles the value and builds the name from it. FetchReward then asks whether the reward is still
 * open and whether its rule holds, calls the virtual GetReward, and keeps the total, the last
 * multiplier and the one-time mark. A refusal at any step leaves this record untouched.
 */
#include "economy/rewards/Reward.h"

#include "backend/GameDBEngine.h"
#include "core/engine/CDebug.h"
#include "core/records/db/GameDB.h"
#include "economy/rewards/ComplexExpression.h"
#include "platform/text/ReplaceAll.h"
#include "story/managers/ChapterManager.h"

// "{CurrentChapterNumber}" stands for the chapter that is played: "c5".
static std::string FillIn(std::string value) {
    static const std::string placeholder = "{CurrentChapterNumber}";
    // The chapter is looked up only when the placeholder occurs; with no current chapter the
    // placeholder stays in the value.
    if (value.find(placeholder) == value.npos) return value;
    const Chapter* chapter = G::Chapter().CurrentChapter();
    return chapter ? ReplaceAll(std::move(value), placeholder, "c" + chapter->ChapterNumber()) : value;
}

Reward::Reward(RewardType type, std::string value, double quantity)
    : Type(type), RewardValue(FillIn(std::move(value))), RewardQuantity(quantity), LastMultiplier(quantity) {
    // Built from the member, because the parameter has been moved from by now.
    Name = EnumName(Type) + "-" + RewardValue;
}

// An unknown rule holds nothing back.
static bool MeetsRule(const std::string& id) {
    if (id.empty()) return true;
    CDebug::Log("[Reward].FetchReward AvailabilityRuleId ", id);
    auto rule = FindRow(G::GameDB().DB->AvailabilityRules, &AvailabilityRuleDB::Id, id);
    if (!rule) {
        CDebug::LogError("[Reward].No availability rule '", id, "'");
        return true;
    }
    if (ComplexExpression(rule->RequirementExpression).MeetRequirement()) return true;
    CDebug::LogWarning("[Reward].<color=red>NOT MEET REQUIREMENT</color> ", rule->RequirementExpression);
    return false;
}

void Reward::FetchReward(double multiplier) {
    if (Rewarded) {
        CDebug::LogError("[Reward].Already rewarded : ", *this);
        return;
    }
    if (!MeetsRule(AvailabilityRuleId)) return;

    CDebug::Log("[Reward].FetchReward : ", *this);
    double given = GetReward(multiplier);
    // Only the exact marker -1 means that nothing was given; a result of 0 still counts as success
    // and closes a one-time reward.
    if (given == NotGiven) return;

    CurrentRewardValue += given;
    LastMultiplier = multiplier;
    if (OneTimeReward) Rewarded = true;
    CDebug::Log("[Reward].FetchReward Success : ", *this);
}

// A plain Reward ends here, so fetching it never adds to its total or marks it as rewarded.
double Reward::GetReward(double) {
    CDebug::LogWarning("[Reward].REWARD NOT IMPLEMENTED ", Name);
    return NotGiven;
}

void Reward::Reset() {
    CurrentRewardValue = 0;
    Rewarded = false;
}

void Reward::RefreshReward() {
    CDebug::Log("[Reward].RefreshReward");
}

std::string Reward::ToString() const {
    return CDebug::Join("Name : ", Name, ", Type : ", Type, ", RewardValueInDouble : ", RewardValueInDouble,
                        ", RewardValue : ", RewardValue, ", RewardQuantity : ", RewardQuantity,
                        ", Rewarded : ", Rewarded, ", CurrentRewardValue : ", CurrentRewardValue,
                        ", OneTimeReward : ", OneTimeReward);
}
