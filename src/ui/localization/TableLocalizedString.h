#pragma once

#include "platform/ui/LocalizedText.h"

class Text;

// Binds the text on its object to the entry of a string table that its content names. Texts get one by
// themselves when they need it. In a template it says that a text only ever shows plain data, which may
// happen to be a key, too:
//
//     { "name": "textPlayerName", "Text": "", "TableLocalizedString": { "IsSkipLocalization": true } }
//
// Code that sets this does so before it writes the text, or calls TableLocalizationManager::SetPlainText.
class TableLocalizedString : public LocalizedText {
public:
    CLASS(TableLocalizedString, LocalizedText)
    FIELDS(IsSkipLocalization, isFormatted, oldText)  // the last two for copies

    static TableLocalizedString& Of(Text* text);  // the text's own one, made when it is missing

    // Binds the text to the entry that its present content names, or to none. Runs by itself whenever the
    // content changes.
    void UpdateStringReference();
    void SetFormat(LocalizedString entry, Callback<std::string> onFormatted);
    void SetPlainText(std::string content);
    void SetCallback(Callback<const std::string&> callback);  // gets each translation; replaces the former

    bool IsSkipLocalization = false;  // its content is never taken for a key; SetFormat still works

    LocalizedString Reference() const override;  // with translated arguments

protected:
    void UpdateString(const std::string& translated) override;

private:
    std::string oldText;       // the content that it has dealt with: what it wrote, or found to be plain
    bool isFormatted = false;  // the entry was given, not found by the content
    bool isWriting = false;    // what callbacks make of the translation belongs to it
    Callback<std::string> onFormatted;
};
