#pragma once

#include <memory>

#include "core/util/GameColors.h"
#include "core/util/GameFiles.h"
#include "core/util/NumberTexts.h"
#include "core/util/TextUtil.h"
#include "core/util/TimeUtil.h"
#include "core/util/WeightedRolls.h"
#include "platform/base/Vector.h"

class Animator;
class Texture;

// More services for every part of the game, called as GameUtil::FormatNotation(...) and declared by topic.
// Texts and times are reached through Util as well.
class GameUtil : public TextUtil,        // checking, cleaning, taking apart
                 public TimeUtil,        // dates and lengths of time, as texts and numbers
                 public NumberTexts,     // "12.34 M", "12.50%"
                 public GameColors,      // from texts, and those that many screens share
                 public GameFiles,       // reading, writing and copying synchronously; checksums
                 public WeightedRolls {  // random picks
public:
    static Vector2 TranslateScreen(Vector2 screenPoint);  // to the main camera's world
    static double GetAnimationLength(const Animator& animator, std::string_view clipName);  // in seconds
    static std::shared_ptr<Texture> DeCompress(const Texture& texture);  // a copy whose pixels can be read
    static std::string GetDeviceID();
};
