#include "backend/FirebaseManager.h"
#include "backend/records/CloudSave.h"
#include "core/engine/CDebug.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/Preferences.h"
#include "saves/ArchivedSaves.h"
#include "saves/CloudUser.h"
#include "saves/DataManager.h"

static const std::string CloudLoadPendingKey = "CloudSaveUnseen";
// Its values. When unknown, the player's save is not the one on this device.
static constexpr int Unknown = 1, PlayedElsewhere = 2, UnknownAndPlayedElsewhere = 3;

static bool IsSaveUnknown() {
    int pending = Preferences::GetInt(CloudLoadPendingKey);
    return pending == Unknown || pending == UnknownAndPlayedElsewhere;
}

bool DataManager::IsCloudLoadPending() {
    return Preferences::Has(CloudLoadPendingKey);
}

void DataManager::SetCloudLoadPending() {
    Preferences::SetInt(CloudLoadPendingKey, Unknown);
    Preferences::Flush();
}

// While the disk refuses, only the cloud receives what is played. A file without content tells the next
// start, which may find room again, that the device is behind: an empty one can be made on most full disks.
static std::string CloudAheadFile() {
    return Folders::Persistent() + "/cloud-is-ahead";
}

void DataManager::CheckWhoIsAhead() {
    isCloudAhead = Files::Exists(CloudAheadFile());
    if ((isCloudAhead || Preferences::HaveLostChanges()) && !IsCloudLoadPending()) SetPlayedElsewhere();
}

void DataManager::RememberCloudIsAhead() {
    if (isCloudAhead || !Preferences::IsDiskRefusing()) return;
    isCloudAhead = TryRun("the cloud is ahead", [] { Files::Write(CloudAheadFile(), ""); });
}

void DataManager::OnDeviceSaved() {
    if (!isCloudAhead || IsCloudLoadPending() || Preferences::IsDiskRefusing()) return;
    isCloudAhead = !TryRun("the cloud is ahead no more", [] { Files::Delete(CloudAheadFile()); });
}

bool DataManager::SetPlayedElsewhere() {
    bool isUnknown = IsSaveUnknown();
    Preferences::SetInt(CloudLoadPendingKey, isUnknown ? UnknownAndPlayedElsewhere : PlayedElsewhere);
    if (Preferences::FlushAndWait()) return true;
    if (!isUnknown) RememberCloudIsAhead();
    return !isUnknown && isCloudAhead;
}

// Of an unreadable response the detail is the response itself: somebody's whole save.
void DataManager::LogFailure(const std::string& action, const APIResult& response) {
    bool isOwnText = response.ResponseCode != APIResult::Unreadable;
    CDebug::LogError(Line(action + " failed : " + response.ResponseDesc +
                          (isOwnText ? "\n" + response.ResponseDetail : "")));
}

// A save always names its user; without that it is only an empty record.
static bool HoldsSave(const APIResponse<CloudData>& response) {
    const std::shared_ptr<UserData>& data = response.MessageBody.UserData;
    return response.Succeeded() && data && !data->User.UserId.empty();
}

// ---- Saving

void DataManager::SaveToCloud(Callback<bool> callback) {
    Save();
    if (_saveInProcess || _loadInProcess) {
        Log("SaveToCloud in progress !!!");
        return callback(false);
    }
    if (!CanUpload()) return callback(false);
    _saveInProcess = true;
    onSaved = std::move(callback);
    Upload();
}

// New players are asked while the game is signed in already. Who refuses leaves no save in the cloud.
static bool HasAgreed(const UserData& save) {
    const std::shared_ptr<GameDB>& db = GameDB::Current();
    return save.Player.PrivacyAgreementAccepted || (db && !db->Player.ShowPrivacyAgreement);
}

bool DataManager::CanUpload() const {
    bool isKnown = user && user->IsKnown(), isRefreshing = user && user->IsRefreshing;
    Log("SaveToCloud[User.Initialized : ", isKnown, ", User.IsRefreshing : ", isRefreshing,
        "] continue : ", isKnown && !isRefreshing);
    if (isRefreshing) Log("Connecting in progress .....");
    if (IsCloudLoadPending()) Log("The cloud may hold a save that was never loaded");
    return canSave && user && user->IsLoggedOn() && !isRefreshing && user->MayUpload() &&
           !IsCloudLoadPending() && HasAgreed(*UserData);
}

