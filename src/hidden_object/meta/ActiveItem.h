#pragma once

#include "core/records/db/LevelRows.h"
#include "core/util/Timer.h"
#include "economy/player/IPurchasable.h"
#include "economy/rewards/Requirement.h"
#include "platform/text/Rounding.h"
#include "saves/DataManager.h"

// Something that works for a while once it is switched on. The event that it names goes out when it begins
// and when it ends, with true or false and the item itself.
class ActiveItem : public RefTarget, public IPurchasable {
public:
    explicit ActiveItem(std::shared_ptr<const ActiveItemDB> row);

    int ID() const { return row->Id; }
    std::string Name() const override;                 // in the player's language
    double Duration() const { return row->Duration; }  // seconds; 0: until it is stopped
    const std::string& Trigger() const { return row->Trigger; }
    double Price() const override { return row->Price; }
    ::CurrencyType CurrencyType() const override { return row->CurrencyType; }
    const std::string& EventHandler() const { return row->EventHandler; }
    int InitNumOfItem() const { return row->InitNumOfItem; }
    const std::string& ImageName() const { return row->ImageName; }

    bool Activated() const { return save->Activated; }
    bool Completed() const { return save->Completed; }
    int NumOfItem() const { return save->NumOfItem; }  // that the player has
    bool Bought() const override { return save->Bought; }
    void SetBought(bool bought) override { save->Bought = bought; }
    ActiveItemSave& Save() const { return *save; }

    bool Durable() const { return CurrentDuration > 0; }
    int CurrentValue() const;
    double GetDurationMinutes() const { return Duration() / 60; }
    double GetDurationHours() const { return Duration() / 3600; }
    std::string GetDurationText() const;  // "1.5 hours"

    void Activate();
    void Stop();
    void Update();
    void Reset();
    void AddDuration(double seconds);  // switches it on when it is not
    void OnBuy() override { save->NumOfItem = SaturatingAdd(NumOfItem(), 1); }
    std::string ToString() const override;

    double CurrentDuration = 0;                          // of the next use
    std::shared_ptr<ExpressionRequirement> Requirement;  // switches it on by itself; often null
    Timer ActiveTimer;

private:
    void SaveTimer();
    void PostEvent(bool begins);

    std::shared_ptr<const ActiveItemDB> row;
    std::shared_ptr<ActiveItemSave> save;
};
