#pragma once

enum class RewardType;
class Chapter;

// Each chapter's ladder begins with its regular levels. Where the chapter is open for it, a loop of 15 levels
// follows, which starts again with the last regular one.
constexpr int LoopLevels = 15;

int RegularLevels(int chapterId);
bool IsLoopOpen(const Chapter* chapter);  // false without a chapter
// The next level whose chest gives that, from where the player stands. 0: none.
int NextLevelWith(RewardType reward, int chapterId);
