#pragma once

#include <set>

#include "backend/records/InboxRequests.h"
#include "core/engine/AbstractEngine.h"
#include "core/engine/Logger.h"

// Messages and gifts that wait at the game's server for the player. Each is read as soon as it is found, and
// what it brings is given immediately.
//
// The save remembers which gifts it holds. Only then, at the next fetch, does the server hear that one was
// read. So none is lost with a response or a game that ends too early, and none comes twice.
class InboxManager : public AbstractEngine<InboxManager> {
public:
    CLASS(InboxManager, PlainEngine)

    void Fetch();  // the player's own; by itself every five minutes
    void Fetch(const std::string& userId);
    void Read(const InboxPackage& package);
    void Read(int index);  // among `Packages`
    void Send(const std::string& userId, const InboxPackage& package);
    void Reset(const std::string& userId);  // empties it

    InboxPackage* GetPackage(const std::string& id);  // may be null
    std::vector<InboxPackage> Packages;               // as they were when last fetched

    Event<const std::vector<InboxPackage>&> OnFetchCompleted;
    Event<const InboxPackage&> OnRead, OnSent;
    Event<> OnResetInbox;        // not raised yet
    Event<std::string> OnError;  // with the whole response

    int RewardCounter() const;

    Engines Dependencies() override;
    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 300; }
    void UpdateEngine() override;

private:
    static constexpr Logger Log{"[InboxManager]."};

    void TakeFetched(std::vector<InboxPackage> packages);
    void TakeRead(const std::string& id, const InboxPackage& read);
    template <class Response>
    void Fail(const char* request, const Response& response);

    std::set<std::string> beingRead;  // IDs: requested twice, they might be given twice
};

namespace G {
InboxManager& Inbox();
}
