#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Percent-encoding.
std::string EscapeUrl(std::string_view text);    // everything but letters, digits and -_.~ becomes %XX
std::string UnescapeUrl(std::string_view text);  // also turns "+" into a blank; a damaged %XX stays as it is

// The pairs of "name=value&...", in order, without blanks around them. Of a repeated name the first value
// counts. A query that was escaped as a whole is unescaped first; single values stay as they are.
std::vector<std::pair<std::string, std::string>> ParseQuery(std::string_view query);
