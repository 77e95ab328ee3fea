#pragma once

#include <string>

// The events that the analytics service got since the last call, one a line, with what they tell. Texts are
// quoted, and numbers that are no integers have a decimal point:
//
//     ChapterRateComplete ChapterId=1010101 Value=3.5
std::string TrackedEvents();
