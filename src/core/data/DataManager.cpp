/*
 * Reads three records from the device's store, writes them back on a timer and at every pause, and
 * works through queued transactions. InitializeEngine loads first, then sets canSave, and only
 * then starts the schedulers, so that defaults never replace saved records. Reset takes canSave
 * away again, and loadInProcess holds back Save while it is set. Backups lie in the same store
 * under the same keys with a suffix, and serve both Restore and a Load that finds nothing usable.
 */
#include "core/data/DataManager.h"

#include "accounts/UserManager.h"
#include "core/data/SaveDataManager.h"
#include "core/engine/CDebug.h"
#include "core/engine/G.h"
#include "core/records/save/ConfigData.h"
#include "core/records/save/DeviceData.h"
#include "core/records/save/ReadSave.h"
#include "core/records/save/UserData.h"
#include "core/util/Scheduler.h"
#include "platform/app/Application.h"
#include "platform/base/Time.h"

REGISTER_CLASS(DataManager)

DataManager& G::Data() {
    return DataManager::Instance();
}

// Keys of the device's store.
static const std::string UserKey = "UserData", ConfigKey = "ConfigData", DeviceKey = "DeviceData";
static const std::string Backed = ".BAK";

DataManager::DataManager()
    : UserData(std::make_shared<::UserData>()),
      ConfigData(std::make_shared<::ConfigData>()),
      DeviceData(std::make_shared<::DeviceData>()) {
    // Heard after all engines were paused, which may have changed the records.
    Application::OnPause() += {this, &DataManager::OnApplicationPause};
    // Quitting is handled as a pause, so it writes and flushes in the same way.
    Application::OnQuit() += {this, [this] { OnApplicationPause(true); }};
}

DataManager::~DataManager() = default;

// ---- Log

static std::string Line(const std::string& message) {
    std::string user = G::User().Initialized() ? G::User().UserID() : "None";
    return "[DataManager].User[" + user + "]." + message.substr(0, 300);
}

void DataManager::Log(const std::string& message) {
    CDebug::LogAs(CDebug::LogType::engine, Line(message));
}

// A record's text is long and belongs to the player alone.
template <class Record>
void DataManager::LogRecord(const std::string& label, const Record& record) {
    // Asked before WriteJson, so without the debug log the long text is not even built.
    if (CDebug::IsUsingDebugLog()) Log(label + WriteJson(record));
}

void DataManager::LogError(const std::string& message) {
    CDebug::LogError(Line(message));
}

// ---- Reading

void DataManager::InitializeEngine() {
    if (Initialized()) return;
    Load(ConfigData, ConfigKey);
    if (!Load(UserData, UserKey)) SetCloudUnseen(true);
    Load(DeviceData, DeviceKey);
    canSave = true;
    StartSchedulers();
    // Records that were just created or recovered replace the stored ones at once, without waiting
    // for the timer.
    Save();
    Super::InitializeEngine();
}

// The next save writes over the damaged one.
static std::string KeepAside(const std::string& key, const std::string& text) {
    std::string aside;
    // Looks for a free name, so earlier copies survive: if ".Damaged-1" is taken, the text goes to
    // ".Damaged-2".
    for (int number = 1; aside.empty() || G::Save().HasKey(aside); ++number)
        aside = key + ".Damaged-" + std::to_string(number);
    G::Save().SetString(aside, text, true);
    return aside;
}

// As far as it can be read; none when there is nothing.
template <class Record>
static std::shared_ptr<Record> Read(const std::string& key) {
    std::string text = G::Save().GetString(key);
    if (text.empty()) return nullptr;
    auto record = std::make_shared<Record>();
    try {
        // There are three outcomes. True returns the whole record, false goes on with the part
        // that could be read, and an exception drops the record. The last two keep the original
        // text aside.
        if (ReadSave(text, *record)) return record;
    } catch (const JsonError&) {
        record = nullptr;
    }
    CDebug::LogError("[DataManager].", key, " is damaged and was kept as ", KeepAside(key, text));
    return record;
}

