/*
 * Takes an ability from one level to the next and answers what its levels are worth. The save
 * holds the level and the timer's two times; Load builds the rest from them and from the tables.
 * An upgrade follows the timer's state: BuyUpgrade starts it from None, BuySpeedUpUpgrade shortens
 * it while it is Started, and LevelUp collects it once it is Finished and then tells the managers.
 * All three store the timer after changing it, or the next Load would bring the old times back.
 */
#include "hidden_object/meta/Ability.h"

#include <algorithm>
#include <utility>

#include "accounts/ThirdPartyManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/AbstractCharacter.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/Format.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"

// ---- Its levels

AbstractAbility::AbstractAbility(std::string id, std::shared_ptr<const AbilityDB> row)
    : id(std::move(id)), row(std::move(row)), save(G::Data().UserData->GetAbilitySave(this->id)) {}

// Without an owner the type alone decides. With one, only rows made for characters count, and of
// these only the ones with the owner's ID.
Table<AbilityLevelDB> AbstractAbility::FindLevels(const std::string& abilityType,
                                                  std::optional<int> ownerId) {
    Table<AbilityLevelDB> found;
    for (const auto& level : G::GameDB().DB->AbilityLevels) {
        if (level->AbilityType != abilityType) continue;
        auto ofCharacter = ownerId ? dynamic_cast<const CharacterAbilityLevelDB*>(level.get()) : nullptr;
        if (!ownerId || (ofCharacter && ofCharacter->ID == *ownerId)) found.push_back(level);
    }
    return found;
}

std::string AbstractAbility::stringValue() const {
    return _dbAbilityLevelCurrent ? _dbAbilityLevelCurrent->Value : "";
}
double AbstractAbility::doubleValue() const {
    // Text that is not a number counts as 0, and so it does for floatValue and intValue, which
    // build on this.
    return ParseDouble(stringValue(), Culture::Invariant()).value_or(0);
}
float AbstractAbility::floatValue() const {
    return float(doubleValue());
}
int AbstractAbility::intValue() const {
    // Cuts off the fraction: 2.9 becomes 2.
    return int(doubleValue());
}
bool AbstractAbility::boolValue() const {
    return Utf8::EqualsIgnoreCase(stringValue(), "true");
}
double AbstractAbility::upgradeTime() const {
    // Replaces the table's time for a single upgrade; BuyUpgrade and Load set it back to 0.
    if (shortenedTime > 0) return shortenedTime;
    return _dbAbilityLevelNext ? _dbAbilityLevelNext->UpgradeTime : 0;
}

Ability::Ability(std::string id, std::shared_ptr<const AbilityDB> row, AbstractCharacter* owner)
    : AbstractAbility(std::move(id), std::move(row)), owner(owner) {
    _listAbilityLevel = FindLevels(abilityType(), owner ? std::optional(owner->ID()) : std::nullopt);
    Load();
}

void Ability::Load() {
    DateTime start(upgradeStartTime()), finish(upgradeFinishTime());
    // One that took no time waits to be collected as well.
    if (start > ODateTime::Epoch) finish = std::max(finish, DateTime(start.ticks + 1));
    timerUpgrading = Timer(start, finish);
    isFree = false;
    shortenedTime = 0;
    // UpdateLevel returns early at the highest level and leaves the next level and the prices
    // alone, so a reload there would keep the old ones if they were not cleared here.
    _dbAbilityLevelNext = nullptr;
    listPrices.clear();
    UpdateLevel();
    if (isLevelMax) timerUpgrading.Reset();  // the level that it led to has been taken out of the game
}

// On reaching the top the next level stays on the row just gained: after a rise from 4 to a
// maximum of 5 it is still row 5. So isLevelMax, not a null row, tells that there is nothing more
// to buy.
void Ability::UpdateLevel() {
    _dbAbilityLevelCurrent = FindLevel(_listAbilityLevel, level());
    isLevelMax = level() >= GetAbilityLevelMaximum();
    if (isLevelMax) return;  // the last step stays to be seen
    _dbAbilityLevelNext = FindRow(_listAbilityLevel, &AbilityLevelDB::Level, level() + 1);
    UpdatePrice();
}

