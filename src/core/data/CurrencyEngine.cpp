/*
 * Lets the amounts on the screen run towards their real values instead of jumping. When the
 * player's currency changes, OnCurrencyAdded sets a goal and a speed for it, and UpdateEngine then
 * moves the shown amount and tells listeners through OnCurrencyChanged. Counting begins only once
 * the player has started, because StartEngine takes the first amounts from there.
 */
#include "core/data/CurrencyEngine.h"

#include <cmath>
#include <optional>

#include "core/engine/CDebug.h"
#include "core/engine/G.h"
#include "economy/PlayerManager.h"
#include "platform/base/Time.h"

REGISTER_CLASS(CurrencyEngine)

CurrencyEngine& G::Currency() {
    return CurrencyEngine::Instance();
}

static constexpr double SecondsOfCount = 2;

// What the player has. The other currencies are only counted from where they stand.
static std::optional<double> TrueAmount(CurrencyType currency) {
    const PlayerManager& player = G::Player();
    switch (currency) {
        case CurrencyType::Money: return player.Money();
        case CurrencyType::Vivuziv: return player.VivUziv();
        case CurrencyType::Key: return player.Key();
        case CurrencyType::Exp: return player.Exp();
        case CurrencyType::Energy: return player.Energy();
        default: return std::nullopt;
    }
}

void CurrencyEngine::PreInit() {
    counts = {};
    G::Player().OnInitialized += {this, &CurrencyEngine::InitializeEngine};
    G::Player().OnStarted += {this, &CurrencyEngine::StartEngine};
    G::Player().OnCurrencyAdded += {this, [this](CurrencyType currency, double value, double, double,
                                                 CurrencySource) { OnCurrencyAdded(currency, value); }};
    Super::PreInit();
}

void CurrencyEngine::InitializeEngine() {
    // Also called when the player reports being ready, so a call that came too early is made good
    // and a repeated one does nothing.
    if (Initialized() || !G::Player().Initialized()) return;
    Super::InitializeEngine();
}

void CurrencyEngine::StartEngine() {
    if (Started() || !G::Player().Started()) return;
    for (size_t i = 0; i < counts.size(); ++i) {
        // Shown and goal begin equal, so the amounts already owned do not count up at the start.
        double shown = TrueAmount(CurrencyType(i)).value_or(counts[i].shown);
        counts[i] = {.shown = shown, .goal = shown};
    }
    Super::StartEngine();
}

void CurrencyEngine::OnCurrencyAdded(CurrencyType currency, double value) {
    if (!Started() || currency == CurrencyType::None) return;
    Count& count = counts[size_t(currency)];
    // The player's own amount goes before the sum, so a change that was never reported is caught
    // up here.
    double goal = TrueAmount(currency).value_or(count.goal + value);
    count.added += goal - count.goal;
    count.goal = goal;
    // Gains and losses within one count cancel each other out, so their sum may be far less than what the
    // screen has still to make up.
    double distance = std::max(std::abs(count.added), std::abs(count.goal - count.shown));
    // A gain of 50 at 100 runs at 25 per second. If 50 are lost again when 125 is shown, added is
    // 0 but 25 are still to go, so the speed is 12.5; from added alone it would be 0 and the count
    // would never end.
    count.perSecond = distance / SecondsOfCount;
    count.isRunning = true;
    CDebug::Log("[CurrencyEngine].", currency, ".onCurrencyAdded(", value, "), shown : ", count.shown,
                ", goal : ", count.goal);
}

void CurrencyEngine::UpdateEngine() {
    for (size_t i = 0; i < counts.size(); ++i)
        if (counts[i].isRunning) Step(CurrencyType(i), counts[i]);
}

void CurrencyEngine::Step(CurrencyType currency, Count& count) {
    double missing = count.goal - count.shown;
    double step = count.perSecond * Time::Delta();
    // Lands exactly on the goal: at 25 per second and 0.04 seconds the step is 1, so a missing 0.6
    // is closed rather than overshot.
    if (std::abs(missing) <= step)
        count = {.shown = count.goal, .goal = count.goal};
    else
        count.shown += std::copysign(step, missing);
    // Listeners also get what is still missing, which is 0 on the last step.
    OnCurrencyChanged(count.shown, count.goal - count.shown, currency);
}
