#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "platform/object/Component.h"
#include "platform/text/Random.h"

// Plays the game by chance, for `--random SEED` and for a test: taps, drags, types, presses the back key and
// turns the screen. It likes best what it has pressed least, and so gets everywhere. Now and then it wants to
// go home, and writes an error when no way leads there.
class RandomPlayer : public Component {
public:
    CLASS(RandomPlayer, Component)

    static RandomPlayer* Begin(int seed);

    std::set<std::string> seenScreens;  // menu states, pages and popups

private:
    Routine Play();
    Routine GoHome();
    Routine Tap();
    Routine Drag();
    Routine PressBack();
    Routine Touch(Vector2 from, Vector2 to, int frames);
    void TurnScreen();

    SceneObject* ChooseTarget();
    void LookAround();
    std::string Place() const;

    Random random{0};
    std::map<std::string, int> presses;  // by the names of what was pressed
};
