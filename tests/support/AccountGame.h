/*
 * Plays both sides of an account: the game on its device, and requests that a test sends straight
 * to the server as the same user. One constructor signs in and leaves the records of an earlier
 * session, the other starts from the folder of an earlier game. The helpers for the cloud put
 * userId into their requests, so they need a user that the constructor has found. Results of the
 * authentication gather in authResults while the game runs.
 */
#pragma once

#include "accounts/UserManager.h"
#include "backend/records/CloudSave.h"
#include "core/config/IGameConfig.h"
#include "core/records/save/DeviceData.h"
#include "platform/data/Preferences.h"
#include "platform/services/Services.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

// The whole game on a device where somebody has signed in before. The real server's code responds.
struct AccountGame : PlayerGame {
    AccountGame() {
        BeginWithEmptyPurse();
        Services::SignIn().SignInAnonymously({});
        // Frames have to pass here, because the next line reads the current user without a check.
        Frames(2);
        userId = Services::SignIn().CurrentUser()->Id;
        Preferences::SetRecord("DeviceData", DeviceData{.FirstTimeLogin = false});
        Preferences::SetRecord("UserData", Save(userId, 10));
        // A success followed by a failure reads "+-".
        G::User().OnAuthCompleted += [this](bool success) { authResults += success ? '+' : '-'; };
    }
    // A later start on a device that another game has left.
    explicit AccountGame(const std::filesystem::path& left) : PlayerGame({.folder = left}) {
        BeginWithEmptyPurse();
        // If nobody is signed in there, userId stays empty.
        if (const SignedInUser* user = Services::SignIn().CurrentUser()) userId = user->Id;
        G::User().OnAuthCompleted += [this](bool success) { authResults += success ? '+' : '-'; };
    }

    template <class Response, class Request>
    APIResponse<Response> SendRequest(const Request& request) {
        auto message = APITools::CreateRequest(request.GetMessageType(), request);
        // The message goes straight to Handle, so it gets the server's own key as its token here.
        message.RequestToken = server.content->key;
        return ReadJson<APIResponse<Response>>(server.Handle(request.GetApiName(), WriteJson(message)));
    }
    void SaveInCloud(double money) { SaveInCloud(Save(userId, money)); }
    void SaveInCloud(const UserData& save) {
        CloudSaveRequest request;
        request.UserId = userId;
        request.Data = {std::make_shared<ConfigData>(), std::make_shared<UserData>(save)};
        // Changes only the copy that make_shared has made, so the caller's save keeps its device.
        request.Data.UserData->User.DeviceId = "elsewhere";
        SendRequest<void>(request);
    }
    double MoneyInCloud() {
        CloudLoadRequest request;
        request.UserId = userId;
        std::shared_ptr<UserData> save = SendRequest<CloudData>(request).MessageBody.UserData;
        // -1 means that there is no save, which 0 could not tell from an empty purse.
        return save ? save->Player.Money : -1;
    }
    // By another device, which becomes the current one.
    void PlayElsewhere() {
        // The login comes first and names the same device as the save of 500 that follows.
        LoginRequest request;
        request.UserId = userId;
        request.DeviceId = "elsewhere";
        request.UpdateDeviceId = true;
        SendRequest<void>(request);
        SaveInCloud(500);
    }
    void TellPresence(const std::string& json) {
        Services::Database(G::GameConfig().DBUrl()).Write("OnlineUserData/Users/" + userId, json);
    }

    // False for a failure, and also when no answer comes within the second.
    bool Upload() {
        bool isUploaded = false;
        G::Data().SaveToCloud([&](bool success) { isUploaded = success; });
        Run(1_s);
        return isUploaded;
    }
    bool IsAsking() const { return IsShown("UIPopupConfirmation"); }

    static UserData Save(const std::string& userId, double money) {
        UserData data;
        data.User.UserId = userId;
        data.Player.Money = money;
        data.Player.PrivacyAgreementAccepted = true;
        data.GetChapterSave(ChapterManager::PrologueID)->Completed = true;
        return data;
    }

    std::string userId;
    std::string authResults;  // of the authentication
};