void Ability::UpdatePrice() {
    listPrices.clear();
    // Prices are filed under the level they lead to, not the one they start from. There is one
    // entry for each currency that has to be paid.
    for (const auto& price : FindRows(G::GameDB().DB->AbilityPrices, &AbilityPriceDB::AbilityType,
                                      abilityType(), &AbilityPriceDB::Level, level() + 1))
        listPrices.emplace_back(price->Currency, price->Value);
}

void Ability::Reset() {
    save->Reset();
    Load();
}

// ---- Upgrading

void Ability::SaveTimer() {
    save->UpgradeStartTime = timerUpgrading.StartTime.ticks;
    save->UpgradeFinishTime = timerUpgrading.FinishTime.ticks;
}

PurchaseState Ability::BuyUpgrade() {
    // A Finished timer is refused too: that level has to be collected with LevelUp before the next
    // can be bought.
    if (isLevelMax || timerUpgrading.State() != TimerState::None) return PurchaseState::failed;
    if (!isFree) {
        // Looks at the prices before anything is started or paid, so an upgrade is not left half
        // paid when the second currency falls short. The state stays in listPrices for whoever
        // shows them.
        for (Price& price : listPrices) {
            price.state =
                price.InsufficientCurrency() ? PurchaseState::insufficientFund : PurchaseState::success;
            if (price.state == PurchaseState::insufficientFund) return price.state;
        }
    }
    // Has to come before shortenedTime is cleared, because upgradeTime() reads it.
    timerUpgrading.Start(upgradeTime());
    SaveTimer();
    shortenedTime = 0;
    // Being free is used up by this one upgrade, and the prices are skipped.
    if (std::exchange(isFree, false)) return PurchaseState::success;
    // Goes through a copy, so a payment that leads to listPrices being rebuilt cannot upset the
    // loop.
    for (const Price& price : std::vector(listPrices)) price.ProceedPurchasing();
    return PurchaseState::success;
}

Price Ability::GetUpdatePrice() const {
    double seconds = timerUpgrading.TimeRemaining().TotalSeconds();
    int price = 0;
    // Relies on rows that ascend by duration. With rows for 60, 300 and 3600 seconds, 200 seconds
    // left cost what the 300 row says; exactly 300 already cost the price of the 3600 row. An
    // empty table gives 0.
    for (const auto& row : G::GameDB().DB->TechUpgradeSpeedUpPrices) {
        price = row->UpgradePriceVC;  // the last one also for what takes longer
        if (row->UpgradeDuration > seconds) break;
    }
    return {CurrencyType::Vivuziv, double(price)};
}

PurchaseState Ability::BuySpeedUpUpgrade(CurrencyType type) {
    if (timerUpgrading.State() != TimerState::Started) return PurchaseState::failed;
    // Success here does not mean that time was saved; that happens in OnAdFinished, when the ad is
    // over.
    if (type == CurrencyType::Advertisement) {
        if (ThirdPartyManager* services = G::ThirdParty())
            services->Ads.ShowAdmobRewardedAd({this, &Ability::OnAdFinished});
        return PurchaseState::success;
    }
    Price price = GetUpdatePrice();
    if (price.InsufficientCurrency()) return PurchaseState::insufficientFund;
    price.ProceedPurchasing();
    // Takes off all that is left, so the upgrade is ready to be collected.
    timerUpgrading.ReduceDuration(timerUpgrading.TimeRemaining().TotalSeconds());
    SaveTimer();
    return PurchaseState::success;
}

void Ability::OnAdFinished(AdsStatus status) {
    CDebug::LogNotice("[TechUpgradeIdem->Ability].Ads Shown : ", status);
    // The upgrade may have ended, or even been collected, while the ad was on.
    if (!G::Popup()->ExplainAdsStatus(status) || timerUpgrading.State() != TimerState::Started) return;

    double seconds = timerUpgrading.TimeRemaining().TotalSeconds();
    // Saves a share of the remaining time, but not less than the minimum and not more than what is
    // left. If speedUpValue were 4 and the minimum 300, then 1000 seconds would shrink by 300
    // rather than 250, and 200 seconds would vanish entirely.
    double saved = std::max(seconds / speedUpValue, minimumSpeedUpTimeInSeconds);
    timerUpgrading.ReduceDuration(std::min(saved, seconds));
    SaveTimer();
    G::Player().AddCurrencyValue(CurrencyType::Advertisement, -1);
}

