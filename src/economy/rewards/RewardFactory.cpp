/*
 * Turns a type and a value, a currency or the rows of a template into Reward objects of the
 * fitting class. All these ways lead to the first CreateReward, which searches a table of types
 * and falls back to a plain Reward when it finds no class or the value cannot be read. Callers
 * therefore get an object that can be fetched without harm to the balance, even from bad data;
 * only the currency overload can return null.
 */
#include "economy/rewards/RewardFactory.h"

#include <limits>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/rewards/BoosterRewards.h"
#include "economy/rewards/CollectionRewards.h"
#include "economy/rewards/CurrencyRewards.h"

namespace {

// Gives the constructors of all these classes one signature, so that the table can hold them as
// plain function pointers.
template <class T>
std::shared_ptr<Reward> Make(const std::string& value, double quantity) {
    return std::make_shared<T>(value, quantity);
}

struct RewardClass {
    RewardType type;
    std::shared_ptr<Reward> (*make)(const std::string& value, double quantity);
};
// A type that is not listed here still yields a reward, but a plain one that gives nothing, so a
// new class needs its line in this table.
const RewardClass classes[] = {
    {RewardType::VivUziv, Make<VivUzivReward>},
    {RewardType::Key, Make<KeyReward>},
    {RewardType::Exp, Make<ExpReward>},
    {RewardType::Money, Make<MoneyReward>},
    {RewardType::FreeKey, Make<FreeKeyReward>},
    {RewardType::VotingTicket, Make<VotingTicketReward>},
    {RewardType::PlatinumKey, Make<PlatinumKeyReward>},
    {RewardType::Inventory, Make<InventoryReward>},
    {RewardType::TimeTravel, Make<TimeTravelReward>},
    {RewardType::FreeVivUziv, Make<FreeVivUzivReward>},
    {RewardType::ActiveItem, Make<ActiveItemReward>},
    {RewardType::MusicAlbum, Make<MusicAlbumReward>},
    {RewardType::Booster, Make<BoosterReward>},
    {RewardType::Energy, Make<EnergyReward>},
    {RewardType::Shard, Make<ShardReward>},
    {RewardType::UnlimitedBooster, Make<UnlimitedBoosterReward>},
};

// Only classes derived from NumberReward need a number as value; others may hold any text. The
// invariant culture keeps the reading independent of the device's language.
bool IsReadable(const Reward& reward) {
    if (!dynamic_cast<const NumberReward*>(&reward)) return true;
    return ParseDouble(reward.RewardValue, Culture::Invariant()).has_value();
}

}  // namespace

std::shared_ptr<Reward> RewardFactory::CreateReward(RewardType type, const std::string& value,
                                                    double quantity) {
    for (const RewardClass& known : classes) {
        if (known.type != type) continue;
        std::shared_ptr<Reward> reward = known.make(value, quantity);
        if (IsReadable(*reward)) return reward;
        // A plain one, which never gives anything.
        CDebug::LogError("[RewardFactory].Not a number : ", reward->Name);
        break;
    }
    // Reached for a type without a class and for an unreadable number. The quantity asked for is
    // dropped and 1 takes its place.
    return std::make_shared<Reward>(type, value, 1);
}

std::shared_ptr<Reward> RewardFactory::CreateReward(RewardType type, double value) {
    return CreateReward(type, ToString(value));
}

// Others say with their value which one they are, or nothing.
static bool IsAmount(RewardType type) {
    switch (type) {
        case RewardType::VivUziv:
        case RewardType::Key:
        case RewardType::Exp:
        case RewardType::Money:
        case RewardType::FreeKey:
        case RewardType::PlatinumKey:
        case RewardType::TimeTravel:
        case RewardType::FreeVivUziv:
        case RewardType::Energy: return true;
        default: return false;
    }
}

// It takes nothing away, and leaves a balance that can be counted.
static bool IsGift(RewardType type, double value) {
    // Zero, negative amounts and anything above 2147483647 are refused, and so is NaN, since it
    // fails both comparisons. Types that are not amounts pass whatever their value is.
    return !IsAmount(type) || (value > 0 && value <= std::numeric_limits<int>::max());
}

std::shared_ptr<Reward> RewardFactory::CreateGift(RewardType type, double value) {
    if (IsGift(type, value)) return CreateReward(type, value);
    CDebug::LogError("[RewardFactory].Not a gift : ", type, " ", value);
    return std::make_shared<Reward>(type, ToString(value));  // a plain one again
}

std::shared_ptr<Reward> RewardFactory::CreateReward(CurrencyType type, double value) {
    // The two enums are matched by name, ignoring case, so their numeric values need not agree.
    std::optional<int> reward = EnumOf<RewardType>().FindIgnoreCase(EnumName(type));
    if (!reward || RewardType(*reward) == RewardType::None) return nullptr;
    return CreateReward(RewardType(*reward), value);
}

RewardList RewardFactory::CreateRewardFromTemplate(const std::string& templateId, bool oneTimeReward) {
    RewardList rewards;
    if (templateId.empty()) return rewards;
    for (const auto& row : FindRows(G::GameDB().DB->RewardTemplates, &RewardTemplateDB::Id, templateId)) {
        auto reward = CreateReward(ParseEnum<RewardType>(row->RewardType), row->Value, row->Quantity);
        // These fields are not constructor arguments, so they must be set before the reward is
        // handed out: FetchReward reads the rule and the one-time mark.
        reward->OneTimeReward = oneTimeReward;
        reward->RewardName = row->Name;
        reward->RewardCategory = ParseEnum<RewardCategory>(row->RewardCategory);
        reward->AvailabilityRuleId = row->AvailabilityRuleId;
        rewards.push_back(std::move(reward));
    }
    return rewards;
}

void RewardFactory::FetchRewardFromTemplate(const std::string& templateId) {
    // The rewards are made anew on each call, so their one-time mark does not carry over: calling
    // this twice gives them twice.
    FetchRewardFromList(CreateRewardFromTemplate(templateId));
}

void RewardFactory::FetchRewardFromList(const RewardList& rewards) {
    // One that fails must not take the others with it.
    for (const std::shared_ptr<Reward>& reward : rewards) TryRun("a reward", [&] { reward->FetchReward(); });
}
