#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "platform/text/Culture.h"

// Whole numbers: blanks around and a sign are fine; anything else, or a number out of range, gives none.
std::optional<int> ParseInt(std::string_view text);
std::optional<int64_t> ParseInt64(std::string_view text);

// Also takes thousands separators and an exponent. Name the culture that wrote the text.
std::optional<double> ParseDouble(std::string_view text, const Culture& culture);
