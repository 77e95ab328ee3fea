/*
 * Holds one ActiveItem for each database row and is where items are looked up, used, bought and
 * stopped. The items change their own state, while this manager tells its listeners, either right
 * after a call or when an update finds that an item switched by itself. A new player's first
 * session gives the items their initial stock.
 */
#include "hidden_object/meta/ActiveItemManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "platform/text/Utf8.h"

REGISTER_CLASS(ActiveItemManager)

ActiveItemManager& G::ActiveItem() {
    return ActiveItemManager::Instance();
}

Engines ActiveItemManager::Dependencies() {
    return {&G::Player()};
}

void ActiveItemManager::PreInit() {
    Super::PreInit();
    OnInitialized += {&TimeTravel, &TimeTravelHandler::OnActiveItemInitialized};
    // The stock waits for the statistics, which know whether this is a first session.
    G::Statistic().OnStarted += {this, &ActiveItemManager::OnStatisticStarted};
}

void ActiveItemManager::SetUp() {
    CDebug::Log("Try to initialize ActiveItemManager...", Initialized(), ", ", G::Player().Initialized());
    ActiveItems.clear();
    // An item whose time ran out stops within its constructor, so TimeTravel can hear of it while
    // this list is still being filled. OnActiveItemStopped is not raised for it.
    for (const auto& row : G::GameDB().DB->ActiveItems)
        ActiveItems.push_back(std::make_unique<::ActiveItem>(row));
}

// Another new player may come in the same run.
void ActiveItemManager::OnStatisticStarted() {
    if (!G::Statistic().IsFirstSession) return;
    CDebug::Log("setInitialValue");
    // Sets the stock and does not add to it, so a repeat in the same session gives the same
    // number.
    for (const auto& item : ActiveItems) item->Save().NumOfItem = item->InitNumOfItem();
}

// ---- Finding them

template <class What, class Matches>
static ActiveItem* Find(const ActiveItemManager& manager, const What& what, const Matches& matches) {
    // The first match in database order wins. A miss is logged as an error and gives null, which
    // callers have to test for.
    for (const auto& item : manager.ActiveItems)
        if (matches(*item)) return item.get();
    CDebug::LogError("ActiveItem '", what, "' not found !!!");
    return nullptr;
}

ActiveItem* ActiveItemManager::GetActiveItem(int id) const {
    return Find(*this, id, [&](const ::ActiveItem& item) { return item.ID() == id; });
}

ActiveItem* ActiveItemManager::GetActiveItemByName(const std::string& name) const {
    // Compares with the name in the player's language, so the same text may find nothing after a
    // change of language.
    return Find(*this, name,
                [&](const ::ActiveItem& item) { return Utf8::EqualsIgnoreCase(item.Name(), name); });
}

ActiveItem* ActiveItemManager::GetActiveItemByEventHandler(const std::string& eventHandler) const {
    // Several items may name the same event; the first of them is returned.
    return Find(*this, eventHandler,
                [&](const ::ActiveItem& item) { return item.EventHandler() == eventHandler; });
}

// ---- Using them

bool ActiveItemManager::Activate(::ActiveItem* item) {
    if (!item) return false;
    // The stock is tested here because ActiveItem::Activate does not refuse when it is empty.
    if (item->NumOfItem() <= 0) {
        CDebug::LogError("ActiveItem '", item->Name(), "' have insufficient amount of item !!!");
        return false;
    }
    item->Activate();
    // Raised here since the next update sees the item active both before and after, and so reports
    // no change.
    RaiseActivated(*item);
    return true;
}

bool ActiveItemManager::Buy(::ActiveItem* item, bool force) {
    if (!item) return false;
    item->SetBought(false);  // it can be bought any number of times
    return G::Player().Purchase(*item, force);
}

bool ActiveItemManager::Stop(int id) {
    ::ActiveItem* item = GetActiveItem(id);
    if (!item) return false;
    // Stopping an idle item would send its end event without a beginning and could mark it as
    // completed.
    if (!item->Activated()) {
        CDebug::LogError("ActiveItem '", id, "' not yet activated !!!");
        return false;
    }
    item->Stop();
    RaiseStopped(*item);
    return true;
}

bool ActiveItemManager::Reset(int id) {
    ::ActiveItem* item = GetActiveItem(id);
    if (item) item->Reset();
    // Tells whether the item exists, not whether it was active.
    return item;
}

void ActiveItemManager::UpdateEngine() {
    for (const auto& item : ActiveItems) {
        // Remembered because Update may switch the item on by its requirement or off when its time
        // is over. False before and true after raises the activation; equal values raise the plain
        // update, for idle items too. Listeners must not add or remove items, as the loop walks
        // the vector itself.
        bool wasActivated = item->Activated();
        item->Update();
        if (item->Activated() == wasActivated)
            OnActiveItemUpdated(*item);
        else if (wasActivated)
            RaiseStopped(*item);
        else
            RaiseActivated(*item);
    }
}

void ActiveItemManager::RaiseActivated(::ActiveItem& item) {
    CDebug::LogNotice("ActiveItemManager.onActiveItemActivated(", item, ")");
    // By now the stock is already lowered, unlike at the event that the item posts itself.
    OnActiveItemActivated(item);
}

void ActiveItemManager::RaiseStopped(::ActiveItem& item) {
    CDebug::LogNotice("ActiveItemManager.onActiveItemStopped(", item, ")");
    // The item's flag and timer are already cleared when listeners hear of it.
    OnActiveItemStopped(item);
}
