#pragma once

#include <deque>
#include <memory>
#include <utility>
#include <vector>

#include "core/engine/AbstractEngine.h"
#include "core/engine/CDebug.h"
#include "core/records/save/UserData.h"
#include "saves/Transaction.h"

class CloudUser;
class Scheduler;
struct APIResult;
template <class T>
struct APIResponse;
struct CloudData;
struct ConfigData;
struct DeviceData;

// Autosave and cloud save of the player's records: on the device every 3 seconds and whenever the game
// pauses, in the cloud every 5 minutes and on demand.
//
// Conflict resolution, after the player was on another device: the save wins in which more was played
// (UserData::IsAheadOf), and the cloud's when they are equal. Until the server has said what it holds,
// nothing is uploaded.
//
// The device may have a save of this player among the ArchivedSaves, too. When it knows none, because another
// player signs in or the record was damaged, what stands in its place does not count.
//
// Purchases and gifts that only the other saves contain are merged into the one that wins.
class DataManager : public AbstractEngine<DataManager> {
public:
    CLASS(DataManager, PlainEngine)

    DataManager();
    ~DataManager();

    // Never null: defaults until the saved ones are read, which happens before OnInitialized. The saved
    // ConfigData is there after PreInit already, as engines that come first ask for the language.
    std::shared_ptr<::UserData> UserData;
    std::shared_ptr<::ConfigData> ConfigData;
    std::shared_ptr<::DeviceData> DeviceData;

    CloudUser* user = nullptr;  // null until the sign-in is there

    void Save();
    Event<> OnSaving;  // on the device: the last chance to add what belongs to it
    // False until the records are read, and while others take their place, which ends with a restart: what
    // changes then is lost.
    bool KeepsChanges() const { return canSave && !_loadInProcess; }
    // Also saves on the device. The callback hears whether it worked, synchronously when it cannot even
    // begin: while another request is under way, and while it is not known who plays.
    void SaveToCloud(Callback<bool> callback = {});
    Event<std::vector<std::string>> OnReceiptsInCloud;  // their IDs, of the save that is there now
    // Replaces UserData and ConfigData, on the device first. True: the game has to restart, and saves nothing
    // until then. False: there was nothing to load, or no room for it, and nothing has changed.
    void LoadFromCloud(Callback<bool> callback = {});
    bool beginsAnew = false;  // what was loaded is a new save: the player's own is on another device alone

    // Whether the cloud may hold a save that the device knows nothing of. It is remembered until the server
    // has answered a load, if need be in a later run.
    static bool IsCloudLoadPending();
    static void SetCloudLoadPending();  // nor does the device know the player's save
    // The device's own may be ahead. False: it has no room to remember that, and a later start would go on
    // with the wrong save.
    bool SetPlayedElsewhere();

    // A queue: one is carried out in each frame, but none during an upload to the cloud. The last one is
    // followed by such a save.
    //
    // A mere charge is for something that the player has already, so it is saved until then, and belongs to
    // this save alone. A transaction that brings something is forgotten when the game ends first, or when
    // another save takes the place of this one: nothing is paid, and nothing given.
    void AddTransaction(Transaction transaction);
    Event<const Transaction&> OnTransaction;   // its turn has come: the player pays, and gets it
    double Owed(CurrencyType currency) const;  // by those that wait: it is spent already

    void Backup();   // a copy on the device, for the developer console
    bool Restore();  // from that copy. True: the game has to restart, as after a load

    // For a sign-out: empties the device's store. Nothing is saved any more until the game restarts.
    void Reset(Action callback);
    void Clear();        // all but what ArchivedSaves hold
    void ArchiveSave();  // before that, for the player's next sign-in

    bool UseUpdate() const override { return true; }
    void PreInit() override;
    void ResetEngine() override;

protected:
    void SetUp() override;
    double UpdateInterval() const override { return 0; }
    void UpdateEngine() override;

private:
    // On the device

    // As far as it can be read. What could not be read whole is kept aside.
    template <class Record>
    struct Saved {
        std::shared_ptr<Record> record;  // null when there is nothing to read
        bool isWhole = true;
        bool CanReplace() const { return record && isWhole; }
    };
    template <class Record>
    static Saved<Record> Read(const std::string& key);
    // False when the saved record could not be read whole.
    template <class Record>
    bool Load(std::shared_ptr<Record>& record, const std::string& key, const char* loadLine,
              const char* createLine);
    bool ReplaceSave(const CloudData& save);
    void StartSchedulers();
    void Write(const std::string& keyEnding = "");
    void OnApplicationPause(bool paused);
    void ProcessTransaction();
    void TakeUpDebts();  // of the save that has just come, instead of what was queued

    // In the cloud (DataManagerCloud.cpp)
    std::string UserID() const;
    bool CanUpload() const;
    void Upload();
    void RequestCloudSave();
    void OnLoadResponse(const APIResponse<CloudData>& response);
    void CheckWhoIsAhead();
    void RememberCloudIsAhead();  // unless the disk keeps up with it
    void FetchReceipts();
    void OnDeviceSaved();
    CloudData ResolveConflict(const CloudData& inCloud);

    template <class... Parts>
    static void Log(const Parts&... parts) {
        if (CDebug::IsUsingDebugLog() && CDebug::IsEnableLogEngine())
            CDebug::Log(Line(CDebug::Join(parts...)));
    }
    static void LogFailure(const std::string& action, const APIResult& response);
    static std::string Line(const std::string& message);

    std::vector<std::unique_ptr<Scheduler>> _schedulers;
    struct Queued {
        Transaction transaction;
        std::shared_ptr<DebtSave> debt;  // null when it brings something
    };
    std::deque<Queued> _listTransaction;
    bool canSave = false;       // from the moment the records are read until others are to take their place
    bool isCloudAhead = false;  // the disk refused when the cloud received the latest save
    bool _saveInProcess = false, _loadInProcess = false;  // in the cloud
    Callback<bool> onSaved;
    Event<bool> onLoaded;
};

namespace G {
DataManager& Data();
}
