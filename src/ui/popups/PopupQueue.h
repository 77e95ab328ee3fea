#pragma once

#include <map>

#include "core/records/db/ConfigRows.h"
#include "core/records/save/ServiceSaves.h"
#include "platform/reflect/Variant.h"
#include "ui/framework/StateMenu.h"
#include "ui/popups/UIPopup.h"

// One popup class: its instance, its row of the database, and the requests that wait.
struct PopupPriorityData {
    struct Request {
        Variants args;
        Action callback;  // when the popup has hidden again
    };

    std::string id;  // the class name
    Ref<UIPopup> popup;
    Ref<UIPopup> key;  // its template
    std::shared_ptr<const PopupPrioritiesDB> db;
    std::shared_ptr<PopupPrioritySave> save;
    int64_t nextOccuranceAt = 0;    // may show when the game's clock is past this
    std::vector<Request> requests;  // the oldest first
};

// Decides which of the requested popups shows next, by its row in the table PopupPriorities, by what is open,
// and by the menu state. Part of the popup manager's object; all requests go through G::Popup().
class PopupQueue : public Component {
public:
    CLASS(PopupQueue, Component)
    FIELDS(canvasUI, popupPrefabs)

    // False when the popup may not appear (any more). The template is the first of `popupPrefabs` with this
    // class, or "Popups/" + popupName.
    bool AddToPriorityPopup(const std::string& popupName, Action callback = {}, Variants args = {});
    void AddActivePopup(UIPopup* popup);  // every popup says that it starts to show
    bool IsPopupActive() const;           // something shows or waits
    UIPopup* GetPopupPrefab(const std::string& popupName);
    UIPopup* GetPopupInstance(const std::string& popupName);  // none until it was first asked for

    void StartPriorityCoroutine();  // looks again for what may show, at once
    void OnChangeStateFinished(StateMenu state);

    Ref<Canvas> canvasUI;  // popups are made under it
    std::vector<Ref<UIPopup>> popupPrefabs;
    std::vector<Ref<UIPopup>> ListPopupActive;  // started to show, and still there
};
