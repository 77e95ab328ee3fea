// The saved games.

#include "Backend.h"
#include "Routes.h"
#include "backend/records/CloudSave.h"
#include "core/records/save/UserData.h"

static const std::string kind = "games";

// A device that was out of reach while the player went on elsewhere learns of that only some moments after it
// is back. Its game must not take the place of a better one meanwhile.
static bool IsBehind(Backend& backend, const CloudSaveRequest& request, const UserData& saved) {
    std::string playedOn = backend.saved.Read<UserSave>("users", request.UserId).DeviceId;
    const UserData& game = *request.Data.UserData;
    if (playedOn.empty() || game.User.DeviceId.empty() || playedOn == game.User.DeviceId) return false;
    return saved.IsAheadOf(game);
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
