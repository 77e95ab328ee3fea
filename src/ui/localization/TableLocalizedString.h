#pragma once

#include "platform/ui/LocalizedText.h"

class Text;

// Binds the text on its object to the entry of a string table that its content names. Texts get one by
// themselves when they need it. In a template it says that a text shows plain data, which may happen to be a
// key, too:
//
//     { "name": "textPlayerName", "Text": "", "TableLocalizedString": { "IsSkipLocalization": true } }
class TableLocalizedString : public LocalizedText {
public:
    CLASS(TableLocalizedString, LocalizedText)
    FIELDS(IsSkipLocalization)

    static TableLocalizedString& Of(Text* text);  // the text's own one, made when it is missing

    // Binds the text to the entry that its present content names, or to none. Runs by itself whenever the
    // content changes.
    void UpdateStringReference();
    void SetFormat(LocalizedString entry, Callback<std::string> onFormatted);
    void SetCallback(Callback<const std::string&> callback);  // gets each translation; replaces the former

    bool IsSkipLocalization = false;  // the text stays as it is written

    LocalizedString Reference() const override;  // with translated arguments

protected:
    void UpdateString(const std::string& translated) override;

private:
    bool IsTranslation(const std::string& content) const;

    std::string oldText;  // what it wrote last
    Callback<std::string> onFormatted;
};
