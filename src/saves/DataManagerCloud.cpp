#include "backend/FirebaseManager.h"
#include "backend/records/CloudSave.h"
#include "core/engine/CDebug.h"
#include "core/util/ListUtil.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/Preferences.h"
#include "saves/ArchivedSaves.h"
#include "saves/CloudUser.h"
#include "saves/DataManager.h"

static const std::string CloudUnseenKey = "CloudSaveUnseen";
// Its values. When unknown, the player's game is not the one on this device.
static constexpr int Unknown = 1, PlayedElsewhere = 2, UnknownAndPlayedElsewhere = 3;

static bool IsGameUnknown() {
    int unseen = Preferences::GetInt(CloudUnseenKey);
    return unseen == Unknown || unseen == UnknownAndPlayedElsewhere;
}

bool DataManager::IsCloudLoadPending() {
    return Preferences::Has(CloudUnseenKey);
}

void DataManager::SetCloudLoadPending() {
    Preferences::SetInt(CloudUnseenKey, Unknown);
    Preferences::Flush();
}

// While the disk refuses, only the cloud receives what is played. A file without content tells the next
// start, which may find room again, that the device is behind: an empty one can be made on most full disks.
static std::string CloudAheadFile() {
    return Folders::Persistent() + "/cloud-is-ahead";
}

void DataManager::FindOutWhoIsAhead() {
    isCloudAhead = Files::Exists(CloudAheadFile());
    if (isCloudAhead && !IsCloudLoadPending()) SetPlayedElsewhere();
}

void DataManager::OnUploaded() {
    if (isCloudAhead || !Preferences::IsDiskRefusing()) return;
    isCloudAhead = TryRun("the cloud is ahead", [] { Files::Write(CloudAheadFile(), ""); });
}

void DataManager::OnDeviceSaved() {
    if (!isCloudAhead || IsCloudLoadPending() || Preferences::IsDiskRefusing()) return;
    isCloudAhead = !TryRun("the cloud is ahead no more", [] { Files::Delete(CloudAheadFile()); });
}

bool DataManager::SetPlayedElsewhere() {
    bool isUnknown = IsGameUnknown();
    Preferences::SetInt(CloudUnseenKey, isUnknown ? UnknownAndPlayedElsewhere : PlayedElsewhere);
    return Preferences::FlushAndWait() || !isUnknown;
}

// Of an unreadable answer the detail is the answer itself: somebody's whole save.
void DataManager::LogFailure(const std::string& action, const APIResult& reply) {
    bool isOwnText = reply.ResponseCode != APIResult::Unreadable;
    CDebug::LogError(
        Line(action + " failed : " + reply.ResponseDesc + (isOwnText ? "\n" + reply.ResponseDetail : "")));
}

