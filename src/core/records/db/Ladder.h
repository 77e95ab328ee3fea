#pragma once

#include <memory>

class Chapter;
struct LevelMenuChallengeSave;
struct UserData;

// Each chapter's ladder begins with its regular levels. Where the chapter is open for it, a loop of 15 levels
// follows, which starts again with the last regular one.
constexpr int LoopLevels = 15;

int RegularLevels(int chapterId);
bool IsLoopOpen(const Chapter* chapter);  // false without a chapter

// The save of the latest level that can be played; a new one of level 1 for a chapter not played yet.
std::shared_ptr<LevelMenuChallengeSave> GetLatestLevel(UserData& user, int chapterId);
