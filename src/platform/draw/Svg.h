#pragma once

#include <map>
#include <string>
#include <string_view>

// An SVG file reduced to what the drawing library understands: elements with their attributes, in plain form. It would
// stumble over anything else, and draw clips and masks as if they were part of the picture.
struct Svg {
    std::string text;
    std::map<std::string, std::string, std::less<>> root;  // the attributes of <svg>

    static Svg Read(std::string_view file);  // throws with the line when it is damaged
};
