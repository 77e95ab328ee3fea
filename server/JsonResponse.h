#pragma once

#include <memory>
#include <string>

// The whole JSON of a response. Shared, since that with the game's database is long.
using JsonResponse = std::shared_ptr<const std::string>;

// `body` is JSON already; empty when there is none.
JsonResponse SuccessResponse(const std::string& messageType, const std::string& body = "");
JsonResponse ErrorResponse(const std::string& messageType, int code, const std::string& description);
