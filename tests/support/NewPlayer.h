#pragma once

#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

// Somebody who has never seen the game and plays it by taps alone: follows the tutorials, takes what is
// offered, reads, searches, and presses nothing that is covered.
//
//     NewPlayer player;
//     player.GoOn("into the shop", {"cashButton"}, [&] { return player.IsShown("UIPanelGameShop"); });
class NewPlayer : public PlayerGame {
public:
    using Buttons = std::vector<const char*>;

    explicit NewPlayer(Options options = {});  // has just pressed the game's icon

    // Presses one of `ways` when nothing else is to be done: the first one that can be pressed. Ends the test
    // when that leads nowhere.
    void GoOn(const std::string& where, const Buttons& ways, const std::function<bool()>& isThere);

    void Enter(int chapter);                                          // the next one, up to its first line
    void Finish(int chapter);                                         // reads the present chapter to its end
    void Win(int level, int chapter = ChapterManager::ChapterOneID);  // plays until its result shows
    int mostOnBelt = 0;                                               // to search, in that level

private:
    double Act();
    bool Press(const Buttons& buttons);
    bool FollowTutorial();
};
