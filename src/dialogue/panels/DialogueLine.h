#pragma once

#include "dialogue/runtime/KD.h"

// What a dialogue's comment says to the player.
namespace DialogueLine {

// Normalises quotes, dashes and ellipses to ASCII, as the keys of the string tables have them.
std::string RemoveUTF8Format(std::string text);

// The key of a line or an option in the string tables: its text as authors wrote it. Empty when the node has
// no such comment.
std::string KeyOf(const KD::NodeData& data, int comment);

// Options that stand for somebody end in "-" and an ID; these are the words before it, or all.
std::string WithoutID(const std::string& text);

// The translation, or none when there is no such entry.
std::optional<std::string> Translate(const std::string& key);

}  // namespace DialogueLine
