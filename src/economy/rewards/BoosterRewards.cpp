/*
 * Two rewards that give boosters: BoosterReward adds to an amount, UnlimitedBoosterReward sets a
 * time until which a booster is unlimited. Their constructors replace a random name with a drawn
 * one at once, so the reward names a definite booster before it is fetched. GetReward turns that
 * name back into a BoosterType, and the multiplier is the amount or the number of seconds.
 */
#include "economy/rewards/BoosterRewards.h"

#include <cmath>

#include "core/engine/CDebug.h"
#include "core/util/ListUtil.h"
#include "core/util/ODateTime.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Rounding.h"

static std::string Draw(const std::vector<BoosterType>& types) {
    return EnumName(ListUtil::PickRandom(types));
}

static std::string DrawAny() {
    std::vector<BoosterType> types = EnumValues<BoosterType>();
    // The enum has randomBooster as a value of its own. Drawing it would leave the reward without
    // a definite booster.
    std::erase(types, BoosterType::randomBooster);
    return Draw(types);
}

static std::string ChooseBooster(const std::string& value) {
    return value == "randomBooster" ? DrawAny() : value;
}

static std::string ChooseUnlimitedBooster(const std::string& value) {
    // This name draws from three boosters only. Every other value goes through ChooseBooster,
    // which keeps a plain name as it is.
    if (value != "randomBoosterHO") return ChooseBooster(value);
    return Draw(
        {BoosterType::hintSuperGoggle, BoosterType::objectProcessingSpeedUp, BoosterType::doubleCash});
}

BoosterReward::BoosterReward(const std::string& value, double quantity)
    : Reward(RewardType::Booster, ChooseBooster(value), quantity) {}

double BoosterReward::GetReward(double multiplier) {
    Booster* booster = G::BoosterManager().GetBooster(ParseEnum<BoosterType>(RewardValue));
    if (!booster) {
        CDebug::LogError("[Reward].There are no boosters yet for ", Name);
        return NotGiven;
    }
    // Fractions are cut off, so 2.7 adds 2. The saturating sum stops at the limit of its type
    // instead of overflowing.
    booster->SetAmount(SaturatingAdd(booster->amount(), std::trunc(multiplier)));
    return multiplier;
}

UnlimitedBoosterReward::UnlimitedBoosterReward(const std::string& value, double quantity)
    : Reward(RewardType::UnlimitedBooster, ChooseUnlimitedBooster(value), quantity) {}

// Lives and hints are shown against the most that the commander allows: unlimited ones are all there.
static void FillUp(BoosterType type, const std::string& abilityOfMaximum) {
    CommanderData* commander = G::CommanderManager().GetSelectedCommander();
    Booster* booster = G::BoosterManager().GetBooster(type);
    // Without a selected commander there is no maximum to fill up to, so the amount stays.
    if (!commander || !booster) return;

    std::string ability = commander->GetFullIdentifier(abilityOfMaximum);
    auto level = G::AbilityManager().GetAbilityLevel(ability, commander->level());
    // A missing level or a value that is no whole number leaves the maximum empty, and nothing is
    // filled up.
    std::optional<int> maximum = level ? ParseInt(level->Value) : std::nullopt;
    // Only ever raises: with a maximum of 5, an amount of 3 becomes 5 and one of 8 stays.
    if (maximum && booster->amount() < *maximum) booster->SetAmount(*maximum);
}

double UnlimitedBoosterReward::GetReward(double multiplier) {
    auto type = ParseEnum<BoosterType>(RewardValue);
    // The end is counted from now: a multiplier of 1800 means half an hour.
    G::BoosterManager().SetUnlimitedUntil(type, ODateTime::Now().AddSeconds(multiplier));
    if (type == BoosterType::lifes) FillUp(type, "commander_lifeAmount");
    // Either kind of hint fills up the amount of hintTorchlight.
    if (type == BoosterType::hintTorchlight || type == BoosterType::hintGoggle)
        FillUp(BoosterType::hintTorchlight, "commander_hintAmount");
    return multiplier;
}
