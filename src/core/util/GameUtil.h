#pragma once

#include <memory>

#include "core/util/GameColors.h"
#include "core/util/GameFiles.h"
#include "core/util/NumberTexts.h"
#include "core/util/TextTools.h"
#include "core/util/TimeTexts.h"
#include "core/util/WeightedRolls.h"
#include "platform/base/Vector.h"

class Animator;
class Texture;

// What every part of the game needs, declared by topic: GameUtil::FormatNotation(...),
// GameUtil::JoinPath(...).
class GameUtil : public NumberTexts,
                 public TimeTexts,
                 public TextTools,
                 public GameFiles,
                 public GameColors,
                 public WeightedRolls {
public:
    static Vector2 TranslateScreen(Vector2 screenPoint);  // to the main camera's world
    static double GetAnimationLength(const Animator& animator, std::string_view clipName);  // in seconds
    static std::shared_ptr<Texture> DeCompress(const Texture& texture);  // a copy whose pixels can be read
    static std::string GetDeviceID();
};
