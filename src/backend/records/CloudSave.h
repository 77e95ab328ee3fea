#pragma once

#include <memory>

#include "backend/APITools.h"
#include "core/records/save/ConfigData.h"
#include "core/records/save/UserData.h"

// What the backend keeps for each user.
struct CloudData {
    std::shared_ptr<::ConfigData> ConfigData;
    std::shared_ptr<::UserData> UserData;
    FIELDS(ConfigData, UserData)
};

// Refused with ReceiptsMissing when the save on the server has something from outside that this one never
// had: the player bought it on another device, which was late to upload it. The game then merges and retries.
struct CloudSaveRequest : AbstractAPIRequestBody {
    CloudSaveRequest() : AbstractAPIRequestBody("CloudSave", "save") {}
    std::string UserId;
    CloudData Data;
    FIELDS(UserId, Data)
};

// The response holds CloudData. Without a save it is a success as well, with an empty record: see its UserId.
struct CloudLoadRequest : AbstractAPIRequestBody {
    CloudLoadRequest() : AbstractAPIRequestBody("CloudSave", "load") {}
    std::string UserId;
    FIELDS(UserId)
};
