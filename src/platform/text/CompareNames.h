#pragma once

#include <string_view>

// The collation of names in lists: letters by alphabet whatever their case, "anna" before "Anna", and an
// absent name first. Below 0 when `a` comes first, 0 when they are the same.
int CompareNames(std::string_view a, std::string_view b);