void Ability::LevelUp() {
    // Passive abilities rise without a timer; the others must have finished theirs.
    if (!isPassive() && timerUpgrading.State() != TimerState::Finished) return;
    timerUpgrading.Reset();
    SaveTimer();
    save->Level = std::min(save->Level + 1, GetAbilityLevelMaximum());
    UpdateLevel();
    // The level is saved and its row looked up by now, so whoever is told here reads the new
    // values.
    if (abilityType().starts_with("conveyorBelt")) G::ConveyorBeltManager().LevelUp();
    if (abilityType().starts_with("warehouse")) G::WarehouseManager().LevelUp();
    G::AbilityManager().eventAbilityLevelUp(*this);
}

// A chapter that allows its commander fewer levels shows other abilities: what is under way for a higher
// level cannot be collected there.
bool Ability::IsInChapter(int chapterId) const {
    // The dashes on both sides keep chapter 1 from matching an id that contains -12-.
    if (!owner) return id.find('-' + std::to_string(chapterId) + '-') != std::string::npos;
    const Chapter* chapter = G::Chapter().GetChapter(chapterId);
    return chapter && owner->IsSelected(chapter) &&
           id == owner->GetFullIdentifier(abilityType(), owner->GetLevel(chapter));
}

// ---- As players read them

std::string Ability::FormatAbilityValueAsString(const std::string& value, const std::string& type) {
    // Only the type Double is reformatted, to two decimals at most: 2.50 reads 2.5 and 3.00 reads
    // 3. Other values are shown as they stand in the table.
    auto number =
        type == EnumName(ValueType::Double) ? ParseDouble(value, Culture::Invariant()) : std::nullopt;
    return number ? FormatNumber(*number, "0.##", Culture::Invariant()) : value;
}

std::string Ability::GetCurrentLevelValueAsString() const {
    return FormatAbilityValueAsString(stringValue(), row->ValueType);
}

std::string Ability::GetNextLevelValueAsString() const {
    return _dbAbilityLevelNext ? FormatAbilityValueAsString(_dbAbilityLevelNext->Value, row->ValueType) : "";
}

bool Ability::IsSingular(const AbilityLevelDB* level) const {
    auto number = level ? ParseDouble(level->Value, Culture::Invariant()) : std::nullopt;
    if (!number) return true;
    // For Double only exactly 1 is singular, so 0.5 takes the plural; for other types 0 is
    // singular as well. A missing level or a value that is no number also counts as singular.
    return row->ValueType == EnumName(ValueType::Double) ? *number == 1 : *number <= 1;
}

bool Ability::CurrentValueSingular() const {
    return IsSingular(_dbAbilityLevelCurrent.get());
}

bool Ability::NextValueSingular() const {
    return IsSingular(_dbAbilityLevelNext.get());
}

float Ability::ProgressAt(int level) const {
    int steps = GetAbilityLevelMaximum() - 1;
    // Levels count from 1, so level 3 of 5 is 2/4 = 0.5. An ability with a single level is
    // complete from the start.
    return steps > 0 ? float(level - 1) / float(steps) : 1;
}

float Ability::GetAbilityProgressPercentage() const {
    return ProgressAt(level());
}

float Ability::GetNextAbilityProgressPercentage() const {
    return ProgressAt(level() + 1);
}

// Adds up steps instead of averaging the abilities, so long ones weigh more: level 2 of 3 and
// level 1 of 9 give 1/10, not the mean of 0.5 and 0. An empty list counts as complete.
float Ability::ProgressOf(const std::vector<Ability*>& abilities) {
    int done = 0, steps = 0;
    for (const Ability* ability : abilities) {
        done += ability->level() - 1;
        steps += ability->GetAbilityLevelMaximum() - 1;
    }
    return steps > 0 ? float(done) / float(steps) : 1;
}
