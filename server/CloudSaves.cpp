// The cloud saves.

#include "Backend.h"
#include "Routes.h"
#include "backend/records/CloudSave.h"
#include "core/records/save/UserData.h"

static const std::string kind = "games";

// A device that was offline while the player went on elsewhere learns of that only some moments after it is
// back. Its save must not replace a better one meanwhile.
static bool IsBehind(Backend& backend, const CloudSaveRequest& request, const UserData& saved) {
    std::string playedOn = backend.saved.Read<UserSave>("users", request.UserId).DeviceId;
    const UserData& save = *request.Data.UserData;
    if (playedOn.empty() || save.User.DeviceId.empty() || playedOn == save.User.DeviceId) return false;
    return saved.IsAheadOf(save);
}

static void Save(Backend& backend, const CloudSaveRequest& request) {
    if (!request.Data.UserData || !request.Data.ConfigData)
        throw ApiError(APIResult::BadRequest, "this is no saved game");
    if (auto saved = backend.saved.Read<CloudData>(kind, request.UserId).UserData) {
        if (IsBehind(backend, request, *saved))
            throw ApiError(APIResult::OtherDevice, "the user plays on another device");
        if (!request.Data.UserData->MissingReceipts(*saved).empty())
            throw ApiError(APIResult::ReceiptsMissing, "the user has received more than this game knows");
    }
    backend.saved.Write(kind, request.UserId, request.Data);
}

// When nothing is saved, that is an empty record.
static CloudData Load(Backend& backend, const CloudLoadRequest& request) {
    return backend.saved.Read<CloudData>(kind, request.UserId);
}

void Routes::AddCloudSaves() {
    Add(Save);
    Add(Load);
}
