#pragma once

#include <string>

// The number and date format of a locale. Texts for the player use the device's culture; saved texts,
// requests and numbers in content are invariant. A text that is read back needs the culture that wrote it.
struct Culture {
    std::string decimalPoint = ".";
    std::string thousands = ",";
    std::string dateSeparator = "/";
    std::string timeSeparator = ":";

    static const Culture& Invariant();
    static Culture& Device();  // assign to change it
};
