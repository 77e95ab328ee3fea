/*
 * Wraps an answer in the JSON of an APIResult; a body is joined in as text, so that it need not be
 * parsed.
 */
#include "JsonResponse.h"

#include "backend/APITools.h"

JsonResponse SuccessResponse(const std::string& messageType, const std::string& body) {
    std::string text = WriteJson(APIResult{.MessageType = messageType});
    if (!body.empty()) {
        // Opens the object again: {"a":1} with the body [2] becomes {"a":1,"MessageBody":[2]}.
        text.pop_back();
        text += ",\"MessageBody\":" + body + "}";
    }
    return std::make_shared<std::string>(std::move(text));
}

JsonResponse ErrorResponse(const std::string& messageType, int code, const std::string& description) {
    return std::make_shared<std::string>(WriteJson(APIResult{code, description, "", messageType}));
}
