#pragma once

#include "backend/APITools.h"
#include "core/records/db/ConfigRows.h"

// Messages and gifts to the player.

ENUM(PackageType, None, Message, Reward)

struct InboxPackage {
    std::string InboxId;
    PackageType Type = PackageType::None;
    std::string Message;
    bool IsRead = false;
    RewardData Data;
    FIELDS(InboxId, Type, Message, IsRead, Data)
};

struct SendInboxRequest : AbstractAPIRequestBody {
    SendInboxRequest() : AbstractAPIRequestBody("Inbox", "sendInbox") {}
    std::string UserId;  // who gets it
    std::string Source;  // who sends it
    InboxPackage Package;
    FIELDS(UserId, Source, Package)
};

// The response is a list of InboxPackage.
struct FetchInboxRequest : AbstractAPIRequestBody {
    FetchInboxRequest() : AbstractAPIRequestBody("Inbox", "fetchInbox") {}
    std::string UserId;
    FIELDS(UserId)
};

// The response is the InboxPackage, now read.
struct ReadInboxRequest : AbstractAPIRequestBody {
    ReadInboxRequest() : AbstractAPIRequestBody("Inbox", "readInbox") {}
    std::string InboxId;
    bool KeepUnread = false;  // the player's save does not hold the gift yet: the game reads it again
    FIELDS(InboxId, KeepUnread)
};

struct ResetInboxRequest : AbstractAPIRequestBody {
    ResetInboxRequest() : AbstractAPIRequestBody("Inbox", "resetInbox") {}
    std::string UserId;
    FIELDS(UserId)
};
