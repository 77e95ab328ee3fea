#include "saves/DataManager.h"

#include <algorithm>

#include "backend/records/CloudSave.h"
#include "core/engine/CDebug.h"
#include "core/records/save/ConfigData.h"
#include "core/records/save/DeviceData.h"
#include "core/records/save/ReadSave.h"
#include "core/records/save/UserData.h"
#include "core/util/Scheduler.h"
#include "platform/app/Application.h"
#include "platform/base/Time.h"
#include "platform/data/Locales.h"
#include "platform/data/Preferences.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Utf8.h"
#include "saves/ArchivedSaves.h"
#include "saves/CloudUser.h"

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
    Application::OnQuit() += {this, [this] { OnApplicationPause(true); }};
}

DataManager::~DataManager() = default;

std::string DataManager::Line(const std::string& message) {
    std::string user = G::Data().UserID();
    return "[DataManager].User[" + (user.empty() ? "None" : user) + "]." + message.substr(0, 300);
}

std::string DataManager::UserID() const {
    return user ? user->UserID() : "";
}

// ---- Reading

void DataManager::PreInit() {
    Super::PreInit();
    bool isNew = !Preferences::Has(ConfigKey);
    Load(ConfigData, ConfigKey, "Load ConfigData", "Create new ConfigData");
    // New players have to agree to something before they can choose a language.
    if (isNew) ConfigData->Lang = Utf8::ToUpper(Locales::Selected().code);
}

// A new game begins where the player is.
static void SetHomeZone(::UserData& user) {
    bool isKnown = FindRow(user.StatisticSaveList, &StatisticSave::Key, "HomeZone") != nullptr;
    double& zone = user.GetStatisticSave("HomeZone")->Value;
    const DateTime utc = DeviceClock::UtcNow();
    if (!isKnown) zone = double((DeviceClock::ToLocal(utc) - utc).ticks);
    ODateTime::SetHomeZone(TimeSpan(int64_t(zone)));
}

void DataManager::SetUp() {
    bool isWhole = Load(UserData, UserKey, "load user data", "create new user data");
    SetHomeZone(*UserData);
    if (!isWhole) SetCloudLoadPending();
    TakeUpDebts();
    Load(DeviceData, DeviceKey, "Load DeviceData", "Create new DeviceData");
    // A device whose own record is lost would be taken for a new one, which signs its player out.
    if (!isWhole || !UserData->User.UserId.empty() || Preferences::WereDamaged())
        DeviceData->FirstTimeLogin = false;
    CheckWhoIsAhead();
    canSave = true;
    StartSchedulers();
    Save();
}

template <class Record>
DataManager::Saved<Record> DataManager::Read(const std::string& key) {
    if (!Preferences::Has(key)) return {};
    Saved<Record> saved{std::make_shared<Record>()};
    try {
        saved.isWhole = ReadSave(Preferences::GetText(key), *saved.record);
    } catch (const JsonError&) {
        saved = {nullptr, false};
    }
    if (!saved.isWhole)
        CDebug::LogError("[DataManager].", key, " is damaged and was kept as ",
                         ArchivedSaves::KeepDamaged(key));
    return saved;
}

template <class Record>
bool DataManager::Load(std::shared_ptr<Record>& record, const std::string& key, const char* loadLine,
                       const char* createLine) {
    if (Preferences::Has(key)) Log(loadLine);
    auto [saved, isWhole] = Read<Record>(key);
    if (!saved && !isWhole) saved = Read<Record>(key + Backed).record;
    if (!saved) Log(createLine);
    record = saved ? saved : std::make_shared<Record>();
    Log(key, " loaded...");
    Log("CONTENT : ", *record);
    return isWhole;
}

bool DataManager::Restore() {
    auto isKept = [](const std::string& key) { return Preferences::Has(key + Backed); };
    Log("Exists[UserData.BAK : ", isKept(UserKey), ", ConfigData.BAK : ", isKept(ConfigKey),
        ", DeviceData.BAK : ", isKept(DeviceKey), "]");
    auto user = Read<::UserData>(UserKey + Backed);
    auto config = Read<::ConfigData>(ConfigKey + Backed);
    auto device = Read<::DeviceData>(DeviceKey + Backed);
    if (!user.CanReplace() || !config.CanReplace() || !device.CanReplace()) return false;
    // It counts as the later one now, or the server would bring back the one that it replaces.
    user.record->GetStatisticSave(::UserData::LinesRead)->Value =
        UserData->Player.TotalExp + UserData->GetStatisticSave(::UserData::LinesRead)->Value + 1;
    Preferences::SetRecord(DeviceKey, *device.record);
    if (!ReplaceSave({config.record, user.record})) return Save(), false;
    DeviceData = device.record;
    Log("Restored...");
    return true;
}

