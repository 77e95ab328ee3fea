#pragma once

#include <vector>

#include "platform/base/Callback.h"

// The phone's back button, or Escape: a stack of handlers, so that it closes what was opened last. Popups
// take part by themselves, other screens add what closes them and remove it once they are gone. It does
// nothing behind the loading overlay. Part of the UIManager: `G::UI()->AddAndroidQueue(...)`.
class BackKey {
public:
    void AddAndroidQueue(Action action);  // one that is there already moves to the top
    void RemoveAndroidQueue(const Action& action);
    void UpdateAndroidBackButton(Action action) { backButtonAction = std::move(action); }
    void RemoveAndroidBackButton(const Action& action);  // the next scene may have set its own already

    std::vector<Action> androidBackButtonQueue;  // the last one is the top
    Action backButtonAction;                     // the scene's own, when nothing is open

protected:
    void CheckBackKey();  // every frame
};
