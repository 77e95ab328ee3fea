#pragma once

#include <memory>
#include <string>

#include "platform/base/Callback.h"
#include "platform/reflect/Json.h"
#include "platform/routine/Routine.h"
#include "platform/web/Web.h"

// The body of a request to the backend, and its route.
class IAPIRequestBody {
public:
    virtual ~IAPIRequestBody() = default;

    virtual const std::string& GetApiName() const = 0;
    virtual const std::string& GetMessageType() const = 0;
};

// Each kind is a record that names its route:
//
//     struct ReadInboxRequest : AbstractAPIRequestBody {
//         ReadInboxRequest() : AbstractAPIRequestBody("Inbox", "readInbox") {}
//         std::string InboxId;
//         FIELDS(InboxId)
//     };
class AbstractAPIRequestBody : public IAPIRequestBody {
public:
    AbstractAPIRequestBody(std::string apiName, std::string messageType)
        : _apiName(std::move(apiName)), _messageType(std::move(messageType)) {}

    const std::string& GetApiName() const override { return _apiName; }
    const std::string& GetMessageType() const override { return _messageType; }

private:
    std::string _apiName, _messageType;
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
    enum Code {
        Success = 0,

        // By the server
        OtherDevice = 5,      // the user plays on another one
        Deleted = 7,          // the user is, at the player's wish and for good
        ReceiptsMissing = 8,  // see CloudSaveRequest
        Outdated = 9,         // the cloud has a later save
        BadRequest = 400,
        Unauthorized = 401,  // as far as it knows, the player meant has not signed in on this device
        WrongKey = 403,
        NotFound = 404,
        Damaged = 500,

        // Made here
        Unreadable = 55,
        NoResponse = 99
    };

    int ResponseCode = Success;
    std::string ResponseDesc;
    std::string ResponseDetail;
    std::string MessageType;
    FIELDS(ResponseCode, ResponseDesc, ResponseDetail, MessageType)

    bool Succeeded() const { return ResponseCode == Success; }
    // For where a wrong success would harm the player: "{}" and a proxy's own JSON read like one.
    bool IsConfirmedSuccess() const { return Succeeded() && !MessageType.empty(); }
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

// One call: the request, and the response once it is there.
template <class TRequest, class TResponse>
struct APIObject {
    APIRequest<TRequest> Request;
    std::shared_ptr<APIResponse<TResponse>> Response;
    FIELDS(Request, Response)
};

// The client of the game's own server.
//
//     APITools::InvokeAPIAsync<InboxPackage>(request, {this, &InboxManager::OnRead});
//
// The callback comes exactly once, in a later frame, also while the game is paused. The timeout is a minute;
// there are no automatic retries.
class APITools {
public:
    template <class TResponse>
    using OnCompleted = Callback<const APIResponse<TResponse>&>;

    template <class TResponse, class TRequest>
    static void InvokeAPIAsync(const TRequest& body, OnCompleted<TResponse> onCompleted = {}) {
        InvokeAPIAsync<TResponse>(body.GetApiName(), body.GetMessageType(), body, std::move(onCompleted));
    }
    // For a body that does not name its route.
    template <class TResponse, class TRequest>
    static void InvokeAPIAsync(const std::string& apiName, const std::string& messageType,
                               const TRequest& body, OnCompleted<TResponse> onCompleted = {}) {
        InvokeAPIAsync<TResponse>(apiName, CreateRequest(messageType, body), std::move(onCompleted));
    }
    template <class TResponse, class TRequest>
    static void InvokeAPIAsync(const std::string& apiName, APIRequest<TRequest> request,
                               OnCompleted<TResponse> onCompleted = {}) {
        Start(doInvoke(apiName, Call<TResponse>(std::move(request)), std::move(onCompleted)));
    }

    // The same synchronously: it blocks the game until the response is there.
    template <class TResponse, class TRequest>
    static APIResponse<TResponse> InvokeAPI(const TRequest& body) {
        return InvokeAPI<TResponse>(body.GetApiName(), body.GetMessageType(), body);
    }
    template <class TResponse, class TRequest>
    static APIResponse<TResponse> InvokeAPI(const std::string& apiName, const std::string& messageType,
                                            const TRequest& body) {
        return InvokeAPI<TResponse>(apiName, CreateRequest(messageType, body));
    }
    template <class TResponse, class TRequest>
    static APIResponse<TResponse> InvokeAPI(const std::string& apiName, APIRequest<TRequest> request) {
        auto call = Call<TResponse>(std::move(request));
        RunToEnd(doInvoke(apiName, call, OnCompleted<TResponse>()));
        return *call->Response;
    }

    template <class TRequest>
    static APIRequest<TRequest> CreateRequest(std::string messageType, TRequest body) {
        return {"", std::move(messageType), std::move(body)};
    }

    template <class TRequest, class TResponse>
    static Routine doInvoke(std::string apiName, std::shared_ptr<APIObject<TRequest, TResponse>> call,
                            OnCompleted<TResponse> onCompleted) {
        call->Request.RequestToken = ApiKey();
        WebRequestPtr request = Post(apiName, WriteJson(call->Request));
        while (!request->IsDone()) co_await WaitReal(0.25_s);
        call->Response = ReadResponse<TResponse>(request->Body(), call->Request.MessageType);
        onCompleted(*call->Response);
    }

private:
    template <class TResponse, class TRequest>
    static auto Call(APIRequest<TRequest> request) {
        using Object = APIObject<TRequest, TResponse>;
        return std::make_shared<Object>(Object{std::move(request), nullptr});
    }

    static std::string ApiKey();
    static WebRequestPtr Post(const std::string& apiName, std::string json);
    static void Start(Routine routine);
    static void RunToEnd(Routine routine);

    template <class TResponse>
    static std::shared_ptr<APIResponse<TResponse>> ReadResponse(const std::string& text,
                                                                const std::string& messageType) {
        auto response = std::make_shared<APIResponse<TResponse>>();
        try {
            if (!text.empty()) {
                ReadJson(text, *response);
                return response;
            }
            response->ResponseCode = APIResult::NoResponse;
            response->ResponseDesc = "Unknown Error";
        } catch (const JsonError& error) {
            *response = APIResponse<TResponse>();  // it may have been read in part
            response->ResponseCode = APIResult::Unreadable;
            response->ResponseDesc = "Failed to parse JSON : " + std::string(error.what());
            response->ResponseDetail = text;
        }
        response->MessageType = messageType;
        return response;
    }
};