// A save always names its user; without that it is only an empty record.
static bool HoldsSave(const APIResponse<CloudData>& reply) {
    const std::shared_ptr<UserData>& data = reply.MessageBody.UserData;
    return reply.Succeeded() && data && !data->User.UserId.empty();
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

bool DataManager::CanUpload() const {
    bool isKnown = user && user->IsKnown(), isRefreshing = user && user->IsRefreshing;
    Log("SaveToCloud[User.Initialized : ", isKnown, ", User.IsRefreshing : ", isRefreshing,
        "] continue : ", isKnown && !isRefreshing);
    if (isRefreshing) Log("Connecting in progress .....");
    if (IsCloudLoadPending()) Log("The cloud may hold a save that was never loaded");
    return canSave && user && user->IsLoggedOn() && !isRefreshing && user->MayUpload() &&
           !IsCloudLoadPending();
}

void DataManager::Upload() {
    CloudSaveRequest request;
    request.UserId = UserID();
    request.Data = {ConfigData, UserData};
    CDebug::LogNotice(Line(CDebug::Join("SaveToCloud User ID : [", request.UserId, "] : ", *UserData)));
    auto receipts = ListUtil::ToArray(UserData->Player.Receipts, [](const auto& each) { return each->Id; });
    auto onReply = [this, receipts](const APIResponse<void>& reply) {
        bool isSaved = reply.SurelySucceeded();
        if (isSaved) {
            Log("Save to cloud success ...");
            OnUploaded();
            OnReceiptsInCloud(receipts);
        } else if (reply.ResponseCode == APIResult::ReceiptsMissing) {
            FetchReceipts();
        } else {
            LogFailure("Save to cloud", reply);
            if (user && reply.ResponseCode == APIResult::Deleted) user->LoginHere();
        }
        // Until everybody has been told, no other one begins.
        TryRun("after a save to the cloud", [&] { std::exchange(onSaved, {})(isSaved); });
        _saveInProcess = false;
    };
    APITools::InvokeAPIAsync<void>(request, {this, onReply});
}

// The game stays, as it has been played on; only what was bought or given elsewhere comes into it.
void DataManager::FetchReceipts() {
    CloudLoadRequest request;
    request.UserId = UserID();
    auto onReply = [this, userId = request.UserId](const APIResponse<CloudData>& reply) {
        if (userId != UserID() || !HoldsSave(reply)) return;  // the next upload is refused again
        UserData->MergeReceipts(*reply.MessageBody.UserData);
        SaveToCloud();
    };
    APITools::InvokeAPIAsync<CloudData>(request, {this, onReply});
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
    AskForCloudSave();
}

void DataManager::AskForCloudSave() {
    CloudLoadRequest request;
    request.UserId = UserID();
    Log("LoadFromCloud : ", request);
    auto onReply = [this, userId = request.UserId](const APIResponse<CloudData>& reply) {
        if (userId != UserID() && !UserID().empty())
            AskForCloudSave();  // for who plays now
        else
            OnLoadReply(reply);
    };
    APITools::InvokeAPIAsync<CloudData>(request, {this, onReply});
}

void DataManager::OnLoadReply(const APIResponse<CloudData>& reply) {
    CloudData inCloud = HoldsSave(reply) ? reply.MessageBody : CloudData();
    // A refusal says nothing of what there is: the player asks again, and uploads nothing before. Nor is it
    // known before the login whether an account without a save is played elsewhere.
    bool isLoginAwaited = IsGameUnknown() && !UserData->User.IsGuestUser && user && !user->MayUpload();
    bool isAnswered = canSave && (inCloud.UserData || (reply.SurelySucceeded() && !isLoginAwaited));
    PreferenceValues former = Preferences::GetAll();
    CloudData game = isAnswered ? FindGame(inCloud) : CloudData();
    bool isFound = game.UserData != nullptr;
    if (reply.Succeeded())
        Log("Load from cloud success ... : ", inCloud.UserData != nullptr);
    else
        LogFailure("Load from cloud", reply);
    _loadInProcess = false;
    // In one flush with the game: a process that ends before it asks again, and one that ends later does not.
    if (isAnswered) Preferences::Delete(CloudUnseenKey);
    bool isLoaded = isFound && ReplaceGame(game);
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

// For the account that has just signed in: no other of the present game belongs to the same player.
static std::shared_ptr<UserData> MakeNewGame(const UserData& present) {
    auto game = std::make_shared<UserData>();
    for (const std::shared_ptr<SocialAccountSave>& account : present.Player.Accounts) {
        if (!G::Firebase().IsConnectedTo(ParseEnum<SocialAccountType>(account->AccountType))) continue;
        game->Player.Accounts.push_back(account);
        game->User.DisplayName = account->DisplayName;
    }
    return game;
}

// The game to go on with; an empty one when it is the present one.
CloudData DataManager::FindGame(const CloudData& inCloud) {
    CloudData found = inCloud;
    auto isAhead = [&](const ::UserData& game) { return !found.UserData || game.IsAheadOf(*found.UserData); };
    CloudData kept = ArchivedSaves::Find(UserData->User);
    bool isKept = kept.UserData && isAhead(*kept.UserData);
    if (isKept) found = kept;
    int unseen = Preferences::GetInt(CloudUnseenKey);
    bool staysHere = unseen == PlayedElsewhere && isAhead(*UserData);
    // The player's game has never left the other device, and the present one waits for its own player.
    beginsAnew = !found.UserData && unseen == UnknownAndPlayedElsewhere && ArchivedSaves::HaveGame(*UserData);
    if (beginsAnew) found.UserData = MakeNewGame(*UserData);

    ::UserData& next = staysHere || !found.UserData ? *UserData : *found.UserData;
    if (inCloud.UserData) next.MergeReceipts(*inCloud.UserData);
    if (kept.UserData) next.MergeReceipts(*kept.UserData);
    if (!IsGameUnknown()) next.MergeReceipts(*UserData);
    if (!UserData->User.IsGuestUser) ArchivedSaves::MovePurchases(next);
    if (staysHere) return {};
    if (isKept) ArchivedSaves::Forget(UserData->User);
    if (found.UserData) SetPlayer(found.UserData->User, UserData->User);
    return found;
}

void DataManager::ArchiveSave() {
    if (UserData->User.UserId.empty()) return;  // nobody has played yet
    if (canSave) Write();
    // Until the cloud is known this may be another player's game, or what was left of a damaged one.
    if (IsGameUnknown())
        ArchivedSaves::KeepDamaged("UserData");
    else
        ArchivedSaves::Keep({Preferences::GetRecord<::ConfigData>("ConfigData"),
                             Preferences::GetRecord<::UserData>("UserData")});
}
