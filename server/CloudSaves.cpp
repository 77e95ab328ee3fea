// The cloud saves.

#include "Backend.h"
#include "Routes.h"
#include "backend/records/CloudSave.h"
#include "core/records/save/UserData.h"

static const std::string kind = "games";

// No save replaces one in which more was played. A device that was offline while the player went on elsewhere
// learns of that only some moments after it is back. One that was restored from a backup knows nothing of
// what it has saved since, and one that took over nothing of an upload that was still on its way.
static void CheckIsCurrent(Backend& backend, const CloudSaveRequest& request, const UserData& saved) {
    std::string playedOn = backend.saved.Read<UserSave>("users", request.UserId).DeviceId;
    const std::string& device = request.Data.UserData->User.DeviceId;
    if (playedOn.empty() || device.empty() || !saved.IsAheadOf(*request.Data.UserData)) return;
    if (playedOn != device) throw ApiError(APIResult::OtherDevice, "the user plays on another device");
    throw ApiError(APIResult::Outdated, "the cloud has a later game");
}

static void Save(Backend& backend, const CloudSaveRequest& request) {
    if (!request.Data.UserData || !request.Data.ConfigData)
        throw ApiError(APIResult::BadRequest, "this is no saved game");
    if (auto saved = backend.saved.Read<CloudData>(kind, request.UserId).UserData) {
        CheckIsCurrent(backend, request, *saved);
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
