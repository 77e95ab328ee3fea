/*
 * Limits offers with one saved time, in ticks, that NoteOffer moves a day ahead.
 */
#include "economy/shop/OfferOfTheDay.h"

#include <algorithm>

#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "saves/DataManager.h"

// Never longer than a day, should the clock have been put back meanwhile.
bool IsOfferDue() {
    TimeSpan left = DateTime(G::Player().Save().NextDailyOfferAvailableAt) - ODateTime::Now();
    // With 5 hours left nothing is due; with 30 hours left, or with the time passed, an offer is.
    return left.TotalDays() < 0 || left.TotalDays() > 1;
}

void NoteOffer() {
    G::Player().Save().NextDailyOfferAvailableAt = ODateTime::Now().AddDays(1).ticks;
}

bool IsBundleDue() {
    auto isWon = [](const auto& level) { return level->ChallengeCompleted; };
    return IsOfferDue() && std::ranges::count_if(G::Data().UserData->LevelMenuChallengeSaves, isWon) >= 3;
}
