/*
 * Keeps one record per popup class and lets a routine open the requests that wait. A request finds
 * or makes its record, stores arguments and callback there, enters the record in the waiting lists
 * and restarts the routine. Every 0.05 seconds the routine drops closed popups, picks a record
 * that its row, the menu state and the open popups permit, and calls the popup's Show by
 * reflection. The hide event then sets pauses and runs the collected callbacks. A record must be
 * in the waiting lists only while it has requests, because the check for readiness reads the first
 * one.
 */
#include "menus/popups/PopupQueue.h"

#include <algorithm>
#include <sstream>

#include "backend/GameDBEngine.h"
#include "core/engine/CDebug.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "core/util/ODateTime.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/PopupData.h"
#include "menus/popups/UIPopupBanner.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/base/Time.h"
#include "saves/DataManager.h"

REGISTER_CLASS(PopupQueue)

// ---- Requests

bool PopupQueue::AddToPriorityPopup(const std::string& popupName, Action callback, Variants args) {
    // Nothing was made in this run yet: the first popup need not sit out the quiet time after a
    // change of scenes.
    if (AllPopupDict.empty()) quietUntil = 0;
    UIPopup* source = GetPopupPrefab(popupName);
    Record record = Find(popupName);
    if (!record) record = Create(popupName, source);
    if (!record) return false;

    record->requests.push_back({std::move(args), std::move(callback)});
    // A record is listed once, however many requests wait inside it.
    auto addTo = [&](std::vector<Record>& list) {
        if (std::find(list.begin(), list.end(), record) == list.end()) list.push_back(record);
    };
    if (record->db->CanOverlap) addTo(canOverlapPopups);
    addTo(PriorityPopupDict);
    SortPriorityPopupDict();
    StartPriorityCoroutine();
    return true;
}

// The callbacks of withdrawn requests are dropped without a call. The record and its instance stay
// for later requests, and a popup that is open stays open and keeps its own callbacks.
void PopupQueue::Withdraw(const std::string& popupName) {
    Record record = Find(popupName);
    if (!record) return;
    record->requests.clear();
    std::erase(canOverlapPopups, record);
    std::erase(PriorityPopupDict, record);
}

PopupQueue::Record PopupQueue::Find(const std::string& popupName) const {
    for (const Record& record : AllPopupDict)
        if (record->id == popupName) return record;
    return nullptr;
}

static std::shared_ptr<const PopupPrioritiesDB> RowOf(const std::string& popupName) {
    if (const auto& db = G::GameDB().DB) {
        if (auto known = FindRow(db->PopupPriorities, &PopupPrioritiesDB::Id, popupName)) return known;
        CDebug::LogNotice(popupName, " has no row in tables/PopupPriorities.json: it opens over everything");
    }
    // Without a row the popup is enabled, has no limit (-1), and may both cover others and be
    // covered.
    PopupPrioritiesDB row;
    row.Id = popupName;
    row.CanOverlap = row.RearrangeChildToTop = row.IsEnabled = row.AllowOverlapped = true;
    row.Reoccurring = -1;
    return std::make_shared<PopupPrioritiesDB>(row);
}

// Returns a reference into the save, so that incrementing the result changes the saved count.
static int& HasOccurred(const std::string& popupName) {
    return G::Data().UserData->GetPopupPrioritySaveByID(popupName)->HasOccurred;
}

static std::string WhatIsMissing(const std::string& popupName) {
    const ClassInfo* info = ClassInfo::Find(popupName);
    if (!info) return "no .cpp says REGISTER_CLASS(" + popupName + ")";
    if (!info->IsA(UIPopup::StaticClass())) return "this class is not derived from UIPopup";
    return "templates/Popups/" + popupName + ".json is missing, or has no \"" + popupName + "\": {}";
}

PopupQueue::Record PopupQueue::Create(const std::string& popupName, UIPopup* source) {
    if (!source) {
        CDebug::LogError("There is no popup ", popupName, ": ", WhatIsMissing(popupName));
        return nullptr;
    }
    auto record = std::make_shared<PopupPriorityData>();
    record->id = popupName;
    record->db = RowOf(popupName);
    record->nextOccuranceAt = ODateTime::Now().ticks;
    const PopupPrioritiesDB& row = *record->db;
    // -1 sets no limit and leaves the save unread. With Reoccurring 2, a saved count of 1 passes
    // and 2 is refused.
    if (!row.IsEnabled || (row.Reoccurring >= 0 && HasOccurred(popupName) >= row.Reoccurring)) return nullptr;

    Placement placement = row.WorldPositionStays ? Placement::KeepWorld : Placement::KeepLocal;
    record->popup = Instantiate(source, canvasUI->object, placement);
    // IsScreenFree and KeepTutorialOnTop recognise a record's popup by this name, so it has to
    // equal the id.
    record->popup->object->name = popupName;
    record->popup->object->SetActive(false);
    record->popup->OnPopupHideFinish += {this, [this, record] { OnPopupHidden(record); }};
    AllPopupDict.push_back(record);
    return record;
}

