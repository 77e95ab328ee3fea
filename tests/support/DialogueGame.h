#pragma once

#include "dialogue/runtime/KD.h"
#include "support/SmallDialogue.h"
#include "support/TestGame.h"

// Plays a dialogue without a scene, and writes down what players would meet: the lines, "!7" for actions,
// "end".
class DialogueGame : public TestGame {
public:
    DialogueGame();

    bool Begin(const Json& file);  // under the name "small"
    bool Begin(const char* smallDialogue) { return Begin(SmallDialogue(smallDialogue)); }
    // Taps once for each letter: a digit chooses this comment before, "." just goes on.
    std::string Play(const char* smallDialogue, std::string_view taps);

    std::string Take() { return std::exchange(lines, ""); }  // what came since the last time
    void Write(const std::string& line) { lines += (lines.empty() ? "" : " ") + line; }

    KELD_Assign& assign;

private:
    std::string lines;
};