// The engines have rows of the former save, so nothing is saved until they begin anew. False when the disk
// refuses: the former one is to stay.
bool DataManager::ReplaceSave(const CloudData& save) {
    Preferences::SetRecord(UserKey, *save.UserData);
    if (save.ConfigData) Preferences::SetRecord(ConfigKey, *save.ConfigData);
    if (!Preferences::FlushAndWait()) return false;
    OnDeviceSaved();
    canSave = false;
    UserData = save.UserData;
    if (save.ConfigData) ConfigData = save.ConfigData;
    return true;
}

// ---- Writing

void DataManager::StartSchedulers() {
    Log("LoadSchedulers");
    _schedulers.clear();
    _schedulers.push_back(std::make_unique<Scheduler>("LocalSave", 3, Action(this, &DataManager::Save)));
    _schedulers.push_back(
        std::make_unique<Scheduler>("CloudSave", 300, Action(this, [this] { SaveToCloud(); })));
    for (const auto& scheduler : _schedulers) scheduler->Start();
}

void DataManager::Save() {
    if (!canSave)
        CDebug::LogWarning(Line("Save aborted because no user data"));
    else if (!_loadInProcess)
        Write();
}

// One flush for all, so that they reach the disk together or not at all.
void DataManager::Write(const std::string& keyEnding) {
    OnSaving();
    OnDeviceSaved();  // the latest time
    Preferences::SetRecord(UserKey + keyEnding, *UserData);
    Preferences::SetRecord(ConfigKey + keyEnding, *ConfigData);
    Preferences::SetRecord(DeviceKey + keyEnding, *DeviceData);
    Preferences::Flush();
}

// The phone may end a paused game without another word: all must be on the disk when this returns. And the
// player may go on with another device.
void DataManager::OnApplicationPause(bool paused) {
    if (!paused) return;
    SaveToCloud();
    if (canSave && _loadInProcess) Write();  // which holds up all other saves
    Preferences::FlushAndWait();
    OnDeviceSaved();
    if (_saveInProcess) RememberCloudIsAhead();  // the response may find no game any more
}

void DataManager::ResetEngine() {
    Save();  // the next initialization reads the records again
    Super::ResetEngine();
}

void DataManager::Backup() {
    Write(Backed);
    Log("Save[DeviceData.BAK] : ", *DeviceData);
}

void DataManager::Reset(Action callback) {
    Log("Reset");
    for (const auto& scheduler : _schedulers) scheduler->Stop();
    canSave = false;  // a save that is already on its way would bring the records back
    Clear();
    callback();
}

void DataManager::Clear() {
    Log("Clear");
    for (const std::string& key : Preferences::Keys())
        if (!ArchivedSaves::Holds(key)) Preferences::Delete(key);
    Preferences::Flush();
}

// ---- Every frame

void DataManager::UpdateEngine() {
    if (!canSave) return;
    for (const auto& scheduler : _schedulers) scheduler->Update(Time::Delta());
    if (!_listTransaction.empty() && !_saveInProcess && OnTransaction.HasSubscribers()) ProcessTransaction();
}

void DataManager::AddTransaction(Transaction transaction) {
    std::shared_ptr<DebtSave> debt;
    if (transaction.IsMereCharge()) {
        debt = std::make_shared<DebtSave>(DebtSave{transaction.Currency(), transaction.Price()});
        UserData->Player.Debts.push_back(debt);
    }
    _listTransaction.push_back({std::move(transaction), debt});
}

double DataManager::Owed(CurrencyType currency) const {
    double owed = 0;
    for (const Queued& queued : _listTransaction)
        if (queued.transaction.Currency() == currency) owed -= std::min(queued.transaction.Price(), 0.0);
    return owed;
}

void DataManager::TakeUpDebts() {
    _listTransaction.clear();
    for (const std::shared_ptr<DebtSave>& debt : UserData->Player.Debts)
        _listTransaction.push_back({Transaction(debt->CurrencyType, debt->Value), debt});
}

void Transaction::Processing() const {
    G::Data().OnTransaction(*this);
}

void DataManager::ProcessTransaction() {
    Log("ProcessingTransaction...");
    Queued next = std::move(_listTransaction.front());
    _listTransaction.pop_front();
    std::erase(UserData->Player.Debts, next.debt);
    TryRun("a transaction", [&] { next.transaction.Processing(); });
    if (_listTransaction.empty()) SaveToCloud();
}
