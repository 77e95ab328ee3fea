#pragma once

#include <deque>
#include <string>
#include <vector>

#include "dialogue/runtime/KD.h"

// The line where a player reads, and what stands on the stage there. It stays on the device, and reaches its
// disk together with the player's save: what the story has changed by then is in that save, and nothing else.
struct ReadingPlace {
    // Somebody on the stage, by the line that they said last.
    struct Speaker {
        int node = -1;  // none has spoken
        int line = 0;   // or the option that was chosen
        std::string tag, picture;
        bool isShown = false;

        FIELDS(node, line, tag, picture, isShown)
    };

    int subChapterId = 0;  // none: the player reads nowhere
    int playNumber = 0;
    int fileSum = 0;  // of the dialogue's file: another one may lead elsewhere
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

    FIELDS(subChapterId, playNumber, fileSum, line, background, loop, isSplit, isGrey, isFlashback, isBlack,
           effects, speakers, latestSpeaker, isLineShown, isLeft, message, isMessageLeft, checkpoint,
           checkpointOptions)

    static constexpr const char* Key = "ReadingPlace";  // in the device's store
};
