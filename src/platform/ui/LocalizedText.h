#pragma once

#include "platform/data/LocalizedString.h"
#include "platform/object/Component.h"

// Keeps the text on its object in the selected language:
//
//     "Text": "Leave", "LocalizedText": { "table": "String-UI-Popup", "entry": "Leave" }
//
// While the entry is unknown the text stays as it is, and no event is raised.
class LocalizedText : public Component {
public:
    CLASS(LocalizedText, Component)
    FIELDS(table, entry, arguments)

    void SetReference(LocalizedString reference);  // and refreshes
    virtual LocalizedString Reference() const { return {table, entry, arguments}; }
    void Refresh();

    Event<const std::string&> OnUpdate;  // the translated text, when it has been written

    std::string table;
    std::string entry;
    Variants arguments;

protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual void UpdateString(const std::string& translated);
};
