#pragma once

// Each chapter's ladder begins with its regular levels. Where the chapter is open for it, a loop of 15 levels
// follows, which starts again with the last regular one.
constexpr int LoopLevels = 15;

int RegularLevels(int chapterId);
