/*
 * Keeps the closing actions of open screens as a stack and runs the top one when the back key goes
 * down.
 */
#include "ui/framework/BackKey.h"

#include "platform/ui/Input.h"

void BackKey::CheckBackKey() {
    if (!Input::WentDown("Escape")) return;
    // Screens that went with their scene had no time to leave.
    std::erase_if(androidBackButtonQueue, [](const Action& action) { return !action.IsCallable(); });
    // A copy, so the action may take itself off the queue while it runs.
    Action close = androidBackButtonQueue.empty() ? backButtonAction : androidBackButtonQueue.back();
    close();
}

void BackKey::AddAndroidQueue(Action action) {
    RemoveAndroidQueue(action);
    androidBackButtonQueue.push_back(std::move(action));
}

void BackKey::RemoveAndroidQueue(const Action& action) {
    std::erase(androidBackButtonQueue, action);
}
