#pragma once

#include "core/records/db/ConfigRows.h"
#include "menus/popups/UIPopup.h"
#include "platform/object/Template.h"
#include "platform/reflect/Variant.h"
#include "ui/framework/StateMenu.h"

// One popup class: its instance, its row of the database, and the requests that wait.
struct PopupPriorityData {
    struct Request {
        Variants args;
        Action callback;  // when the popup has hidden again
    };

    std::string id;  // the class name
    Ref<UIPopup> popup;
    std::shared_ptr<const PopupPrioritiesDB> db;
    int64_t nextOccuranceAt = 0;    // may show when the game's clock is past this
    std::vector<Request> requests;  // the oldest first
    Variants shownArgs;             // what it shows, or showed last
    std::vector<Action> onHidden;   // of the requests that it shows
};

// Decides which of the requested popups shows next, by its row in the table PopupPriorities, by what is open,
// and by the menu state. Part of the popup manager's object; all requests go through G::Popup().
//
// How to add a popup: content/templates/README.md.
class PopupQueue : public Component {
public:
    CLASS(PopupQueue, Component)
    FIELDS(canvasUI, popupPrefabs)

    // False when the popup may not appear (any more), or does not exist.
    bool AddToPriorityPopup(const std::string& popupName, Action callback = {}, Variants args = {});
    void Withdraw(const std::string& popupName);           // all requests that still wait
    void AddActivePopup(UIPopup* popup);                   // every popup says that it starts to show
    void HideAll();                                        // that the player could close
    bool IsPopupActive() const;                            // something other than a banner shows or waits
    bool IsFree() const;                                   // nothing is open, and nothing opens next
    bool IsRequested(const std::string& popupName) const;  // it shows or waits
    bool IsRequested(const std::string& popupName, const Variants& args) const;  // with this content
    UIPopup* GetPopupPrefab(const std::string& popupName);
    UIPopup* GetPopupInstance(const std::string& popupName) const;  // null until it was first requested

    void StartPriorityCoroutine();  // looks again for what may show, without waiting
    void OnChangeStateFinished(StateMenu state);

    Ref<Canvas> canvasUI;                       // popups are made under it
    std::vector<Ref<UIPopup>> popupPrefabs;     // templates known so far
    std::vector<Ref<UIPopup>> ListPopupActive;  // started to show, and still there

private:
    using Record = std::shared_ptr<PopupPriorityData>;

    Record Find(const std::string& popupName) const;
    Record Create(const std::string& popupName, UIPopup* source);
    void SortPriorityPopupDict();

    Routine ShowPriorityPopupCo();
    void ShowPriorityPopup();
    bool IsScreenFree() const;
    Record NextOverlapping(bool isScreenFree) const;
    Record NextByPriority(bool isScreenFree) const;
    void Show(Record record);
    void KeepTutorialOnTop();
    void OnPopupHidden(Record record);
    void UpdatePopupPriorityWaitingTime();

    std::vector<Record> AllPopupDict;       // every popup made in this run
    std::vector<Record> PriorityPopupDict;  // those with requests, by priority
    std::vector<Record> canOverlapPopups;   // those of them that may lie over others, by their first request
    std::vector<std::shared_ptr<Template>> templates;
    RoutineHandle priorityCo;
    bool isShowing = false;  // within the Show of a popup
    double quietUntil = 0;   // in real time: a new scene has a moment for itself
};