UIPopup* PopupQueue::GetPopupPrefab(const std::string& popupName) {
    auto find = [&]() -> UIPopup* {
        for (const Ref<UIPopup>& prefab : popupPrefabs)
            if (auto found = dynamic_cast<UIPopup*>(prefab->object->GetComponent(popupName))) return found;
        return nullptr;
    };
    UIPopup* found = find();
    const ClassInfo* info = found ? nullptr : ClassInfo::Find(popupName);
    if (info && info->IsA(UIPopup::StaticClass())) {
        std::shared_ptr<Template> loaded = Template::Load("Popups/" + popupName);
        if (UIPopup* popup = loaded ? loaded->Root()->GetComponent<UIPopup>() : nullptr) {
            // The shared pointer keeps the template loaded while popupPrefabs refers to a popup in
            // it.
            templates.push_back(loaded);
            popupPrefabs.push_back(popup);
            // Searches again by name: the popup at the root may be of another class, and then the
            // result is null.
            found = find();
        }
    }
    Log::Info("Trying to find " + popupName + ":" + (found ? found->ToString() : ""));
    return found;
}

UIPopup* PopupQueue::GetPopupInstance(const std::string& popupName) const {
    Record record = Find(popupName);
    return record ? record->popup.Get() : nullptr;
}

// Equals keep their order: what waits longest stays first.
void PopupQueue::SortPriorityPopupDict() {
    std::stable_sort(PriorityPopupDict.begin(), PriorityPopupDict.end(),
                     [](const Record& a, const Record& b) {
                         // Ascending, because NextByPriority takes the last match.
                         return std::pair(a->db->Priority, a->nextOccuranceAt) <
                                std::pair(b->db->Priority, b->nextOccuranceAt);
                     });
}

// ---- The schedule

void PopupQueue::AddActivePopup(UIPopup* popup) {
    if (std::find(ListPopupActive.begin(), ListPopupActive.end(), popup) == ListPopupActive.end())
        ListPopupActive.push_back(popup);
    // A panel of the floating menu would open below the popups that are open.
    UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu;
    if (menu && popup->object->Parent() == menu->object) {
        menu->object->SetAsLastSibling();
        KeepTutorialOnTop();
    }
    // A popup can open past the queue while no routine runs. One must run until it closes, to take
    // it off the list.
    StartPriorityCoroutine();
}

void PopupQueue::HideAll() {
    // Walks a copy, since Hide may lead to changes in the list itself.
    for (const Ref<UIPopup>& popup : std::vector(ListPopupActive))
        if (popup && popup->AcceptsInput()) popup->Hide();
}

// Splits the row's names at '|'. Apart from all, a name matches only if both states equal it:
// whoever passes two different states during a change gets just the popups marked all.
static bool IsShownIn(const PopupPrioritiesDB& row, StateMenu current, StateMenu target) {
    std::istringstream names(row.ShownInStateMenu);
    for (std::string name; std::getline(names, name, '|');) {
        StateMenu state = ParseEnum<StateMenu>(name);
        if (state == StateMenu::all || (state == current && state == target)) return true;
    }
    return false;
}

static bool IsBanner(const PopupPriorityData& data) {
    return dynamic_cast<const UIPopupBanner*>(data.popup.Get());
}

static bool IsOpen(const Ref<UIPopup>& popup) {
    return popup && popup->object->IsActiveSelf();
}

// What waits for another scene, or is not ready, keeps nobody waiting in this one, and banners never do.
bool PopupQueue::IsPopupActive() const {
    // The target state goes in twice, so that during a change this counts what will open in the
    // scene to come.
    auto opensSoon = [state = G::UI()->targetStateMenu](const Record& record) {
        return !IsBanner(*record) && record->popup->IsReadyToShow() && IsShownIn(*record->db, state, state);
    };
    return std::ranges::any_of(ListPopupActive, IsOpen) || std::ranges::any_of(PriorityPopupDict, opensSoon);
}

bool PopupQueue::IsFree() const {
    return Time::RealNow() >= quietUntil && std::ranges::none_of(ListPopupActive, IsOpen) &&
           !NextOverlapping(true) && !NextByPriority(true);
}

bool PopupQueue::IsRequested(const std::string& popupName) const {
    Record record = Find(popupName);
    return record && (!record->requests.empty() || record->popup->object->IsActive());
}

