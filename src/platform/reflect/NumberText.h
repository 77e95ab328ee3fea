#pragma once

#include <cstdint>
#include <string>

// The shortest text that reads back as the same number: 50, 10.5, 1000000, 1e+20. The same in every culture.
std::string NumberText(double value);
std::string NumberText(float value);
std::string NumberText(int64_t value);
