#pragma once

#include <deque>
#include <string>
#include <vector>

#include "dialogue/runtime/KD.h"

class Chapter;

// The line that a player was reading, and what stood on the stage there. It stays on the device, and reaches
// its disk together with the player's save: what the story has changed by then is in that save, and nothing
// else.
//
// Each chapter and each side story has its own, until that part has been read to its end.
struct ReadingPlace {
    static constexpr const char* Key = "ReadingPlace";  // in the device's store; which story follows
    static void ForgetAll();
    static bool IsIn(const Chapter& chapter);  // it does not begin at its first line

    // Somebody on the stage, by the line that they said last.
    struct Speaker {
        int node = -1;             // none in this part
        std::string tag, picture;  // whom the player chose may stand in the place of the file's
        bool isShown = false;

        FIELDS(node, tag, picture, isShown)
    };

    int fileSum = 0;     // of the dialogue's file: another one may lead elsewhere
    int playNumber = 0;  // of the chapter: whoever reads it again begins
    KD::Place line;

    std::string background, loop;
    bool isSplit = false, isGrey = false, isFlashback = false, isBlack = false;
    std::vector<int> effects;       // the actions whose pictures stay
    std::vector<Speaker> speakers;  // one for each panel
    int latestSpeaker = -1;         // a place in `speakers`
    bool isLineShown = false;       // theirs
    bool isLeft = true;             // where somebody spoke last
    std::string message;            // on the telephone, above the present one; as the file has it
    bool isMessageLeft = false;
    std::string checkpoint;
    std::deque<bool> checkpointOptions;

    FIELDS(fileSum, playNumber, line, background, loop, isSplit, isGrey, isFlashback, isBlack, effects,
           speakers, latestSpeaker, isLineShown, isLeft, message, isMessageLeft, checkpoint,
           checkpointOptions)
};
