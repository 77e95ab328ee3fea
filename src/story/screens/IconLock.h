#pragma once

#include "core/records/db/StoryRows.h"
#include "platform/tween/Animator.h"
#include "platform/ui/Image.h"

// The padlock of a chapter, which springs open when the chapter is unlocked.
class IconLock : public Component {
public:
    CLASS(IconLock, Component)
    FIELDS(animator, imageLockPad, imageLockTail)

    void ResetAnimation();  // closed
    // `callback` comes when it is open, unless the screen was left before.
    void StartAnimationLockOpen(Action callback);
    bool IsOpening() const { return opening.IsRunning(); }

    ChapterType chapterType = ChapterType::Normal;
    Ref<Animator> animator;
    Ref<Image> imageLockPad, imageLockTail;

private:
    Routine WaitUntilAnimationEnd(std::string clip, Action callback);

    RoutineHandle opening;
};
