#include "accounts/UserManager.h"
#include "backend/CloudSave.h"
#include "core/data/DataManager.h"
#include "core/data/SaveDataManager.h"
#include "core/engine/G.h"

// Set while the cloud may hold a game of this player that the device knows nothing of: its own record could not
// be read and began anew, or loading from the cloud got no answer. Then the cloud is asked before anything is
// written over its save.
static const std::string CloudUnseenKey = "CloudSaveUnseen";

void DataManager::SetCloudUnseen(bool isUnseen) {
    G::Save().SetInteger(CloudUnseenKey, isUnseen);
}

// ---- Saving

void DataManager::SaveToCloud(Callback<bool> callback) {
    if (saveInProcess || loadInProcess) {
        Log("SaveToCloud in progress !!!");
        callback(false);
        return;
    }
    Save();
    if (!CanUpload()) {
        callback(false);
        return;
    }
    saveInProcess = true;
    onSaved = std::move(callback);
    if (G::Save().GetInteger(CloudUnseenKey))
        UploadUnlessCloudHasSave();
    else
        Upload();
}

bool DataManager::CanUpload() const {
    if (G::User().IsRefreshing) Log("Connecting in progress .....");
    return canSave && G::User().IsLoggedOn() && !G::User().IsRefreshing;
}

void DataManager::Upload() {
    CloudSaveRequest request;
    request.UserId = G::User().UserID();
    request.Data = {ConfigData, UserData};
    Log("SaveToCloud User ID : [" + request.UserId + "]");
    auto onReply = [this](const APIResponse<void>& reply) {
        if (reply.ResponseCode == 0)
            Log("Save to cloud success ...");
        else
            LogError("Save to cloud failed : " + reply.ResponseDesc + "\n" + reply.ResponseDetail);
        EndUpload(reply.ResponseCode == 0);
    };
    APITools::InvokeAPIAsync<void>(request, {this, onReply});
}

void DataManager::UploadUnlessCloudHasSave() {
    auto onAnswer = [this](std::shared_ptr<CloudData> save) {
        if (save) LogError("Not uploaded: the cloud holds a save of this player that was never loaded");
        if (!save && !G::Save().GetInteger(CloudUnseenKey) && !loadInProcess && CanUpload())
            Upload();
        else
            EndUpload(false);
    };
    AskForCloudSave({this, onAnswer});
}

void DataManager::EndUpload(bool success) {
    std::exchange(onSaved, {})(success);
    saveInProcess = false;
}

// ---- Loading

void DataManager::LoadFromCloud(Callback<bool> callback) {
    onLoaded += std::move(callback);
    if (loadInProcess) {
        Log("LoadFromCloud in progress !!!");
        return;
    }
    Save();
    loadInProcess = true;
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
    Log("LoadFromCloud : " + WriteJson(request));
    auto onReply = [this, onAnswer, userId = request.UserId](const APIResponse<CloudData>& reply) {
        if (userId != G::User().UserID()) {  // who asked has signed out meanwhile
            G::User().IsLoggedOn() ? AskForCloudSave(onAnswer) : onAnswer(nullptr);
            return;
        }
        if (reply.ResponseCode != 0)
            LogError("Load from cloud failed : " + reply.ResponseDesc + "\n" + reply.ResponseDetail);
        if (!HoldsSave(reply)) SetCloudUnseen(!IsFromServer(reply));
        onAnswer(HoldsSave(reply) ? std::make_shared<CloudData>(reply.MessageBody) : nullptr);
    };
    APITools::InvokeAPIAsync<CloudData>(request, {this, onReply});
}

void DataManager::TakeCloudSave(std::shared_ptr<CloudData> save) {
    loadInProcess = false;
    if (save) {
        Replace(UserData, save->UserData);
        if (save->ConfigData) Replace(ConfigData, save->ConfigData);
        SetCloudUnseen(false);
        Save();
    }
    std::exchange(onLoaded, {})(save != nullptr);
    G::User().IsRefreshing = false;
    Log("Load from cloud process completed..........");
}
