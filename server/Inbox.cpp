// Messages and gifts to the players.

#include <algorithm>

#include "Backend.h"
#include "Limits.h"
#include "Routes.h"
#include "Secret.h"
#include "backend/records/InboxRequests.h"

namespace {

const std::string kind = "inboxes";
using Packages = std::vector<InboxPackage>;

// The packages' IDs begin with their owner, since the request to read one names nobody else. The rest cannot
// be guessed by others.
constexpr char separator = '/';

std::string OwnerOf(const std::string& inboxId) {
    return inboxId.substr(0, std::min(inboxId.rfind(separator), inboxId.size()));
}

// From one player to another. Rewards come from the server alone: Backend::Give.
void Send(Backend& backend, const SendInboxRequest& request) {
    if (request.Source.empty()) throw ApiError(APIResult::Unauthorized, "nobody has signed in there");
    if (request.Package.Type == PackageType::Reward)
        throw ApiError(APIResult::BadRequest, "players cannot give rewards");
    if (backend.saved.Read<Packages>(kind, request.UserId).size() >= Limits::Packages)
        throw ApiError(APIResult::BadRequest, "the inbox is full");
    backend.Give(request.UserId, {.Type = request.Package.Type, .Message = request.Package.Message});
}

Packages Fetch(Backend& backend, const FetchInboxRequest& request) {
    return backend.saved.Read<Packages>(kind, request.UserId);
}

InboxPackage Read(Backend& backend, const ReadInboxRequest& request) {
    std::string owner = OwnerOf(request.InboxId);
    auto packages = backend.saved.Read<Packages>(kind, owner);
    auto found = std::ranges::find(packages, request.InboxId, &InboxPackage::InboxId);
    if (found == packages.end()) throw ApiError(APIResult::NotFound, "there is no such package");

    InboxPackage response = *found;
    response.IsRead = true;
    if (request.KeepUnread) return response;

    found->IsRead = true;
    found->Data.Rewarded = true;  // whoever reads it again gets nothing more
    backend.saved.Write(kind, owner, packages);
    return response;
}

void Reset(Backend& backend, const ResetInboxRequest& request) {
    backend.saved.Delete(kind, request.UserId);
}

}  // namespace

void Backend::Give(const std::string& userId, InboxPackage package) {
    auto packages = saved.Read<Packages>(kind, userId);
    package.InboxId = userId + separator + RandomToken();
    packages.push_back(std::move(package));
    saved.Write(kind, userId, packages);
}

static std::vector<std::string> PlayersIn(const SendInboxRequest& request) {
    return {request.Source};
}
static std::vector<std::string> PlayersIn(const ReadInboxRequest& request) {
    return {OwnerOf(request.InboxId)};
}

void Routes::AddInbox() {
    Add(Send);
    Add(Fetch);
    Add(Read);
    Add(Reset);
}
