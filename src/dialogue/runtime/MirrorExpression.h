#pragma once

#include "dialogue/runtime/SpeakerTag.h"

class Chapter;

// "Ansel-4,Iris-5": the chapter is written for Ansel. Players who chose Iris meet her in his place, and him
// in hers.
struct MirrorExpression {
    SpeakerTag written, chosen;

    // None unless the chapter has one, and the player chose its second character.
    static std::optional<MirrorExpression> Of(const Chapter* chapter);

    std::string Mirror(const std::string& picture) const;     // "ansel-calm" gives "iris-calm"
    std::string MirrorSpeaker(const std::string& tag) const;  // "Ansel-4" gives "Iris-5"
};
