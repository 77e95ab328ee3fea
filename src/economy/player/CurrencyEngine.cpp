#include "economy/player/CurrencyEngine.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

#include "core/engine/CDebug.h"
#include "core/records/Currency.h"
#include "economy/player/PlayerManager.h"
#include "platform/base/Time.h"

REGISTER_CLASS(CurrencyEngine)

CurrencyEngine& G::Currency() {
    return CurrencyEngine::Instance();
}

// In place of nothing to count: as if a tiny count were about to end, the next frame notifies all screens of
// what may have changed unseen.
static constexpr double ReportedNextFrame = std::numeric_limits<double>::min();

// What the player has. The other currencies are only counted from where they stand.
static std::optional<double> TrueAmount(CurrencyType type) {
    auto shown = Currency::Of(type).shown;
    if (!shown) return std::nullopt;
    return G::Player().Save().*shown;
}

Engines CurrencyEngine::Dependencies() {
    return {&G::Player()};
}
Engines CurrencyEngine::StartsAfter() {
    return {&G::Player()};
}

void CurrencyEngine::PreInit() {
    Super::PreInit();
    _currencies = _targets = _added = Nothing();
    G::Player().OnCurrencyAdded += {this, &CurrencyEngine::OnCurrencyAdded};
}

void CurrencyEngine::Begin() {
    for (size_t i = 0; i < _currencies.size(); ++i)
        _currencies[i] = TrueAmount(CurrencyType(i)).value_or(_currencies[i]);
    _targets = _currencies;
    std::ranges::fill(_added, ReportedNextFrame);
}

void CurrencyEngine::OnCurrencyAdded(CurrencyType currency, double value, double previous, double,
                                     CurrencySource) {
    if (!Started() || currency == CurrencyType::None) return;
    CDebug::Log("[CurrencyEngine].", currency, ".onCurrencyAdded(", currency, ", val : ", value,
                ", prevVal : ", previous, ")");
    Count(currency, value);
    // A change of the free part raises no event for the whole.
    if (currency == CurrencyType::FreeKey) Count(CurrencyType::Key, value);
    if (currency == CurrencyType::FreeVivuziv) Count(CurrencyType::Vivuziv, value);
}

void CurrencyEngine::Count(CurrencyType currency, double value) {
    double& added = _added[size_t(currency)];
    double& target = _targets[size_t(currency)];
    double shown = _currencies[size_t(currency)];
    double formerAdded = added, formerRem = target - shown;
    // The player may have received less than the value: some amounts have limits.
    target = TrueAmount(currency).value_or(target + value);
    double rem = target - shown;
    added += rem - formerRem;
    // Gains and losses cancel each other out, so their sum may be far less than what is still to be shown.
    if (std::abs(added) < std::abs(rem)) added = rem;
    if (added == 0) added = ReportedNextFrame;

    CDebug::Log("[CurrencyEngine].", currency, "._added : ", formerAdded, " to ", added);
    CDebug::Log("[CurrencyEngine].", currency, "._rem : ", formerRem, " to ", rem);
}

void CurrencyEngine::UpdateEngine() {
    for (size_t i = 1; i < _currencies.size(); ++i)
        if (_added[i] != 0 || _currencies[i] != _targets[i]) Step(CurrencyType(i));
}

void CurrencyEngine::Step(CurrencyType currency) {
    double& shown = _currencies[size_t(currency)];
    double& added = _added[size_t(currency)];
    double& target = _targets[size_t(currency)];
    double rem = target - shown;
    double step = std::copysign(std::abs(added) / _speed * Time::Delta(), rem);
    const char* change = rem < 0 ? ".Reduced" : ".Added";
    CDebug::Log("[CurrencyEngine].", currency, change, " : ", added, ", Speed : ", _speed,
                ", Elapsed : ", Time::Delta(), ", Inc : ", step);

    bool isLast = std::abs(rem) <= std::abs(step);
    if (isLast) {
        shown = target = TrueAmount(currency).value_or(target);
        added = 0;
    } else {
        shown += step;
    }
    OnCurrencyChanged(shown, target - shown, currency);
    if (!isLast) return;
    const PlayerManager& player = G::Player();
    CDebug::Log("[CurrencyEngine].", currency, change, ".Player : Money[", player.Money(), "], VivUziv[",
                player.VivUziv(), "], Key[", player.Key(), "], Exp[", player.Exp(), "], TotalExp[",
                player.TotalExp(), "]");
}
