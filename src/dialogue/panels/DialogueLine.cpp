/*
 * Turns a node's comment into the key of a string table and looks that key up. KeyOf takes an
 * option's ID off first and only then normalises the punctuation.
 */
#include "dialogue/panels/DialogueLine.h"

#include "dialogue/scene/DialogueVariables.h"
#include "platform/text/ReplaceAll.h"
#include "ui/localization/TableLocalizationManager.h"

std::string DialogueLine::RemoveUTF8Format(std::string text) {
    // " \r" stands before "\r", so that the space goes too: "Yes \r" becomes "Yes".
    constexpr const char* replacements[][2] = {{"’", "'"}, {"…", "..."}, {"–", "-"}, {"“", "'"},
                                               {"”", "'"}, {" \r", ""},  {"\r", ""}, {"\"", "'"}};
    for (const auto& [written, plain] : replacements) text = ReplaceAll(std::move(text), written, plain);
    return text;
}

std::string DialogueLine::WithoutID(const std::string& text) {
    // Only the last dash counts: "Well-known-12" gives "Well-known".
    size_t dash = text.rfind('-');
    return dash == text.npos || dash == 0 ? text : text.substr(0, dash);
}

std::string DialogueLine::KeyOf(const KD::NodeData& data, int comment) {
    if (comment < 0 || comment >= int(data.comments.size())) return "";
    const std::string& text = data.comments[size_t(comment)];

    std::string kind = VariableOf(data, "action").ToString();
    bool endsInID = kind == "narratorOption" || kind == "characterOption";
    // The ID goes first, since an en dash turned into "-" could be taken for the dash before it.
    return RemoveUTF8Format(endsInID ? WithoutID(text) : text);
}

std::optional<std::string> DialogueLine::Translate(const std::string& key) {
    TableLocalizationManager* tables = G::TableLocalization();
    std::optional<LocalizedString> entry = tables ? tables->FindEntry(key) : std::nullopt;
    if (!entry) return {};
    return entry->Fetch().text;
}
