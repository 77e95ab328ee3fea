/*
 * Keeps named numbers in the save and works out from them how long the player was away. Begin
 * compares the clock with LAST_ACTIVE_TIME, stores the start and the offline time and, when the
 * date is a later one, lets BeginDay give the daily rewards. UpdateEngine then keeps
 * LAST_ACTIVE_TIME at the present, and the next Begin measures from there.
 */
#include "economy/player/StatisticEngine.h"

#include "core/records/save/UserData.h"
#include "core/util/Invoker.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "saves/DataManager.h"

REGISTER_CLASS(StatisticEngine)
READABLE_FROM_G(Statistic, StatisticEngine, GetStatisticValue, OfflineTime, IsDailyLogin, DayElapsed,
                IsFirstSession)

StatisticEngine& G::Statistic() {
    return StatisticEngine::Instance();
}

// Begin asks the player for TotalExp, hence the dependency.
Engines StatisticEngine::Dependencies() {
    return {&G::Player()};
}

void StatisticEngine::SetUp() {
    const std::string kindOfTicket = "3";
    DailyLoginRewards = {RewardFactory::CreateReward(RewardType::VotingTicket, kindOfTicket)};
}

// ---- Numbers by name

std::shared_ptr<StatisticSave> StatisticEngine::GetStatistic(const std::string& key) const {
    return G::Data().UserData->GetStatisticSave(key);
}

double StatisticEngine::GetStatisticValue(const std::string& key) const {
    return GetStatistic(key)->Value;
}

void StatisticEngine::SetStatisticValue(const std::string& key, double value) {
    GetStatistic(key)->Value = value;
}

void StatisticEngine::AddStatisticValue(const std::string& key, double value) {
    CDebug::Log("[StatisticEngine].AddStatisticValue : ", key, ", ", value);
    // Written as a negation so that NaN is turned away too, along with 0 and negative values.
    if (!(value > 0)) return;
    std::shared_ptr<StatisticSave> statistic = GetStatistic(key);
    statistic->Value += value;
    CDebug::Log("[StatisticEngine].", *statistic);
    OnStatisticChanged(*statistic, value);
}

void StatisticEngine::RemoveStatisticValue(const std::string& key) {
    Table<StatisticSave>& all = G::Data().UserData->StatisticSaveList;
    // Searched directly, since GetStatistic would make the missing entry that is to be removed.
    std::shared_ptr<StatisticSave> statistic = FindRow(all, &StatisticSave::Key, key);
    if (!statistic) return;
    std::erase(all, statistic);
    // The local pointer keeps the entry alive for the listeners, although the table no longer
    // holds it.
    OnStatisticRemoved(*statistic);
}

const Table<StatisticSave>& StatisticEngine::GetAllStatistic() const {
    return G::Data().UserData->StatisticSaveList;
}

// ---- Sessions

double StatisticEngine::OfflineTime() const {
    // Begin stores the value in ticks once per session, so it does not grow while the game runs.
    return GetStatisticValue(OFFLINE_TIME) / TimeSpan::TicksPerSecond;
}

void StatisticEngine::Begin() {
    // The clock is read once, so that start, offline time and date all refer to the same moment.
    DateTime now = ODateTime::Now();
    double ticks = double(now.ticks);

    std::shared_ptr<StatisticSave> initial = GetStatistic(INITIAL_TIME);
    // A damaged save can have lost its statistics. Its player is not given a new player's stock instead of
    // what is left.
    IsFirstSession = initial->Value <= 0 && G::Player().TotalExp() <= 0;
    // Must come after IsFirstSession is worked out, which tests this same value.
    if (initial->Value <= 0) initial->Value = ticks;
    CDebug::Log("[StatisticEngine].startTimeStatistic : ", *initial, ", IsFirstSession : ", IsFirstSession);

    lastActive = GetStatistic(LAST_ACTIVE_TIME);
    // Without a former time the player counts as active just now, and the time away comes to 0.
    if (lastActive->Value <= 0) lastActive->Value = ticks;
    DateTime formerly{int64_t(lastActive->Value)};
    SetStatisticValue(START_TIME, ticks);
    SetStatisticValue(OFFLINE_TIME, ticks - lastActive->Value);
    // In one step with all that the time away brings: a game that is killed now must not bring it again.
    lastActive->Value = ticks;
    // Dates are compared, not hours: from 23:00 to 01:00 a new day begins after two hours. A clock
    // that was set back begins none.
    if (now.Date() > formerly.Date()) BeginDay(now - formerly);
}

void StatisticEngine::BeginDay(TimeSpan away) {
    DayElapsed = away.Days();
    RewardFactory::FetchRewardFromList(DailyLoginRewards);
    OnDailyLogin(DayElapsed, DailyLoginRewards);
}

void StatisticEngine::UpdateEngine() {
    // Writes through the pointer that Begin has fetched, which saves a search by name at each
    // update. Begin must therefore have run first.
    lastActive->Value = double(ODateTime::Now().ticks);
}
