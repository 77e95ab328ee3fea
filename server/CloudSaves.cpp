// The saved games.

#include "Backend.h"
#include "Routes.h"
#include "backend/records/CloudSave.h"

static const std::string kind = "games";

static void Save(Backend& backend, const CloudSaveRequest& request) {
    if (!request.Data.UserData || !request.Data.ConfigData)
        throw Refusal(Refusal::BadRequest, "this is no saved game");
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