void PopupQueue::OnChangeStateFinished(StateMenu) {
    // With a scene ready at 10.0, the routine opens nothing before 11.5, though requests are still
    // taken.
    quietUntil = Time::RealNow() + 1.5;
}

void PopupQueue::StartPriorityCoroutine() {
    // A popup that requests another one before it shows itself: both would open. The routine goes on.
    if (isShowing) return;
    // Without the stop, two routines would work through the same lists.
    priorityCo.Stop();
    priorityCo = StartRoutine(ShowPriorityPopupCo());
}

// Ends once nothing waits and nothing is open, so whatever fills either list must start it again.
Routine PopupQueue::ShowPriorityPopupCo() {
    while (!PriorityPopupDict.empty() || !ListPopupActive.empty()) {
        if (Time::RealNow() >= quietUntil) ShowPriorityPopup();
        co_await WaitReal(0.05_s);
    }
}

static bool IsSameNotice(const PopupData& a, const PopupData& b) {
    return a.ToString() == b.ToString() && a.callbackAccept == b.callbackAccept;
}

// Lists and records count as different, should they look the same: two rewards are two rewards.
static bool IsSame(const Variant& a, const Variant& b) {
    if (a.IsNull() || b.IsNull()) return a.IsNull() && b.IsNull();
    // A 3 held as int and a 3 held as float differ here already. The reads from b below rely on
    // both types being equal.
    if (a.Type() != b.Type()) return false;
    if (Ref<RefTarget> object = a.GetRef<RefTarget>()) return object == b.GetRef<RefTarget>();
    if (const PopupData* notice = a.Get<PopupData>()) return IsSameNotice(*notice, *b.Get<PopupData>());
    if (const Action* action = a.Get<Action>()) return *action == *b.Get<Action>();
    // Kinds up to Enum are compared by their text; those after it count as different.
    return a.Type()->kind <= TypeInfo::Kind::Enum && a.ToString() == b.ToString();
}

static bool AreSame(const Variants& a, const Variants& b) {
    return std::ranges::equal(a, b, IsSame);
}

// The arguments of a popup that has hidden do not count, though shownArgs still holds them.
bool PopupQueue::IsRequested(const std::string& popupName, const Variants& args) const {
    Record record = Find(popupName);
    if (!record) return false;
    auto isSame = [&](const Variants& other) { return AreSame(args, other); };
    return std::ranges::any_of(record->requests, isSame, &PopupPriorityData::Request::args) ||
           (record->popup->object->IsActive() && isSame(record->shownArgs));
}

// Debounces requests: who taps twice gets what is open already, not the same popup once more after closing
// it.
static bool IsReady(const PopupPriorityData& data) {
    const UIPopup& popup = *data.popup;
    if (popup.IsReadyToShow()) return true;
    bool isOpenOrOpening = popup.isActive != popup.isAnimating;  // one that closes is both
    // Say the popup is open for item A. Another request for A counts as ready and is used up by a
    // second Show on the open popup; one for B waits until it has closed. The record must have a
    // request, as every listed one does.
    return isOpenOrOpening && AreSame(data.requests.front().args, data.shownArgs);
}

void PopupQueue::ShowPriorityPopup() {
    // Closed popups leave the list only here, which is why IsFree and IsPopupActive test each
    // entry with IsOpen.
    std::erase_if(ListPopupActive,
                  [](const Ref<UIPopup>& popup) { return !popup || !popup->object->IsActive(); });

    // Something open keeps all others waiting, unless one of them may lie over it.
    bool mayOverlap = std::any_of(canOverlapPopups.begin(), canOverlapPopups.end(),
                                  [](const Record& record) { return IsReady(*record); });
    if (!ListPopupActive.empty() && !mayOverlap) return;

    bool isScreenFree = IsScreenFree();
    // Those that may overlap go first, in the order of their first request, even if a record of
    // higher Priority waits.
    Record next = NextOverlapping(isScreenFree);
    if (!next) next = NextByPriority(isScreenFree);
    if (next) Show(next);
}

// What is open keeps others away only while it is requested again.
bool PopupQueue::IsScreenFree() const {
    // If an open popup of Priority 3 is requested again and does not allow others over it, the
    // result is false, and MayShow then admits only records of Priority 1 or less.
    for (const Ref<UIPopup>& active : ListPopupActive)
        for (const Record& record : PriorityPopupDict)
            if (record->id == active->object->name && !record->db->AllowOverlapped &&
                record->db->Priority > 1)
                return false;
    return true;
}

static bool IsWaiting(const PopupPriorityData& data) {
    return ODateTime::Now().ticks < data.nextOccuranceAt;
}

