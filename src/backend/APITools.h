#pragma once

#include <memory>
#include <string>

#include "core/engine/MainThread.h"
#include "platform/reflect/Json.h"
#include "platform/web/Web.h"

// What a request says to the backend. Each kind is a record that names its route:
//
//     struct ReadInboxRequest : AbstractAPIRequestBody {
//         ReadInboxRequest() : AbstractAPIRequestBody("Inbox", "readInbox") {}
//         std::string InboxId;
//         FIELDS(InboxId)
//     };
class AbstractAPIRequestBody {
public:
    AbstractAPIRequestBody(std::string apiName, std::string messageType)
        : apiName(std::move(apiName)), messageType(std::move(messageType)) {}

    const std::string& GetApiName() const { return apiName; }
    const std::string& GetMessageType() const { return messageType; }

private:
    std::string apiName, messageType;
};

// What goes over the wire. `void` stands for a message without a body.
template <class T>
struct APIRequest {
    std::string RequestToken;  // filled in on sending
    std::string MessageType;
    T MessageBody;
    FIELDS(RequestToken, MessageType, MessageBody)
};
template <>
struct APIRequest<void> {
    std::string RequestToken;
    std::string MessageType;
    FIELDS(RequestToken, MessageType)
};

struct APIResult {
    static constexpr int Unreadable = 55, NoAnswer = 99;  // all other codes are the server's

    int ResponseCode = 0;  // 0: success
    std::string ResponseDesc;
    std::string ResponseDetail;
    std::string MessageType;
    FIELDS(ResponseCode, ResponseDesc, ResponseDetail, MessageType)
};
// A std::shared_ptr as T tells an absent body from an empty one.
template <class T>
struct APIResponse : APIResult {
    using Super = APIResult;
    T MessageBody;  // to be read only after a success
    FIELDS(MessageBody)
};
template <>
struct APIResponse<void> : APIResult {};

// The way to the game's own server.
//
//     APITools::InvokeAPIAsync<InboxPackage>(request, {this, &InboxManager::OnRead});
//
// The callback comes exactly once, in a later frame, also while the game is paused, and at the latest after a
// minute. Nothing is sent again by itself.
class APITools {
public:
    template <class TResponse>
    using OnCompleted = Callback<const APIResponse<TResponse>&>;

    template <class TResponse, class TRequest>
    static void InvokeAPIAsync(const TRequest& body, OnCompleted<TResponse> onCompleted = {});
    template <class TResponse, class TRequest>
    static void InvokeAPIAsync(std::string apiName, APIRequest<TRequest> request,
                               OnCompleted<TResponse> onCompleted = {});
};