// False when the saved record is lost and a new one takes its place.
template <class Record>
bool DataManager::Load(std::shared_ptr<Record>& record, const std::string& key) {
    std::shared_ptr<Record> saved = Read<Record>(key);
    // The backup is tried only if the main key gave no record at all; a partly read one is
    // preferred to it.
    if (!saved) saved = Read<Record>(key + Backed);
    Log((saved ? "Load " : "Create new ") + key);
    Replace(record, saved ? saved : std::make_shared<Record>());
    LogRecord("CONTENT : ", *record);
    // An empty store counts as success, since a first start has lost nothing. False needs saved
    // text that gave no record, and no usable backup either.
    return saved || G::Save().GetString(key).empty();
}

void DataManager::Restore() {
    auto user = Read<::UserData>(UserKey + Backed);
    auto config = Read<::ConfigData>(ConfigKey + Backed);
    auto device = Read<::DeviceData>(DeviceKey + Backed);
    // All three are read before one is replaced, so a missing or unreadable backup leaves the
    // current records as they were.
    if (!user || !config || !device) {
        Log("There is no whole backup");
        return;
    }
    Replace(UserData, user);
    Replace(ConfigData, config);
    Replace(DeviceData, device);
    Save();
    Log("Restored...");
}

// ---- Writing

void DataManager::StartSchedulers() {
    // Initialization can run again after ResetEngine, and timers left from before would save
    // twice.
    schedulers.clear();
    schedulers.push_back(std::make_unique<Scheduler>("LocalSave", 3, Action(this, &DataManager::Save)));
    schedulers.push_back(
        std::make_unique<Scheduler>("CloudSave", 300, Action(this, [this] { SaveToCloud(); })));
    for (const auto& scheduler : schedulers) scheduler->Start();
}

void DataManager::Save() {
    if (!canSave)
        CDebug::LogWarning("[DataManager].Save aborted because no user data");
    else if (!loadInProcess)
        Write();
}

void DataManager::Write() {
    G::Save().SetData(UserKey, *UserData);
    G::Save().SetData(ConfigKey, *ConfigData);
    G::Save().SetData(DeviceKey, *DeviceData);
}

// The phone may end a paused game without another word: all must be on the disk when this returns.
void DataManager::OnApplicationPause(bool paused) {
    if (!paused) return;
    // Calls Write and not Save, so a load in progress does not hold it back. The flush below
    // happens even without canSave, as earlier writes may still be waiting.
    if (canSave) Write();
    Preferences::FlushAndWait();
}

void DataManager::ResetEngine() {
    Save();  // the next initialization reads the records again
    Super::ResetEngine();
}

void DataManager::Backup() {
    G::Save().SetData(UserKey + Backed, *UserData);
    G::Save().SetData(ConfigKey + Backed, *ConfigData);
    G::Save().SetData(DeviceKey + Backed, *DeviceData);
    LogRecord("Save[" + DeviceKey + Backed + "] : ", *DeviceData);
}

void DataManager::Reset(Action callback) {
    Log("Reset");
    canSave = false;  // a save that is already on its way would bring the records back
    schedulers.clear();
    Clear();
    // Called last, when the timers are gone and the store is empty.
    callback();
}

// Empties the store but leaves the records in memory and canSave alone, so after a bare Clear the
// next Save writes them back. Reset prevents that.
void DataManager::Clear() {
    Log("Clear");
    G::Save().Reset();
}

// ---- Every frame

void DataManager::UpdateEngine() {
    for (const auto& scheduler : schedulers) scheduler->Update(Time::Delta());
    // One transaction per update at most, and none while a save is in process.
    if (!transactions.empty() && !saveInProcess) ProcessTransaction();
}

void DataManager::AddTransaction(Transaction transaction) {
    transactions.push_back(std::move(transaction));
}

void DataManager::ProcessTransaction() {
    Log("ProcessingTransaction...");
    // Taken off the queue before it runs, so it is not repeated whatever comes of it, and it may
    // add further transactions itself.
    Transaction next = std::move(transactions.front());
    transactions.pop_front();
    Guarded("a transaction", [&] { next.Processing(); });
    // Three transactions in a row lead to one cloud save, after the third.
    if (transactions.empty()) SaveToCloud();
}
