#include "hidden_object/meta/Ladder.h"

#include "story/model/Chapter.h"

int RegularLevels(int chapterId) {
    constexpr int FirstChapter = 1010101;
    return chapterId == FirstChapter ? 15 : 30;
}

bool IsLoopOpen(const Chapter* chapter) {
    return chapter && chapter->IsLoopAvailable();
}
