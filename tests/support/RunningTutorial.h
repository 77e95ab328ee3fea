#pragma once

#include "menus/tutorial/TutorialManager.h"

// Blocks the UI as long as it lives, as a tutorial does that is on the screen.
class RunningTutorial {
public:
    RunningTutorial() {
        tutorial.Start();
        G::Tutorial().currentTutorial = &tutorial;
    }

private:
    Tutorial tutorial{std::make_shared<TutorialDB>()};
};
