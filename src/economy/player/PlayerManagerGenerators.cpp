#include <algorithm>
#include <cmath>

#include "core/engine/Logger.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"

static constexpr Logger Log{"[PlayerManager]."};

// A supply that comes back by a fixed amount at each interval, until there are as many as it may fill up to.
struct PlayerManager::Generator {
    const char *name, *away, *rest;  // in log lines
    CurrencyType currency;
    double (*amount)(const PlayerSave& save);
    Timer PlayerManager::*timer;
    double PlayerSave::*secondsLeft;  // until the next one comes; saved, to catch up after the time away
    int64_t PlayerDB::*interval;
    int PlayerDB::*value;
    int PlayerDB::*max;
};

const PlayerManager::Generator PlayerManager::generators[] = {
    {"Ads", "Ads ", ", AdsTimeRemaining : ", CurrencyType::Advertisement,
     [](const PlayerSave& save) { return double(save.Advertisement); }, &PlayerManager::AdvertisementTimer,
     &PlayerSave::AdsTimeRemaining, &PlayerDB::AdsGeneratorInterval, &PlayerDB::AdsGeneratorValue,
     &PlayerDB::AdvertisementMaxValue},
    {"Key", "", ", KeyGenRem : ", CurrencyType::FreeKey, [](const PlayerSave& save) { return save.FreeKey; },
     &PlayerManager::KeyGeneratorTimer, &PlayerSave::KeyGenTimeRemaining, &PlayerDB::KeyGeneratorInterval,
     &PlayerDB::KeyGeneratorValue, &PlayerDB::KeyGeneratorMaxValue},
};

void PlayerManager::StartGenerators() {
    for (const Generator& generator : generators) {
        // One that ran on through a pause would bring again what the time away has brought.
        (this->*generator.timer).Reset();
        if ((*db).*generator.interval > 0) StartTimer(generator, CatchUp(generator));
    }
}

// Offline progress: gives what has come during the time away, and returns how many seconds of it are left
// over.
double PlayerManager::CatchUp(const Generator& generator) {
    double away = G::Statistic().OfflineTime(), secondsLeft = Save().*generator.secondsLeft;
    int64_t interval = (*db).*generator.interval;
    if (away <= 0 || secondsLeft <= 0) return away;
    double count = 0;
    if (away >= secondsLeft) {
        away -= secondsLeft;
        count = 1;
    }
    count += std::floor(away / double(interval));
    double remaining = double(int64_t(away) % interval);
    Log(generator.away, "Before : ", generator.amount(Save()));
    Log(generator.away, "Multiplier : ", count);
    Log(generator.away, "OfflineTime : ", G::Statistic().OfflineTime());
    Log(generator.away, "Remaining : ", remaining);
    AddCurrencyValue(generator.currency, count * (*db).*generator.value);
    // Else each short time away would bring another key.
    if (count > 0 && generator.currency == CurrencyType::FreeKey)
        Save().*generator.secondsLeft = double(interval);
    return remaining;
}

void PlayerManager::StartTimer(const Generator& generator, double secondsAway) {
    double amount = generator.amount(Save()), &secondsLeft = Save().*generator.secondsLeft;
    int max = (*db).*generator.max;
    if (amount >= max) return;
    if (generator.currency == CurrencyType::Advertisement)
        Log("available Adverts: ", amount, ", max adverts : ", max);
    secondsLeft -= secondsAway;
    if (secondsLeft <= 0) secondsLeft = double((*db).*generator.interval);
    (this->*generator.timer).Start(secondsLeft);
    Log("start", generator.name, "Generator : ", this->*generator.timer, generator.rest, secondsLeft);
}

void PlayerManager::UpdateGenerators() {
    for (const Generator& generator : generators)
        if ((*db).*generator.interval > 0) Check(generator);
}

void PlayerManager::Check(const Generator& generator) {
    double interval = double((*db).*generator.interval), &secondsLeft = Save().*generator.secondsLeft;
    Timer& timer = this->*generator.timer;
    int max = (*db).*generator.max;
    if (generator.amount(Save()) >= max) {
        // The timer runs on. If it ends meanwhile, the next one comes as soon as there is room.
        secondsLeft = interval;
        return;
    }
    switch (timer.State()) {
        case TimerState::Started:
        case TimerState::Delayed: secondsLeft = timer.TimeRemaining().TotalSeconds(); return;
        case TimerState::None: return StartTimer(generator);
        case TimerState::Finished: break;
    }
    auto log = [&](const char* when) {
        Log(ODateTime::Now().ToString("HH:mm:ss"), when, generator.name, " Generator : ", generator.name,
            " : ", generator.amount(Save()), ", Max : ", max);
    };
    log(" Before ");
    AddCurrencyValue(generator.currency, (*db).*generator.value);
    log(" After ");
    secondsLeft = interval;
    timer.Reset();  // left finished, it would immediately refill whatever is used from now on
    StartTimer(generator);
}

// ---- Ads that may be watched for a reward

void PlayerManager::UpdateAdsReady(std::vector<int64_t>& readyAt, int maxAds) {
    size_t slots = std::max(maxAds, 0);
    if (readyAt.size() < slots) readyAt.resize(slots, ODateTime::Epoch.ticks);
    std::ranges::sort(readyAt);
    readyAt.resize(slots);
}

void PlayerManager::UpdateAdsVivuzivReadyAt() {
    UpdateAdsReady(Save().ListAdsVivuzivReadyAt, AdsVivuzivDailyMax());
}
void PlayerManager::UpdateAdsCashReadyAt() {
    UpdateAdsReady(Save().ListAdsCashReadyAt, AdsCashDailyMax());
}
void PlayerManager::UpdateAdsLifeReadyAt() {
    UpdateAdsReady(Save().ListAdsLifeReadyAt, AdsLifeDailyMax());
}

void PlayerManager::ResetAdsReceivedToday() {
    DateTime now = ODateTime::Now();
    if (DateTime(AdsLastReset()).Date() == now.Date()) return;
    Save().AdsVivuzivReceivedToday = Save().AdsCashReceivedToday = Save().AdsLifeReceivedToday = 0;
    Save().AdsLastReset = now.ticks;
}