// Whoever signs in at a network is noted before it is known whether that account is another player's. Then
// the guest's save stays behind, and must not keep that player's name and address.
static void ForgetNetworkAccounts(UserData& guest) {
    std::erase_if(guest.Player.Accounts, [](const auto& account) {
        return account->AccountType != EnumName(SocialAccountType::Tapfiliate);
    });
}

void DataManager::Upload() {
    CloudSaveRequest request;
    request.UserId = UserID();
    request.Data = {ConfigData, std::make_shared<::UserData>(*UserData)};
    if (UserData->User.IsGuestUser) ForgetNetworkAccounts(*request.Data.UserData);
    // The beginning of the save: no line is longer, and the whole of it can take a while.
    CDebug::LogNotice(
        Line(CDebug::Join("SaveToCloud User ID : [", request.UserId, "] : {\"Player\":", UserData->Player)));
    auto receipts = ListUtil::ToArray(UserData->Player.Receipts, [](const auto& each) { return each->Id; });
    auto onResponse = [this, receipts, userId = request.UserId,
                       isGuest = UserData->User.IsGuestUser](const APIResponse<void>& response) {
        bool isSaved = response.IsConfirmedSuccess();
        if (isSaved) {
            Log("Save to cloud success ...");
            RememberCloudIsAhead();
            // Nobody reaches a guest's save in the cloud once somebody else plays.
            if (!isGuest || userId == UserID()) OnReceiptsInCloud(receipts);
        } else if (response.ResponseCode == APIResult::ReceiptsMissing) {
            FetchReceipts();
        } else if (response.ResponseCode == APIResult::Outdated) {
            if (SetPlayedElsewhere() && user) user->LoginHere();  // which loads it
        } else {
            LogFailure("Save to cloud", response);
            if (user && response.ResponseCode == APIResult::Deleted) user->LoginHere();
        }
        // Until everybody has been told, no other one begins.
        TryRun("after a save to the cloud", [&] { std::exchange(onSaved, {})(isSaved); });
        _saveInProcess = false;
    };
    APITools::InvokeAPIAsync<void>(request, {this, onResponse});
}

// The save stays, as it has been played on; only what was bought or given elsewhere comes into it.
void DataManager::FetchReceipts() {
    CloudLoadRequest request;
    request.UserId = UserID();
    auto onResponse = [this, userId = request.UserId](const APIResponse<CloudData>& response) {
        if (userId != UserID() || !HoldsSave(response)) return;  // the next upload is refused again
        UserData->MergeReceipts(*response.MessageBody.UserData);
        SaveToCloud();
    };
    APITools::InvokeAPIAsync<CloudData>(request, {this, onResponse});
}

// ---- Loading

void DataManager::LoadFromCloud(Callback<bool> callback) {
    onLoaded += std::move(callback);
    if (_loadInProcess) {
        Log("LoadFromCloud in progress !!!");
        return;
    }
    Save();
    _loadInProcess = true;
    RequestCloudSave();
}

void DataManager::RequestCloudSave() {
    CloudLoadRequest request;
    request.UserId = UserID();
    Log("LoadFromCloud : ", request);
    auto onResponse = [this, userId = request.UserId](const APIResponse<CloudData>& response) {
        if (userId != UserID() && !UserID().empty())
            RequestCloudSave();  // for who plays now
        else
            OnLoadResponse(response);
    };
    APITools::InvokeAPIAsync<CloudData>(request, {this, onResponse});
}

