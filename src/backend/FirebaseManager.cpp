#include "backend/FirebaseManager.h"

#include "backend/RemoteConfig.h"
#include "core/config/IGameConfig.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/MainThread.h"
#include "core/engine/MainThreadJob.h"
#include "platform/app/Application.h"
#include "platform/services/Services.h"

REGISTER_CLASS(FirebaseManager)

FirebaseManager& G::Firebase() {
    return FirebaseManager::Instance();
}

Engines FirebaseManager::Needs() {
    return {&G::EventQueue()};
}

void FirebaseManager::PreInit() {
    Super::PreInit();
    _urlJob = MainThreadJob::CreateJob("GetDownloadUrl", 10, false);
    currentAppVersion = Application::Version();
}

// ---- The start: each step leads to the next one

void FirebaseManager::SetUp() {
    ReadyLater();
    G::EventQueue().Subscribe(*this);
    CheckDependencies();
}

void FirebaseManager::CheckDependencies() {
    Services::SignIn().CheckDependencies({this, &FirebaseManager::OnDependenciesChecked});
}

void FirebaseManager::OnDependenciesChecked(std::string status) {
    if (status != "Available") {
        LogError("Failed to create FirebaseApp : ", status);
        return TryLater(&FirebaseManager::CheckDependencies);
    }
    Log("Dependency check completed...");
    _pause.Reset();
    FetchSettings();
}

void FirebaseManager::FetchSettings() {
    Services::Config().Fetch(0_s, {this, &FirebaseManager::OnSettingsFetched});
}

void FirebaseManager::OnSettingsFetched(ServiceResult result) {
    Log::Line("REMOTE IS DONE");
    if (!result.Succeeded()) return OnSettingsFailed("FetchAsync", result);
    Services::Config().Activate({this, &FirebaseManager::OnSettingsActivated});
}

void FirebaseManager::OnSettingsActivated(ServiceResult result) {
    if (!result.Succeeded()) return OnSettingsFailed("ActivateAsync", result);
    Log::Line("FirebaseRemoteConfig.FetchAsync.Completed !!!");
    Services::Config().EnsureInitialized({this, &FirebaseManager::OnSettingsReady});
}

void FirebaseManager::OnSettingsReady(ServiceResult result) {
    if (!result.Succeeded()) return OnSettingsFailed("EnsureInitializedAsync", result);
    std::string environment = FindEnvironment();
    if (!environment.empty()) return UseEnvironment(environment);

    LogError("Current Version need to update for initialize Firebase Remote Config : ", currentAppVersion);
    Tell("OnNeedUpdate");
}

// The second time the settings of an earlier run will do, if they know this version of the game.
void FirebaseManager::OnSettingsFailed(const char* step, const ServiceResult& result) {
    LogError(step, " failed : ", Reason(result));
    std::string environment = std::exchange(_hasFetchFailed, true) ? FindEnvironment() : "";
    if (environment.empty())
        TryLater(&FirebaseManager::FetchSettings);
    else
        UseEnvironment(environment);
}

void FirebaseManager::TryLater(void (FirebaseManager::*step)()) {
    if (MainThread* thread = MainThread::Instance()) thread->ExecuteAsync({this, step}, _pause.Next());
}

// The settings say which version of the game runs in which environment.
std::string FirebaseManager::FindEnvironment() const {
    const std::pair<const char*, const char*> environments[] = {
        {"_production", "Production"}, {"_staging", "Staging"}, {"_development", "Development"}};
    for (const auto& [key, environment] : environments)
        if (GetRemoteValue(G::GameConfig().RemoteConfigID() + key) == currentAppVersion) return environment;
    return "";
}

void FirebaseManager::UseEnvironment(const std::string& environment) {
    RemoteConfig::Instance().Load(environment);
    Log("Remote Config Initialization Completed... [", environment, "] configuration will be used...");

    Services::Messaging().Register();
    Ready();
}

std::string FirebaseManager::GetRemoteValue(const std::string& key) const {
    std::string value = Services::Config().GetText(key);
    bool holdsSecrets = key.ends_with("_config_list");
    Log("GetRemoteValue[", key, " : ", holdsSecrets ? "" : value, "]");
    return value;
}

std::string FirebaseManager::Reason(const ServiceResult& result) {
    return result.IsCancelled() ? "Canceled..." : result.Error();
}

// ---- Events

// Others hear of it at the queue's next turn.
void FirebaseManager::Tell(const char* event, Variants params) {
    G::EventQueue().CallEvent(StaticClass(), event, std::move(params));
}

bool FirebaseManager::Accept(const ClassInfo& eventType) {
    return eventType == StaticClass();
}

void FirebaseManager::OnEventCalled(EventItem& item) {
    Variants params = item.EventParams;
    params.resize(2);
    User user = params[0].GetOr(User());
    SocialAccountSave account = params[1].GetOr(SocialAccountSave());

    if (item.EventName == "OnNeedUpdate") OnNeedUpdate();
    if (item.EventName == "OnLoggedOn") OnLoggedOn(user);
    if (item.EventName == "OnLoggedOut") OnLoggedOut(user);
    if (item.EventName == "OnConnected") OnConnected(user, account);
    if (item.EventName == "OnDisconnected") OnDisconnected(user, account);
    if (item.EventName == "OnAuthFailed") OnAuthFailed(params[0].GetOr(std::string()), account);
    if (item.EventName == "OnConnectCancelled") OnConnectCancelled(account);
    if (item.EventName == "OnAccountTaken") OnAccountTaken(account);
    if (item.EventName == "OnGuestLoginFailed") OnGuestLoginFailed();
}

// Also part of lines that are always written, so who plays is shown to developers alone.
std::string FirebaseManager::ToText() const {
    if (!CDebug::IsUsingDebugLog()) return ClassName();
    return ClassName() + "." + GetString(Services::SignIn().CurrentUser());
}
