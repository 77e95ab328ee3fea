#pragma once

#include <string>

#include "platform/base/Callback.h"
#include "platform/reflect/Json.h"
#include "platform/routine/Routine.h"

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
    static constexpr int Unreadable = 55, NoAnswer = 99;  // made here, all others by the server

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
    static void InvokeAPIAsync(const TRequest& body, OnCompleted<TResponse> onCompleted = {}) {
        InvokeAPIAsync<TResponse>(body.GetApiName(), CreateRequest(body.GetMessageType(), body), onCompleted);
    }
    // For a body that does not name its route, or none.
    template <class TResponse, class TRequest>
    static void InvokeAPIAsync(const std::string& apiName, APIRequest<TRequest> request,
                               OnCompleted<TResponse> onCompleted = {}) {
        request.RequestToken = ApiKey();
        Send(apiName, WriteJson(request),
             [type = request.MessageType, onCompleted](const std::string& answer) {
                 onCompleted(ReadResponse<TResponse>(answer, type));
             });
    }

    template <class TRequest>
    static APIRequest<TRequest> CreateRequest(std::string messageType, TRequest body) {
        return {"", std::move(messageType), std::move(body)};
    }

private:
    using OnAnswer = Callback<const std::string&>;

    static std::string ApiKey();
    static void Send(const std::string& apiName, std::string json, OnAnswer onAnswer);
    static Routine doInvoke(std::string apiName, std::string json, OnAnswer onAnswer);

    template <class TResponse>
    static APIResponse<TResponse> ReadResponse(const std::string& answer, const std::string& messageType) {
        APIResponse<TResponse> failed;
        failed.MessageType = messageType;
        failed.ResponseCode = APIResult::NoAnswer;
        failed.ResponseDesc = "Unknown Error";
        if (answer.empty()) return failed;
        try {
            return ReadJson<APIResponse<TResponse>>(answer);
        } catch (const JsonError& error) {
            failed.ResponseCode = APIResult::Unreadable;
            failed.ResponseDesc = "Failed to parse JSON : " + std::string(error.what());
            failed.ResponseDetail = answer;
            return failed;
        }
    }
};
