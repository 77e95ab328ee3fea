#pragma once

#include "backend/APITools.h"
#include "core/records/save/PlayerSaves.h"

// Who plays. Account types are the names of SocialAccountType.

// The response is the server's UserSave.
struct LoginRequest : AbstractAPIRequestBody {
    LoginRequest() : AbstractAPIRequestBody("User", "login") {}
    std::string DeviceId;
    std::string UserId;
    bool UpdateDeviceId = false;  // this device becomes the user's current one
    FIELDS(DeviceId, UserId, UpdateDeviceId)
};

// The response is the server's UserSave.
struct ConnectAccountRequest : AbstractAPIRequestBody {
    ConnectAccountRequest() : AbstractAPIRequestBody("User", "connectAccount") {}
    std::string UserId;
    std::string AccountType;
    std::string AccountId;
    std::string Email;
    FIELDS(UserId, AccountType, AccountId, Email)
};

struct DisconnectAccountRequest : AbstractAPIRequestBody {
    DisconnectAccountRequest() : AbstractAPIRequestBody("User", "disconnectAccount") {}
    std::string UserId;
    std::string AccountType;
    FIELDS(UserId, AccountType)
};

// The response is a list of UserSave.
struct UpdateFacebookLikeRequest : AbstractAPIRequestBody {
    struct RequestData {
        bool PageLiked = false;
        FIELDS(PageLiked)
    };
    struct RequestQuery {
        std::string UserId;
        FIELDS(UserId)
    };
    UpdateFacebookLikeRequest() : AbstractAPIRequestBody("User", "updateUser") {}
    RequestData Data;
    RequestQuery Query;
    FIELDS(Data, Query)
};

// Gives the rows of one user to another. The response is a list of AccountSave.
struct UpdateUserIdRequest : AbstractAPIRequestBody {
    struct RequestData {
        std::string UserId;  // the new one
        FIELDS(UserId)
    };
    struct RequestQuery {
        std::string UserId;  // the former one
        FIELDS(UserId)
    };
    UpdateUserIdRequest() : AbstractAPIRequestBody("User", "updateOnlineUserData") {}
    std::string Table;  // "Accounts"
    RequestData Data;
    RequestQuery Query;
    FIELDS(Table, Data, Query)
};

// What the online database holds about each user, at "OnlineUserData/Users/" + user ID.
struct OnlineUserDataUser {
    std::string DeviceId;  // where the user plays now
    std::string UserId;
    FIELDS(DeviceId, UserId)
};
