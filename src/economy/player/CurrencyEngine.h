#pragma once

#include <vector>

#include "core/engine/AbstractEngine.h"
#include "core/records/CurrencyType.h"

// Animates the balances on the screen: they count up or down to what the player has.
class CurrencyEngine : public AbstractEngine<CurrencyEngine> {
public:
    CLASS(CurrencyEngine, PlainEngine)

    // The amount to show, and what is missing to the true one. Raised in every frame while an amount counts;
    // the last time nothing is missing.
    Event<double, double, CurrencyType> OnCurrencyChanged;
    // How far the amount to show is still below the true one.
    double Missing(CurrencyType type) const { return _targets[size_t(type)] - _currencies[size_t(type)]; }

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;
    Engines StartsAfter() override;
    void PreInit() override;

protected:
    void Begin() override;  // shows the true amounts immediately
    double UpdateInterval() const override { return 0; }
    void UpdateEngine() override;

private:
    using Amounts = std::vector<double>;  // one for each currency
    static Amounts Nothing() { return Amounts(EnumOf<CurrencyType>().Entries().size()); }

    void OnCurrencyAdded(CurrencyType currency, double value, double previous, double current,
                         CurrencySource source);
    void Count(CurrencyType currency, double value);
    void Step(CurrencyType currency);

    Amounts _currencies = Nothing();  // as shown
    Amounts _targets = Nothing();     // what they count up or down to
    Amounts _added = Nothing();       // by all changes since the count began
    double _speed = 2;                // seconds that a count takes
};

namespace G {
CurrencyEngine& Currency();
}
