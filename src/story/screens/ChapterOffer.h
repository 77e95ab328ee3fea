#pragma once

#include <string>

class Chapter;
class Image;
class Text;

// What a chapter tells and what opens it, the same on every screen that offers it.

std::string PartNames(const Chapter& chapter);
void ShowKeyPrice(const Chapter& chapter, Image* key, Text* price);
// True when a tutorial has to say first what a bonus chapter is: then it begins.
bool ExplainBonusChapter(const Chapter& chapter);
bool IsNextChapter(const Chapter& chapter);  // where the story goes on, or one to be read again
void UnlockNextChapter(Chapter* chapter);    // for its first price; nothing when it is not next
