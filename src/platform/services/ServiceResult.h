#pragma once

#include <string>
#include <vector>

#include "platform/base/Callback.h"

// How a call to a third-party service ended.
struct ServiceResult {
    enum class Kind { Succeeded, Cancelled, Failed, Taken };

    Kind kind = Kind::Succeeded;
    // What failed; each next one says why the one before did, the service itself last.
    std::vector<std::string> errors;

    static ServiceResult Cancelled() { return {Kind::Cancelled, {}}; }
    static ServiceResult Failed(std::string error) { return {Kind::Failed, {std::move(error)}}; }
    // The account cannot be linked, as it belongs to another user. Who signs in with it becomes that user.
    static ServiceResult Taken() { return {Kind::Taken, {"this account belongs to another user"}}; }

    bool Succeeded() const { return kind == Kind::Succeeded; }
    bool IsCancelled() const { return kind == Kind::Cancelled; }
    bool IsTaken() const { return kind == Kind::Taken; }
    std::string Error() const { return errors.empty() ? "" : errors.back(); }
};
