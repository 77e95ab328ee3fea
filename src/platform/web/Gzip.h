#pragma once

#include <optional>
#include <string>
#include <string_view>

// The compression of HTTP. A long game's save shrinks to a fortieth.
std::string Gzip(std::string_view text);
std::optional<std::string> Gunzip(std::string_view packed, size_t maxSize);  // none if damaged, or longer
