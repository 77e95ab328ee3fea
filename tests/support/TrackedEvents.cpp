/*
 * Turns the recorded LogEvent calls into lines of text that a test can compare whole, then starts
 * a new record.
 */
#include "support/TrackedEvents.h"

#include "platform/services/LocalServices.h"
#include "platform/services/Services.h"

static std::string ValueText(const AnalyticsValue& value) {
    if (const auto* text = std::get_if<std::string>(&value)) return "'" + *text + "'";
    if (const auto* whole = std::get_if<int64_t>(&value)) return std::to_string(*whole);
    std::string text = ToString(std::get<double>(value));
    // A double of 3 prints as "3" and becomes "3.0", unlike the integer 3; 3.5 has its point
    // already.
    return text.find_first_not_of("-0123456789") == std::string::npos ? text + ".0" : text;
}

std::string TrackedEvents() {
    std::string events;
    for (const FakeService::Call& call : FakeService::Of(Services::Analytics()).Calls()) {
        if (call.method != "LogEvent") continue;
        events += call.arguments.at(0).ToString();
        for (const auto& [name, value] : *call.arguments.at(1).Get<AnalyticsParameters>())
            events += " " + name + "=" + ValueText(value);
        events += "\n";
    }
    // A new service has no calls, so no event is returned twice. References to the old one end
    // here.
    Services::All().analytics = std::make_unique<LocalAnalytics>();
    return events;
}
