#pragma once

#include "dialogue/runtime/KD.h"

// What a dialogue's comment says to the player.
namespace DialogueLine {

// As the string tables know it: with plain quotes, dashes and points.
std::string RemoveUTF8Format(std::string text);

// The text of a line or an option as authors wrote it. None of a node that has no such comment.
std::string KeyOf(const KD::NodeData& data, int comment);

// Options that stand for somebody end in "-" and an ID; these are the words before it, or all.
std::string WithoutID(const std::string& text);

// The translation, or none when there is no such entry.
std::optional<std::string> Translate(const std::string& key);

}  // namespace DialogueLine
