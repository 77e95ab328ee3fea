#pragma once

#include "dialogue/scene/UIDialogue.h"
#include "support/SmallDialogue.h"
#include "support/StoryGame.h"

// A chapter of two parts that is played on its stage, without a loading screen.
//
//     StageGame game;
//     game.Write(1, "1 (Narrative) It is night. > 2 \n 2 (Wren-1) Who is there?");
//     game.Open();
//     game.Next();
class StageGame : public StoryGame {
public:
    StageGame();

    void WriteFile(int part, Json file);
    void Write(int part, std::string_view smallDialogue) { WriteFile(part, SmallDialogue(smallDialogue)); }
    UIDialogue& Open();

    UIDialogue& Stage() const { return *UIDialogue::myInstance(); }
    std::string Shown() const;  // the line that the player has before him
    using StoryGame::Tap;
    void Tap();          // on the scene
    std::string Next();  // taps, and waits until the next line stands there
    std::string Choose(int option);
    void Settle();  // until a tap would lead on, or a choice is to be made
};
