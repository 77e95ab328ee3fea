#pragma once

#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/services/AnalyticsService.h"

// A value that is told about an event. Numbers and enumeration values are counted as numbers, whole ones as
// integers; a bool is the text "True" or "False". Anything else does not compile.
class TrackedValue {
public:
    template <class T>
    requires std::is_convertible_v<const T&, std::string_view> TrackedValue(const T& text)
        : value(std::string(std::string_view(text))) {}

    template <class T>
    requires std::is_arithmetic_v<T> TrackedValue(T given) {
        if constexpr (std::is_same_v<T, bool>)
            value = given ? "True" : "False";
        else if constexpr (std::is_integral_v<T> && (std::is_signed_v<T> || sizeof(T) < sizeof(int64_t)))
            value = int64_t(given);
        else
            value = FromDouble(double(given));
    }

    template <class T>
    requires std::is_enum_v<T> TrackedValue(T given) : value(int64_t(given)) {}

    const AnalyticsValue& Get() const { return value; }

private:
    static AnalyticsValue FromDouble(double number);

    AnalyticsValue value;
};

// Their names, and what they are: {{"StoryId", story.ID()}, {"Value", rating}}
using TrackingPayload = std::vector<std::pair<std::string, TrackedValue>>;
