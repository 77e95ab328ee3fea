#pragma once

#include <string>
#include <string_view>

#include "platform/reflect/Variant.h"
#include "platform/text/Culture.h"
#include "platform/text/Decimal.h"

// Numbers as text.
//
//     n0 n1 ...    1,235   1,234.6         thousands, fixed decimals
//     f0 f2 ...    1235    1234.57         fixed decimals
//     d2           07                      whole number of at least 2 digits
//     G29 or none  1234.567                as short as possible
//     0 and #      "00" 07, "0.00" 2.50, "#.##" 2.5, "#,#" 1,235
//
// In the last kind 0 is a digit that is always written, # one only when there is something to write; so "#"
// writes nothing for 0.
std::string FormatNumber(Decimal value, std::string_view format = "",
                         const Culture& culture = Culture::Device());

// Fills numbered placeholders: Format("{0} of {1:00}", 3, 20). After the colon stands a number or date
// format. A placeholder without an argument stays as it is written; {{ and }} write braces.
std::string Format(const Culture& culture, std::string_view pattern, const Variants& arguments);

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
    return Format(Culture::Device(), pattern, Variants{Variant(args)...});
}
inline std::string Format(std::string_view pattern, const Variants& arguments) {
    return Format(Culture::Device(), pattern, arguments);
}
