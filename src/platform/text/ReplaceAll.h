#pragma once

#include <string>
#include <string_view>

// The text with `by` wherever `part` stood. What is put in is not looked at again.
std::string ReplaceAll(std::string text, std::string_view part, std::string_view by);
