/*
 * Swaps two characters in speaker tags and picture names. MirrorSpeaker notes in which direction a
 * tag was swapped, and Mirror follows that note, so the tag has to be handled before its pictures.
 */
#include "dialogue/runtime/MirrorExpression.h"

#include "platform/text/ReplaceAll.h"
#include "platform/text/Utf8.h"
#include "story/model/Chapter.h"

std::optional<MirrorExpression> MirrorExpression::Of(const Chapter* chapter) {
    if (!chapter) return std::nullopt;
    const std::string& text = chapter->MirrorExpression();
    size_t comma = text.find(',');
    if (comma == text.npos) return std::nullopt;
    SpeakerTag written(text.substr(0, comma)), chosen(text.substr(comma + 1));
    if (!written.id || chosen.id != chapter->CharacterOptionID()) return std::nullopt;
    return MirrorExpression{written, chosen};
}

std::string MirrorExpression::Mirror(const std::string& picture) const {
    std::string a = Utf8::ToLower(written.name), b = Utf8::ToLower(chosen.name);
    bool isOfWritten = Utf8::ToLower(picture).find(a) != std::string::npos;
    // If both flags are set, forward wins. With neither, the picture's own name decides.
    return forward || (isOfWritten && !backward) ? ReplaceAll(picture, a, b) : ReplaceAll(picture, b, a);
}

// Somebody who goes by another name for a while is known by the ID.
std::string MirrorExpression::MirrorSpeaker(const std::string& tag) {
    SpeakerTag speaker(tag);
    auto is = [&](const SpeakerTag& other) {
        return speaker.id == other.id || speaker.name.find(other.name) != std::string::npos;
    };
    // A tag that fits both counts as the written one.
    bool isWritten = is(written);
    if (!isWritten && !is(chosen)) return tag;
    (isWritten ? forward : backward) = true;
    const SpeakerTag& from = isWritten ? written : chosen;
    const SpeakerTag& to = isWritten ? chosen : written;
    std::string name = ReplaceAll(speaker.name, from.name, to.name);
    if (!speaker.id) return name;
    // For "Ansel-4,Iris-5", a "Stranger-4" becomes "Stranger-5", while "Ansel-7" matches by name
    // alone and becomes "Iris-7".
    return name + "-" + std::to_string(speaker.id == from.id ? *to.id : *speaker.id);
}