static bool MayShow(const PopupPriorityData& data, bool isScreenFree) {
    return IsReady(data) && !IsWaiting(data) && (isScreenFree || data.db->Priority <= 1);
}

PopupQueue::Record PopupQueue::NextOverlapping(bool isScreenFree) const {
    // The current state goes in twice, so these can still open while a change to another state is
    // under way.
    StateMenu state = G::UI()->currentStateMenu;
    for (const Record& record : canOverlapPopups)
        if (MayShow(*record, isScreenFree) && IsShownIn(*record->db, state, state)) return record;
    return nullptr;
}

PopupQueue::Record PopupQueue::NextByPriority(bool isScreenFree) const {
    const UIManager& manager = *G::UI();
    Record highest;
    // The list ascends and the loop does not stop at a match: if records of Priority 1, 3 and 5
    // may all show, 5 is returned, and among equals the last.
    for (const Record& record : PriorityPopupDict)
        if (MayShow(*record, isScreenFree) &&
            IsShownIn(*record->db, manager.currentStateMenu, manager.targetStateMenu))
            highest = record;
    return highest;
}

static void RunCallbacks(PopupPriorityData& data) {
    // Empties the list before the first call, so that a callback which leads to the same popup
    // again adds to a fresh list and none runs twice.
    for (const Action& callback : std::exchange(data.onHidden, {})) callback();
}

// Takes the record by value: a reference to a list's element would not survive the erasures below.
void PopupQueue::Show(Record record) {
    // Out of the lists first: the popup may well request others, or itself.
    PopupPriorityData::Request request = std::move(record->requests.front());
    record->requests.erase(record->requests.begin());
    if (record->requests.empty()) {
        std::erase(canOverlapPopups, record);
        std::erase(PriorityPopupDict, record);
    }
    // A popup that is shown again while open collects one more callback; all of them run when it
    // hides.
    record->onHidden.push_back(std::move(request.callback));
    record->shownArgs = request.args;

    UIPopup& popup = *record->popup;
    if (record->db->RearrangeChildToTop) popup.object->SetAsLastSibling();
    KeepTutorialOnTop();
    // This runs inside the routine itself, which StartPriorityCoroutine must not stop halfway.
    isShowing = true;
    TryRun("showing " + record->id, [&] {
        // The number of arguments alone chooses the overload, not their types.
        const MethodInfo& overload = *OverloadByCount(popup.GetClass(), "Show", request.args.size());
        if (overload.parameters.empty() && !request.args.empty())
            CDebug::LogError(record->id,
                             " opens empty: its DescribeMethods lists no Show that takes arguments");
        if (!request.args.empty())
            Log::Info("Methods: " + overload.name + ":" + overload.firstParameter + ":" +
                      std::to_string(overload.parameters.size()));
        overload.call(&popup, request.args);
    });
    // No hide event comes for a popup that stayed closed. If it opened and hid within Show, the
    // event has already emptied the list and nothing runs twice.
    if (!popup.object->IsActiveSelf()) RunCallbacks(*record);  // it had nothing to show: the game goes on
    isShowing = false;
}

// It opens past the queue, and nothing else can be closed while it runs. Panels of the floating menu do so,
// too, but keep their place in it. Its shop for gems lies among the popups: what comes later covers it.
void PopupQueue::KeepTutorialOnTop() {
    const UIStatus* bar = G::StatusBar();
    // Goes in the order of opening, so of several such popups the one that started last ends on
    // top.
    for (const Ref<UIPopup>& active : ListPopupActive) {
        bool isShop = bar && active == bar->panelGameShopNew;
        if (!isShop && !Find(active->object->name) && active->object->Parent() == canvasUI->object)
            active->object->SetAsLastSibling();
    }
}

void PopupQueue::OnPopupHidden(Record record) {
    // Show adds an entry even for a request without a callback, so an empty list means that this
    // hiding is dealt with.
    if (record->onHidden.empty()) return;  // some popups report it twice
    // Comes before the callbacks, so that what they newly request is not put off by this hiding.
    UpdatePopupPriorityWaitingTime();
    RunCallbacks(*record);
    // Counts hidings, not requests: two requests that shared one opening add 1.
    if (G::GameDB().DB) ++HasOccurred(record->id);
}

// Whichever popup has hidden, those that want a pause after it get one.
void PopupQueue::UpdatePopupPriorityWaitingTime() {
    DateTime now = ODateTime::Now();
    for (const Record& record : PriorityPopupDict)
        if (record->db->BlockPopupsFor > 0)
            record->nextOccuranceAt = now.AddSeconds(double(record->db->BlockPopupsFor)).ticks;
    // The time is part of the sort key, so the order may have changed.
    SortPriorityPopupDict();
}
