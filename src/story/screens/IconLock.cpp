/*
 * Plays the opening of a padlock and reports when it is over. The handle `opening` holds the one
 * running routine, and both a reset and a new start stop it first, so an abandoned opening never
 * calls back.
 */
#include "story/screens/IconLock.h"

REGISTER_CLASS(IconLock)

void IconLock::ResetAnimation() {
    opening.Stop();
    animator->SetBool("bonus", chapterType == ChapterType::Bonus);
    animator->SetTrigger("reset");
}

void IconLock::StartAnimationLockOpen(Action callback) {
    const char* clip = chapterType == ChapterType::Bonus ? "anim_lock_open_bonus" : "anim_lock_open";
    opening.Stop();
    opening = StartRoutine(WaitUntilAnimationEnd(clip, std::move(callback)));
}

Routine IconLock::WaitUntilAnimationEnd(std::string clip, Action callback) {
    co_await Wait(0.25_s);  // the confirmation that led here still fades
    animator->SetTrigger("open");
    co_await Wait(Seconds(animator->ClipLength(clip)));
    // Cleared before the callback, which may start or reset the animation itself.
    opening = {};
    callback();
}
