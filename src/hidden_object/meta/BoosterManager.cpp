/*
 * Keeps one booster for each type, created in SetUp, and tracks three ways of using them.
 * Unlimited use is stored in the save as two lists, types and end times, that belong together by
 * index. Boosters for a level are equipped first, then paid for by ConsumeEquipped or taken back
 * by UnequipAll. Temporary boosters are held in memory by game time, and ResetActiveBoosters
 * leaves them alone.
 */
#include "hidden_object/meta/BoosterManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "platform/base/Time.h"

REGISTER_CLASS(BoosterManager)

BoosterManager& G::BoosterManager() {
    return ::BoosterManager::Instance();
}

Engines BoosterManager::Dependencies() {
    return {&G::GameDB(), &G::Data()};
}

void BoosterManager::SetUp() {
    for (BoosterType type : EnumValues<BoosterType>()) {
        CDebug::Log("[BoosterManager].RegisterBooster ", type);
        // A type without a row still gets a booster, so GetBooster finds each type once SetUp has
        // run.
        auto row = FindRow(G::GameDB().DB->Boosters, &BoosterDB::BoosterType, EnumName(type));
        _boosters[type] = std::make_unique<Booster>(type, row);
        CDebug::Log("[BoosterManager].save amount ", _boosters[type]->amount());
    }
    ResetActiveBoosters();
}

Booster* BoosterManager::GetBooster(BoosterType type) const {
    auto found = _boosters.find(type);
    if (found != _boosters.end()) return found->second.get();
    CDebug::LogError("[BoosterManager].GetBooster failed with type ", type);
    return nullptr;
}

bool BoosterManager::HasBooster(BoosterType type) const {
    // Call this only after SetUp: before it, GetBooster returns null.
    return GetBooster(type)->amount() > 0 || IsUnlimitedBoosterOn(type);
}

void BoosterManager::UpdateEngine() {
    for (auto& [type, booster] : _boosters) {
        if (!booster->boosterTimer) continue;
        TimerState state = booster->boosterTimer->State();
        if (state == TimerState::Started) eventRechargeStarted(*booster);
        if (state == TimerState::Finished) eventRechargeFinished(*booster);
    }
}

bool BoosterManager::IsUnlimitedBoosterOn(BoosterType type) const {
    const PlayerSave& player = G::Data().UserData->Player;
    const auto& types = player.UnlimitedBoosterUntilKeys;
    // A type that is not listed gives types.size(), which the comparison below turns down. The
    // size of ends is checked too, as that list may be the shorter one.
    size_t index = std::ranges::find(types, EnumName(type)) - types.begin();
    const auto& ends = player.UnlimitedBoosterUntilValues;
    return index < types.size() && index < ends.size() && ODateTime::Now().ticks < ends[index];
}

bool BoosterManager::AreHintsUnlimited() const {
    return IsUnlimitedBoosterOn(BoosterType::hintTorchlight) || IsUnlimitedBoosterOn(BoosterType::hintGoggle);
}

// Damaged saves may hold more of one list.
static PlayerSave& SaveWithEvenLists() {
    PlayerSave& player = G::Data().UserData->Player;
    size_t count =
        std::min(player.UnlimitedBoosterUntilKeys.size(), player.UnlimitedBoosterUntilValues.size());
    // With 3 types and 2 ends, the third type is dropped, as it has no end time.
    player.UnlimitedBoosterUntilKeys.resize(count);
    player.UnlimitedBoosterUntilValues.resize(count);
    return player;
}

void BoosterManager::SetUnlimitedUntil(BoosterType type, DateTime end) {
    PlayerSave& player = SaveWithEvenLists();
    std::vector<std::string>& types = player.UnlimitedBoosterUntilKeys;
    std::vector<int64_t>& ends = player.UnlimitedBoosterUntilValues;
    size_t index = std::ranges::find(types, EnumName(type)) - types.begin();
    // The 0 keeps both lists equally long until the next line writes the end. An earlier end is
    // replaced, not extended.
    if (index == types.size()) types.push_back(EnumName(type)), ends.push_back(0);
    ends[index] = end.ticks;
}

void BoosterManager::RemoveEndedUnlimited() {
    PlayerSave& player = SaveWithEvenLists();
    std::vector<std::string>& types = player.UnlimitedBoosterUntilKeys;
    std::vector<int64_t>& ends = player.UnlimitedBoosterUntilValues;
    // Runs backwards, so that an erase moves just the entries already checked. An end equal to now
    // is over, as in IsUnlimitedBoosterOn.
    for (size_t i = ends.size(); i-- > 0;)
        if (ends[i] <= ODateTime::Now().ticks) types.erase(types.begin() + i), ends.erase(ends.begin() + i);
}

// ---- In the level

void BoosterManager::ResetActiveBoosters() {
    activeBoosters.clear();
    taken.clear();
    BoosterSlotReference.clear();
}

void BoosterManager::AddActiveBooster(BoosterType type) {
    if (!IsActive(type)) activeBoosters.push_back(type);
}

void BoosterManager::Equip(BoosterType type) {
    // A type equipped twice is listed twice here and paid for twice, while activeBoosters holds it
    // once.
    taken.push_back(type);
    AddActiveBooster(type);
}

// Not before, as the phone may end the game while the level waits.
void BoosterManager::ConsumeEquipped() {
    // The exchange empties the list before the loop, so a second call takes nothing more and a
    // later UnequipAll leaves these boosters active.
    for (BoosterType type : std::exchange(taken, {})) {
        Booster& booster = *GetBooster(type);
        booster.SetAmount(booster.amount() - 1);
    }
}

void BoosterManager::UnequipAll() {
    for (BoosterType type : std::exchange(taken, {})) std::erase(activeBoosters, type);
}

bool BoosterManager::IsActive(BoosterType type) const {
    return std::ranges::find(activeBoosters, type) != activeBoosters.end();
}

void BoosterManager::AddTemporaryBooster(BoosterType type, float seconds) {
    // A second call sets a new end instead of adding to the old one. Added at 100 for 5 seconds,
    // it works up to and including 105.
    temporaryBoosters[type] = float(Time::Now()) + seconds;
}

bool BoosterManager::UseTemporaryBooster(BoosterType type) {
    auto found = temporaryBoosters.find(type);
    if (found == temporaryBoosters.end()) return false;
    if (Time::Now() <= found->second) return true;
    // Ended entries are dropped here, when someone asks, and not by UpdateEngine.
    temporaryBoosters.erase(found);
    return false;
}

void BoosterManager::RemoveTemporaryBooster(BoosterType type) {
    temporaryBoosters.erase(type);
}

void BoosterManager::ResetTemporaryBoosters() {
    temporaryBoosters.clear();
}
