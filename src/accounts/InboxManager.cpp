/*
 * Fetches the player's messages, reads the unread ones and turns gifts into receipts. UpdateEngine
 * starts a fetch; its answer replaces Packages and sends a read request for each unread package,
 * and TakeRead then adds the receipt and marks the package. A gift is asked for with KeepUnread
 * until its receipt is safely on the device, so it can be read more than once before the server
 * may let go of it.
 */
#include "accounts/InboxManager.h"

#include <algorithm>
#include <utility>

#include "accounts/Receipts.h"
#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "platform/data/Preferences.h"
#include "saves/DataManager.h"

REGISTER_CLASS(InboxManager)

InboxManager& G::Inbox() {
    return InboxManager::Instance();
}

Engines InboxManager::Dependencies() {
    return {&G::Player()};
}

int InboxManager::RewardCounter() const {
    return G::GameDB().DB->Inbox.RewardCounter;
}

// Other people's messages are not for the log.
template <class Response>
void InboxManager::Fail(const char* request, const Response& response) {
    Log.Error(request, " failed : ", response.ResponseCode, " ", response.ResponseDesc);
    // Listeners get the whole response, the log only its code and description.
    OnError(CDebug::Join(request, " failed : ", WriteJson(response)));
}

// The package comes by value, so clearing the text leaves the caller's own untouched.
static std::string WithoutMessage(InboxPackage package) {
    package.Message.clear();
    return WriteJson(package);
}

// ---- What waits there

// Not into a save that is about to be replaced: gifts would go with it.
void InboxManager::UpdateEngine() {
    if (G::User().IsLoggedOn() && G::Data().KeepsChanges()) Fetch();
}

void InboxManager::Fetch() {
    Fetch(G::User().UserID());
}

void InboxManager::Fetch(const std::string& userId) {
    using Response = std::vector<InboxPackage>;
    FetchInboxRequest request;
    request.UserId = userId;
    Log("FetchInbox : ", WriteJson(request));
    auto onResponse = [this](const APIResponse<Response>& response) {
        if (response.IsConfirmedSuccess())
            TakeFetched(response.MessageBody);
        else
            Fail("FetchInbox", response);
    };
    APITools::InvokeAPIAsync<Response>(request, {this, onResponse});
}

void InboxManager::TakeFetched(std::vector<InboxPackage> packages) {
    Log("FetchInbox success ...");
    for (const InboxPackage& package : packages) Log(WithoutMessage(package));
    // Stored before the event, so that its handlers already find the new packages through
    // GetPackage.
    Packages = packages;
    OnFetchCompleted(packages);
    // Walks the local list, which stays valid even if Packages is replaced meanwhile.
    for (const InboxPackage& package : packages)
        if (!package.IsRead) Read(package);
}

// The pointer leads into Packages and holds only until the next fetch replaces the list.
InboxPackage* InboxManager::GetPackage(const std::string& id) {
    auto found = std::ranges::find(Packages, id, &InboxPackage::InboxId);
    return found == Packages.end() ? nullptr : &*found;
}

// ---- Reading

static std::string ReceiptOf(const std::string& id) {
    // Receipts of store purchases carry bare transaction ids; the prefix keeps gifts apart from
    // them.
    return "Inbox/" + id;
}

// For good: the server forgets the gift then. The game may end at any moment, and one from the cloud may
// still replace it.
static bool IsSaved(const std::string& receipt) {
    if (!G::Data().UserData->HasReceived(receipt) || DataManager::IsCloudLoadPending()) return false;
    G::Data().Save();
    // When the flush fails, the gift stays unread and a later read tries again.
    return Preferences::FlushAndWait();
}

void InboxManager::Read(int index) {
    if (index >= 0 && index < int(Packages.size())) Read(Packages[size_t(index)]);
}

void InboxManager::Read(const InboxPackage& package) {
    // A fetch may list a package whose read is still under way; the second request is dropped
    // here.
    if (!beingRead.insert(package.InboxId).second) return;

    using Response = std::shared_ptr<InboxPackage>;
    ReadInboxRequest request;
    request.InboxId = package.InboxId;
    // For a reward with the id 7, the first read finds no receipt "Inbox/7" and sends true; once
    // that receipt is received and flushed, a later read sends false. Other types send false at
    // once.
    request.KeepUnread = package.Type == PackageType::Reward && !IsSaved(ReceiptOf(package.InboxId));
    Log("ReadInbox : ", WriteJson(request));
    // Both are copies: the package may be gone when the answer comes, and userId must be the
    // player who asked, to be compared with the one playing then.
    auto onResponse = [this, id = package.InboxId,
                       userId = G::User().UserID()](const APIResponse<Response>& response) {
        // Comes before the checks, so that a failed read can be repeated after the next fetch.
        beingRead.erase(id);
        if (!response.Succeeded() || !response.MessageBody) return Fail("ReadInbox", response);
        // Not into a save that another one is about to replace, or has replaced: it waits for its owner.
        if (userId == G::User().UserID() && G::Data().KeepsChanges()) TakeRead(id, *response.MessageBody);
    };
    APITools::InvokeAPIAsync<Response>(request, {this, onResponse});
}

void InboxManager::TakeRead(const std::string& id, const InboxPackage& read) {
    Log("ReadInbox success ...");
    if (read.Type == PackageType::Reward) {
        CDebug::LogNotice(Log.name, "Process Reward : ", WithoutMessage(read), ", ", WriteJson(read.Data));
        if (!read.Data.Rewarded) Receipts::Add({.Id = ReceiptOf(id), .Gift = read.Data});
    }

    // Looked up only after the receipt was added, so a gift counts even if its package has left
    // the list.
    InboxPackage* package = GetPackage(id);
    if (!package) return;  // another inbox was fetched meanwhile
    package->IsRead = read.IsRead;
    // Handlers get a copy, as one of them may cause a fetch that replaces the list.
    OnRead(InboxPackage(*package));
}

// ---- For others

void InboxManager::Send(const std::string& userId, const InboxPackage& package) {
    SendInboxRequest request;
    request.UserId = userId;
    request.Source = G::User().UserID();
    request.Package = package;
    Log("SendInbox : ", WriteJson(request));
    // The package is copied to be still there for OnSent when the answer arrives.
    auto onResponse = [this, package](const APIResponse<void>& response) {
        if (!response.Succeeded()) return Fail("SendInbox", response);
        Log("SendInbox success ...");
        OnSent(package);
    };
    APITools::InvokeAPIAsync<void>(request, {this, onResponse});
}

void InboxManager::Reset(const std::string& userId) {
    ResetInboxRequest request;
    request.UserId = userId;
    Log("ResetInbox : ", WriteJson(request));
    auto onResponse = [this, userId](const APIResponse<void>& response) {
        if (!response.Succeeded()) return Fail("ResetInbox", response);
        Log("ResetInbox success ...");
        // Brings Packages in line with the server again, for the user whose inbox was reset.
        Fetch(userId);
    };
    APITools::InvokeAPIAsync<void>(request, {this, onResponse});
}
