#pragma once

#include "core/engine/AbstractEngine.h"
#include "core/records/CurrencyType.h"

struct PlayerDB;
struct PlayerSave;

// What the player owns. The amounts are kept in the save.
class PlayerManager : public AbstractEngine<PlayerManager> {
public:
    CLASS(PlayerManager, PlainEngine)

    // The way to change an amount; `value` may be negative. Keys and Vivuziv never fall below 0, and their
    // free part is spent first.
    void AddCurrencyValue(CurrencyType type, double value, CurrencySource source = CurrencySource::None);
    double GetCurrencyValue(CurrencyType type) const;  // -1 for a type that has no readable amount
    bool InsufficientCurrency(CurrencyType type, double value) const;

    // The currency, the value that was asked for, the amount before and after.
    Event<CurrencyType, double, double, double, CurrencySource> OnCurrencyAdded;

    double Money() const;
    double VivUziv() const;  // with the free ones
    double FreeVivUziv() const;
    double Key() const;  // with the free ones
    double FreeKey() const;
    double PlatinumKey() const;
    double Exp() const;       // towards the next level
    double TotalExp() const;  // never falls
    double Energy() const;
    double Lifes() const;
    int Advertisement() const;
    int Level() const;

    bool UseUpdate() const override { return true; }
    void PreInit() override;
    void InitializeEngine() override;

private:
    void Add(CurrencyType type, double value);

    const PlayerDB* db = nullptr;
    PlayerSave* saveData = nullptr;
};
