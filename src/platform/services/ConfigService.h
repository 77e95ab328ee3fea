#pragma once

#include "platform/base/Seconds.h"
#include "platform/services/ServiceResult.h"

// The remote config: settings that can be changed on the server without a new version of the game. What was
// fetched counts from its activation on.
class ConfigService {
public:
    virtual ~ConfigService() = default;

    virtual void EnsureInitialized(Callback<ServiceResult> done) = 0;
    // Values younger than `cacheAge` are not fetched again.
    virtual void Fetch(Seconds cacheAge, Callback<ServiceResult> done) = 0;
    virtual void Activate(Callback<ServiceResult> done) = 0;
    virtual std::string GetText(std::string_view key) const = 0;  // "" when absent
};
