#include "dialogue/runtime/MirrorExpression.h"

#include "platform/text/ParseNumber.h"
#include "platform/text/ReplaceAll.h"
#include "platform/text/Utf8.h"
#include "story/model/Chapter.h"

static std::optional<MirrorExpression::Character> ReadCharacter(const std::string& tag) {
    size_t dash = tag.rfind('-');
    if (dash == tag.npos || dash == 0) return std::nullopt;
    std::optional<int> id = ParseInt(tag.substr(dash + 1));
    if (!id) return std::nullopt;
    return MirrorExpression::Character{tag.substr(0, dash), *id};
}

std::optional<MirrorExpression> MirrorExpression::Of(const Chapter* chapter) {
    if (!chapter) return std::nullopt;
    const std::string& text = chapter->MirrorExpression();
    size_t comma = text.find(',');
    if (comma == text.npos) return std::nullopt;
    auto written = ReadCharacter(text.substr(0, comma)), chosen = ReadCharacter(text.substr(comma + 1));
    if (!written || !chosen || chosen->id != chapter->CharacterOptionID()) return std::nullopt;
    return MirrorExpression{*written, *chosen};
}

std::string MirrorExpression::Mirror(const std::string& picture) const {
    std::string a = Utf8::ToLower(written.name), b = Utf8::ToLower(chosen.name);
    std::string lower = Utf8::ToLower(picture);
    return lower.find(a) != lower.npos ? ReplaceAll(picture, a, b) : ReplaceAll(picture, b, a);
}

// Somebody who goes by another name for a while is known by the ID.
std::string MirrorExpression::MirrorSpeaker(const std::string& tag) const {
    std::optional<Character> speaker = ReadCharacter(tag);
    if (!speaker) return tag;
    auto is = [&](const Character& other) {
        return speaker->id == other.id || speaker->name.find(other.name) != std::string::npos;
    };
    if (!is(written) && !is(chosen)) return tag;
    const Character& from = is(written) ? written : chosen;
    const Character& to = is(written) ? chosen : written;
    int id = speaker->id == from.id ? to.id : speaker->id;
    return ReplaceAll(speaker->name, from.name, to.name) + "-" + std::to_string(id);
}
