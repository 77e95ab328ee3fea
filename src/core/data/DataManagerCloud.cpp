#include "accounts/UserManager.h"
#include "backend/records/CloudSave.h"
#include "core/data/DataManager.h"
#include "core/data/SaveDataManager.h"
#include "core/engine/G.h"

// Set while the cloud may hold a game of this player that the device knows nothing of: when its own record is
// damaged, and from the beginning of a load until the cloud has answered, if need be in a later run. Then the
// cloud is asked before anything is written over its save.
static const std::string CloudUnseenKey = "CloudSaveUnseen";

void DataManager::SetCloudUnseen(bool isUnseen) {
    if (isUnseen)
        Preferences::SetInt(CloudUnseenKey, 1);
    else
        Preferences::Delete(CloudUnseenKey);
    Preferences::Flush();
}

void DataManager::LogFailure(const std::string& action, const APIResult& reply) {
    CDebug::LogError(Line(action + " failed : " + reply.ResponseDesc + "\n" + reply.ResponseDetail));
}

// ---- Saving

void DataManager::SaveToCloud(Callback<bool> callback) {
    if (_saveInProcess || _loadInProcess) {
        Log("SaveToCloud in progress !!!");
        callback(false);
        return;
    }
    Save();
    if (!CanUpload()) {
        callback(false);
        return;
    }
    _saveInProcess = true;
    onSaved = std::move(callback);
    if (G::Save().HasKey(CloudUnseenKey))
        UploadUnlessCloudHasSave();
    else
        Upload();
}

bool DataManager::CanUpload() const {
    const UserManager& user = G::User();
    Log("SaveToCloud[User.Initialized : ", user.Initialized(), ", User.IsRefreshing : ", user.IsRefreshing,
        "] continue : ", user.Initialized() && !user.IsRefreshing);
    if (user.IsRefreshing) Log("Connecting in progress .....");
    return canSave && user.IsLoggedOn() && !user.IsRefreshing;
}

void DataManager::Upload() {
    CloudSaveRequest request;
    request.UserId = G::User().UserID();
    request.Data = {ConfigData, UserData};
    Log("SaveToCloud User ID : [", request.UserId, "] : ", *UserData);
    auto onReply = [this](const APIResponse<void>& reply) {
        if (reply.ResponseCode == 0)
            Log("Save to cloud success ...");
        else
            LogFailure("Save to cloud", reply);
        EndUpload(reply.ResponseCode == 0);
    };
    APITools::InvokeAPIAsync<void>(request, {this, onReply});
}

void DataManager::UploadUnlessCloudHasSave() {
    auto onAnswer = [this](std::shared_ptr<CloudData> save) {
        if (save) CDebug::LogError(Line("Not uploaded: the cloud holds a save that was never loaded"));
        if (!G::Save().HasKey(CloudUnseenKey) && !_loadInProcess && CanUpload())
            Upload();
        else
            EndUpload(false);
    };
    AskForCloudSave({this, onAnswer});
}

void DataManager::EndUpload(bool success) {
    std::exchange(onSaved, {})(success);
    _saveInProcess = false;
}

// ---- Loading

void DataManager::LoadFromCloud(Callback<bool> callback) {
    onLoaded += std::move(callback);
    if (_loadInProcess) {
        Log("LoadFromCloud in progress !!!");
        return;
    }
    Save();
    SetCloudUnseen(true);
    _loadInProcess = true;
    AskForCloudSave({this, &DataManager::TakeCloudSave});
}

// A save always names its user; without that it is only an empty record.
static bool HoldsSave(const APIResponse<CloudData>& reply) {
    const std::shared_ptr<UserData>& data = reply.MessageBody.UserData;
    return reply.ResponseCode == 0 && data && !data->User.UserId.empty();
}

// Whatever the server itself answers instead of a save, there is none for this player.
static bool IsFromServer(const APIResult& reply) {
    return reply.ResponseCode != APIResult::Unreadable && reply.ResponseCode != APIResult::NoAnswer;
}

void DataManager::AskForCloudSave(Callback<std::shared_ptr<CloudData>> onAnswer) {
    CloudLoadRequest request;
    request.UserId = G::User().UserID();
    Log("LoadFromCloud : ", request);
    auto onReply = [this, onAnswer, userId = request.UserId](const APIResponse<CloudData>& reply) {
        if (userId != G::User().UserID()) {  // who asked has signed out meanwhile
            if (G::User().IsLoggedOn())
                AskForCloudSave(onAnswer);
            else
                onAnswer(nullptr);
            return;
        }
        bool isFound = HoldsSave(reply);
        if (reply.ResponseCode == 0)
            Log("Load from cloud success ... : ", isFound);
        else
            LogFailure("Load from cloud", reply);
        if (!isFound && IsFromServer(reply)) SetCloudUnseen(false);
        onAnswer(isFound ? std::make_shared<CloudData>(reply.MessageBody) : nullptr);
    };
    APITools::InvokeAPIAsync<CloudData>(request, {this, onReply});
}

void DataManager::TakeCloudSave(std::shared_ptr<CloudData> save) {
    _loadInProcess = false;
    if (save) {
        Replace(UserData, save->UserData);
        if (save->ConfigData) Replace(ConfigData, save->ConfigData);
        Save();
        SetCloudUnseen(false);  // last: a process that ends before this asks again
    }
    std::exchange(onLoaded, {})(save != nullptr);
    G::User().IsRefreshing = false;
    Log("Load from cloud process completed..........");
}
