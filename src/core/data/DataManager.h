#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "core/engine/AbstractEngine.h"

class Scheduler;
class Transaction;
struct ConfigData;
struct DeviceData;
struct UserData;

// The player's records: on the device every 3 seconds and whenever the game pauses, in the cloud every 5
// minutes and on demand.
class DataManager : public AbstractEngine<DataManager> {
public:
    CLASS(DataManager, PlainEngine)

    DataManager();
    ~DataManager();

    // Never none: defaults until the saved ones are read, which happens before OnInitialized.
    std::shared_ptr<::UserData> UserData;
    std::shared_ptr<::ConfigData> ConfigData;
    std::shared_ptr<::DeviceData> DeviceData;

    void Save();
    // Both also save on the device. The callback hears whether it worked, at once when it cannot even begin.
    void SaveToCloud(Callback<bool> callback = {});
    // Replaces UserData and ConfigData. Whoever remembers the former ones can go on with them until the game
    // restarts, but they are no longer saved.
    void LoadFromCloud(Callback<bool> callback = {});

    void AddTransaction(Transaction transaction);

    void Backup();   // a copy on the device, for the developer console
    void Restore();  // from that copy

    // For a sign-out: empties the device's store. Nothing is saved any more until the game restarts.
    void Reset(Action callback);
    void Clear();

    bool UseUpdate() const override { return true; }
    void PreInit() override;
    void InitializeEngine() override;
    void PauseEngine() override;

protected:
    double UpdateInterval() const override { return 0; }
    void UpdateEngine() override;
};
