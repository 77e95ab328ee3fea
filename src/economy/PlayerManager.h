#pragma once

#include <memory>

#include "core/engine/AbstractEngine.h"
#include "core/records/CurrencyType.h"
#include "economy/IPurchasable.h"

class CharExpression;
class Reward;
struct PlayerDB;

// What the player owns. The amounts are kept in the save.
class PlayerManager : public AbstractEngine<PlayerManager> {
public:
    CLASS(PlayerManager, PlainEngine)

    PlayerManager();

    // The way to change an amount; `value` may be negative. Vivuziv and keys never fall below 0, and their
    // free part is spent first.
    void AddCurrencyValue(CurrencyType type, double value, CurrencySource source = CurrencySource::None);
    double GetCurrencyValue(CurrencyType type) const;  // -1 for those that are not asked for this way
    bool InsufficientCurrency(CurrencyType type, double value) const;

    // The value that was asked for, the amount before and after.
    Event<CurrencyType, double, double, double, CurrencySource> OnCurrencyAdded;
    Event<double, CurrencySource> OnFreeKeyAdded;  // before the change, as it was asked for

    // The new level, what it brought, and whether the next one is reached already.
    Event<int, std::vector<std::shared_ptr<Reward>>, bool> OnLevelUp;
    Event<CharExpression*> OnAvatarChanged;

    // After every attempt to buy: the item, whether it succeeded, and a message for the log.
    Event<IPurchasable&, bool, std::string> OnPurchase;

    double Money() const;
    double VivUziv() const;  // with the free ones
    double FreeVivUziv() const;
    double Key() const;  // with the free ones
    double FreeKey() const;
    double PlatinumKey() const;
    int InventoryToPlatinumKeyRequired() const;  // collected icons that make one
    double Exp() const;                          // towards the next level
    double TotalExp() const;                     // never falls
    double Energy() const;

    // What a new player is asked to agree to, before the game begins.
    bool ShowPrivacyAgreement() const;
    std::string PrivacyAgreement() const;
    bool PrivacyAgreementAccepted() const;
    void PrivacyAgreementAccepted(bool accepted);

    bool UseUpdate() const override { return true; }
    Engines Needs() override;

protected:
    void SetUp() override;

private:
    void Add(CurrencyType type, double value, CurrencySource source);
    void AddVivuziv(double value);
    void AddFreeVivuziv(double value);
    void AddKey(double value, CurrencySource source);
    void AddFreeKey(double value, CurrencySource source);

    std::shared_ptr<const PlayerDB> db;
};

namespace G {
PlayerManager& Player();
}
