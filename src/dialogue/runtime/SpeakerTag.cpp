/*
 * Splits a tag at its last dash, so the name itself may contain dashes.
 */
#include "dialogue/runtime/SpeakerTag.h"

#include "platform/text/ParseNumber.h"

SpeakerTag::SpeakerTag(const std::string& tag) : name(tag) {
    size_t dash = tag.rfind('-');
    if (dash == tag.npos || dash == 0) return;
    id = ParseInt(std::string_view(tag).substr(dash + 1));
    // "Mary-Ann" has no number and stays whole.
    if (id) name = tag.substr(0, dash);
}