void DataManager::OnLoadResponse(const APIResponse<CloudData>& response) {
    CloudData inCloud = HoldsSave(response) ? response.MessageBody : CloudData();
    // A refusal says nothing of what there is: the player asks again, and uploads nothing before. Nor is it
    // known before the login whether an account without a save is played elsewhere.
    bool isLoginAwaited = IsSaveUnknown() && !UserData->User.IsGuestUser && user && !user->MayUpload();
    bool isAnswered = canSave && (inCloud.UserData || (response.IsConfirmedSuccess() && !isLoginAwaited));
    PreferenceValues former = Preferences::GetAll();
    CloudData winner = isAnswered ? ResolveConflict(inCloud) : CloudData();
    bool isFound = winner.UserData != nullptr;
    if (response.Succeeded())
        Log("Load from cloud success ... : ", inCloud.UserData != nullptr);
    else
        LogFailure("Load from cloud", response);
    _loadInProcess = false;
    // In one flush with the save: a process that ends before it asks again, and one that ends later does not.
    if (isAnswered) Preferences::Delete(CloudLoadPendingKey);
    bool isLoaded = isFound && ReplaceSave(winner);
    if (isFound && !isLoaded) Preferences::SetAll(std::move(former));
    if (!isLoaded) Save();  // the present one may have taken over receipts
    Preferences::Flush();
    std::exchange(onLoaded, {})(isLoaded);
    if (user) user->IsRefreshing = false;
    Log("Load from cloud process completed..........");
    if (!isFound && inCloud.UserData) SaveToCloud();  // other devices are to go on with this one
}

// Who plays, and where, is known from the sign-in; what the cloud says of it is older.
static void SetPlayer(UserSave& user, const UserSave& present) {
    user.UserId = present.UserId;
    user.DeviceId = present.DeviceId;
    user.IsGuestUser = present.IsGuestUser;
}

// For the account that has just signed in: no other of the present save belongs to the same player.
static std::shared_ptr<UserData> MakeNewSave(const UserData& present) {
    auto save = std::make_shared<UserData>();
    for (const std::shared_ptr<SocialAccountSave>& account : present.Player.Accounts) {
        if (!G::Firebase().IsConnectedTo(ParseEnum<SocialAccountType>(account->AccountType))) continue;
        save->Player.Accounts.push_back(account);
        save->User.DisplayName = account->DisplayName;
    }
    return save;
}

// The save to go on with; an empty one when it is the present one.
CloudData DataManager::ResolveConflict(const CloudData& inCloud) {
    CloudData found = inCloud;
    auto isAhead = [&](const ::UserData& save) { return !found.UserData || save.IsAheadOf(*found.UserData); };
    CloudData archived = ArchivedSaves::Find(UserData->User);
    bool isArchived = archived.UserData && isAhead(*archived.UserData);
    if (isArchived) found = archived;
    int pending = Preferences::GetInt(CloudLoadPendingKey);
    bool staysHere = pending == PlayedElsewhere && isAhead(*UserData);
    // The player's save has never left the other device, and the present one waits for its own player.
    beginsAnew =
        !found.UserData && pending == UnknownAndPlayedElsewhere && ArchivedSaves::Contains(*UserData);
    if (beginsAnew) found.UserData = MakeNewSave(*UserData);

    ::UserData& next = staysHere || !found.UserData ? *UserData : *found.UserData;
    if (inCloud.UserData) next.MergeReceipts(*inCloud.UserData);
    if (archived.UserData) next.MergeReceipts(*archived.UserData);
    if (!IsSaveUnknown()) next.MergeReceipts(*UserData);
    if (!UserData->User.IsGuestUser) ArchivedSaves::MovePurchases(next);
    if (staysHere) return {};
    if (isArchived) ArchivedSaves::Forget(UserData->User);
    if (found.UserData) SetPlayer(found.UserData->User, UserData->User);
    return found;
}

void DataManager::ArchiveSave() {
    if (UserData->User.UserId.empty()) return;  // nobody has played yet
    if (canSave) Write();
    // Until the cloud is known this may be another player's save, or what was left of a damaged one.
    if (IsSaveUnknown()) {
        ArchivedSaves::KeepDamaged("UserData");
        return;
    }
    CloudData save = {Preferences::GetRecord<::ConfigData>("ConfigData"),
                      Preferences::GetRecord<::UserData>("UserData")};
    if (save.UserData->User.IsGuestUser) ForgetNetworkAccounts(*save.UserData);
    ArchivedSaves::Keep(save);
}
