#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

using AnalyticsValue = std::variant<std::string, int64_t, double>;
using AnalyticsParameters = std::vector<std::pair<std::string, AnalyticsValue>>;

// Analytics: counts what players do. The names that the reports know are in AnalyticsNames.h.
class AnalyticsService {
public:
    virtual ~AnalyticsService() = default;

    virtual void LogEvent(std::string name, AnalyticsParameters parameters = {}) = 0;
    // For the advertisers' side: events with a value that is added up.
    virtual void LogAppEvent(std::string name, double valueToSum = 0,
                             AnalyticsParameters parameters = {}) = 0;
};
