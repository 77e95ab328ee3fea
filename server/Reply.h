#pragma once

#include <memory>
#include <string>

// The whole JSON of an answer. Shared, since that with the game's database is long.
using Reply = std::shared_ptr<const std::string>;

// `body` is JSON already; empty when there is none.
Reply SuccessReply(const std::string& messageType, const std::string& body = "");
Reply FailureReply(const std::string& messageType, int code, const std::string& description);
