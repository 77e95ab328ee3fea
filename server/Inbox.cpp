// Messages and gifts to the players.

#include <algorithm>

#include "Backend.h"
#include "Routes.h"
#include "Secret.h"
#include "backend/records/InboxRequests.h"
#include "core/records/Gift.h"

namespace {

const std::string kind = "inboxes";
using Packages = std::vector<InboxPackage>;

// The packages' names begin with their owner, since who reads one tells nothing else. The rest cannot be
// guessed by others.
constexpr char separator = '/';

std::string OwnerOf(const std::string& inboxId) {
    return inboxId.substr(0, std::min(inboxId.rfind(separator), inboxId.size()));
}

void Send(Backend& backend, const SendInboxRequest& request) {
    const RewardData& reward = request.Package.Data;
    if (request.Package.Type == PackageType::Reward && !IsGift(reward.Type, reward.RewardValue))
        throw Refusal(Refusal::BadRequest, "a gift has to give something");

    auto packages = backend.saved.Read<Packages>(kind, request.UserId);
    packages.push_back(request.Package);
    packages.back().InboxId = request.UserId + separator + MakeSecret();
    packages.back().IsRead = false;
    backend.saved.Write(kind, request.UserId, packages);
}

Packages Fetch(Backend& backend, const FetchInboxRequest& request) {
    return backend.saved.Read<Packages>(kind, request.UserId);
}

InboxPackage Read(Backend& backend, const ReadInboxRequest& request) {
    std::string owner = OwnerOf(request.InboxId);
    auto packages = backend.saved.Read<Packages>(kind, owner);
    auto found = std::ranges::find(packages, request.InboxId, &InboxPackage::InboxId);
    if (found == packages.end()) throw Refusal(Refusal::NotFound, "there is no such package");

    InboxPackage answer = *found;
    answer.IsRead = true;
    if (request.KeepUnread) return answer;

    found->IsRead = true;
    found->Data.Rewarded = true;  // whoever reads it again gets nothing more
    backend.saved.Write(kind, owner, packages);
    return answer;
}

void Reset(Backend& backend, const ResetInboxRequest& request) {
    backend.saved.Delete(kind, request.UserId);
}

}  // namespace

// Everybody may send something to a player.
static std::vector<std::string> PlayersIn(const SendInboxRequest&) {
    return {};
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
