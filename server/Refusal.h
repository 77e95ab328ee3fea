#pragma once

#include <stdexcept>
#include <string>

#include "backend/records/CloudSave.h"
#include "backend/records/UserRequests.h"

// Thrown by a route: the game gets this code and text in place of an answer.
struct Refusal : std::runtime_error {
    enum Code {
        OtherDevice = LoginRequest::OtherDevice,
        Deleted = LoginRequest::Deleted,
        ReceiptsMissing = CloudSaveRequest::ReceiptsMissing,
        BadRequest = 400,
        OtherPlayer = LoginRequest::OtherPlayer,
        WrongKey = 403,
        NotFound = 404,
        Damaged = 500
    };

    Refusal(Code code, const std::string& text) : std::runtime_error(text), code(code) {}
    Code code;
};
