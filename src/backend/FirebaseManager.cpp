/*
 * Starts the services and passes their events on to the subscribers. The start is a chain of
 * callbacks: check the dependencies, fetch the settings, activate them, wait until they can be
 * read, then find the environment whose version equals that of the game. UseEnvironment ends it
 * with Ready; if no environment fits, OnNeedUpdate is posted and the engine stays uninitialized.
 * PostEvent and OnEventCalled are the two ends of the event queue, so each event's name and the
 * order of its parameters must agree in both.
 */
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

// SetUp subscribes to the event queue, which therefore has to be there first.
Engines FirebaseManager::Dependencies() {
    return {&G::EventQueue()};
}

void FirebaseManager::PreInit() {
    Super::PreInit();
    _urlJob = MainThreadJob::CreateJob("GetDownloadUrl", 10, false);
    // Must be known before the settings arrive, because FindEnvironment compares it with them.
    currentAppVersion = Application::Version();
}

// ---- The start: each step leads to the next one

void FirebaseManager::SetUp() {
    Log("Try to initialize FirebaseManager... : ", Initialized(), ", _firebaseInitialized : ", Initialized());
    // The engine is not initialized when SetUp returns; that waits for Ready in UseEnvironment.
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
        return RetryWithBackoff(&FirebaseManager::CheckDependencies);
    }
    Log("Firebase Instance : ", *this);
    Log("Dependency check completed...");
    // The retries of the settings share this backoff, and should not go on from the long waits of
    // a slow dependency check.
    _backoff.Reset();
    FetchSettings();
}

void FirebaseManager::FetchSettings() {
    Services::Config().Fetch(0_s, {this, &FirebaseManager::OnSettingsFetched});
}

void FirebaseManager::OnSettingsFetched(ServiceResult result) {
    Log::Info("REMOTE IS DONE");
    if (!result.Succeeded()) return OnSettingsFailed("FetchAsync", result);
    // Fetched values do not count until they are activated; until then the older ones are read.
    Services::Config().Activate({this, &FirebaseManager::OnSettingsActivated});
}

void FirebaseManager::OnSettingsActivated(ServiceResult result) {
    if (!result.Succeeded()) return OnSettingsFailed("ActivateAsync", result);
    Log::Info("FirebaseRemoteConfig.FetchAsync.Completed !!!");
    Services::Config().EnsureInitialized({this, &FirebaseManager::OnSettingsReady});
}

void FirebaseManager::OnSettingsReady(ServiceResult result) {
    if (!result.Succeeded()) return OnSettingsFailed("EnsureInitializedAsync", result);
    Log("Result : ", result.Succeeded());
    std::string environment = FindEnvironment();
    if (!environment.empty()) return UseEnvironment(environment);

    LogError("Current Version need to update for initialize Firebase Remote Config : ", currentAppVersion);
    PostEvent("OnNeedUpdate");
}

// The second time the settings of an earlier run will do, if they know this version of the game.
void FirebaseManager::OnSettingsFailed(const char* step, const ServiceResult& result) {
    LogError(step, " failed : ", result.IsCancelled() ? "Canceled..." : result.Error());
    // The exchange gives the former flag. At the first failure that is false, so the fetch is
    // tried again; from the second on, the stored settings are looked at. Nothing here resets the
    // flag, so it does not matter which of the three steps failed before.
    std::string environment = std::exchange(_hasFetchFailed, true) ? FindEnvironment() : "";
    if (environment.empty())
        RetryWithBackoff(&FirebaseManager::FetchSettings);
    else
        UseEnvironment(environment);
}

// The step runs later on the main thread, after a wait given by the backoff. Without a main thread
// there is no further attempt.
void FirebaseManager::RetryWithBackoff(void (FirebaseManager::*step)()) {
    if (MainThread* thread = MainThread::Instance()) thread->ExecuteAsync({this, step}, _backoff.Next());
}

// The settings say which version of the game runs in which environment.
std::string FirebaseManager::FindEnvironment() const {
    const std::string& id = G::GameConfig().RemoteConfigID();
    std::string production = GetRemoteValue(id + "_production"), staging = GetRemoteValue(id + "_staging"),
                development = GetRemoteValue(id + "_development");
    // The order decides when a version is listed twice. With production "1.1" and both staging and
    // development "1.2", version "1.2" runs in Staging.
    std::string environment = currentAppVersion == production    ? "Production"
                              : currentAppVersion == staging     ? "Staging"
                              : currentAppVersion == development ? "Development"
                                                                 : "";
    if (environment.empty()) return "";
    Log("Production [", production, "], Staging [", staging, "], Development [", development,
        "], environtment[", environment, "]");
    return environment;
}

void FirebaseManager::UseEnvironment(const std::string& environment) {
    // The settings are loaded before Ready, so that whoever waits for this engine finds them in
    // place.
    RemoteConfig::Instance().Load(environment);
    Log("Remote Config Initialization Completed... [", environment, "] configuration will be used...");

    const std::string& location = G::GameConfig().GetResourceURL();
    Log("initializeFirebaseComponent");
    Log("Setting up Firebase Storage : ", location);
    Log("_storage : ", location);
    Services::Messaging().Register();
    Ready();
}

std::string FirebaseManager::GetRemoteValue(const std::string& key) const {
    std::string value = Services::Config().GetText(key);
    // Such values are left out of the log, but the caller still gets them.
    bool holdsSecrets = key.ends_with("_config_list");
    Log("GetRemoteValue[", key, " : ", holdsSecrets ? "" : value, "]");
    return value;
}

void FirebaseManager::LogFailure(const char* step, const ServiceResult& result) {
    if (result.IsCancelled())
        LogError(step, " was canceled !!!");
    else
        LogError(step, " failed : ", result.Error());
}

// ---- Events

// Its subscribers get it at the queue's next turn.
void FirebaseManager::PostEvent(const char* event, Variants params) {
    // The class serves as the event's type, by which Accept picks this engine's own events from
    // the shared queue.
    G::EventQueue().CallEvent(StaticClass(), event, std::move(params));
}

bool FirebaseManager::Accept(const ClassInfo& eventType) {
    return eventType == StaticClass();
}

void FirebaseManager::OnEventCalled(EventItem& item) {
    Variants params = item.EventParams;
    // Events may carry fewer than two parameters, OnNeedUpdate none at all. Filling up the copy
    // with empty Variants makes both indices valid.
    params.resize(2);
    // GetOr falls back to a default when the parameter is missing or of another type. OnAuthFailed
    // has its text in first place, so the user is a default one there, and the text is read
    // separately.
    User user = params[0].GetOr(User());
    SocialAccountSave account = params[1].GetOr(SocialAccountSave());

    // The name posted selects the member of the same name. A new event needs a line here, or it is
    // dropped without notice.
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
std::string FirebaseManager::ToString() const {
    if (!CDebug::IsUsingDebugLog()) return ClassName();
    return ClassName() + "." + GetString(Services::SignIn().CurrentUser());
}
