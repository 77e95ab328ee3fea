#pragma once

#include <stdexcept>
#include <string>

#include "backend/APITools.h"

// Thrown by a route: the game gets this code and text as the response.
struct ApiError : std::runtime_error {
    ApiError(APIResult::Code code, const std::string& text) : std::runtime_error(text), code(code) {}
    APIResult::Code code;
};
