#pragma once

#include "dialogue/runtime/SpeakerTag.h"

class Chapter;

// "Ansel-4,Iris-5": the chapter is written for Ansel. Players who chose Iris meet her in his place, and him
// in hers.
struct MirrorExpression {
    SpeakerTag written, chosen;

    // None unless the chapter has one, and the player chose its second character.
    static std::optional<MirrorExpression> Of(const Chapter* chapter);

    std::string MirrorSpeaker(const std::string& tag);  // "Ansel-4" gives "Iris-5"
    // "ansel-calm" gives "iris-calm". After a speaker's tag, a picture changes only in the same direction:
    // Iris's own one stays where Ansel's line becomes hers.
    std::string Mirror(const std::string& picture) const;

    bool forward = false, backward = false;  // a tag was of the written one, or of the chosen one
};
