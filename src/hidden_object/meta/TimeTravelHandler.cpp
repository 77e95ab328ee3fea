/*
 * Turns changes of active items into time travel of the player. The constructor hooks the handler
 * into the event queue, and OnActiveItemInitialized collects the value items. The travel is
 * switched on two paths: OnItemChanged, which gets the item itself, and OnEventCalled, for events
 * that name no item.
 */
#include "hidden_object/meta/TimeTravelHandler.h"

#include "core/engine/EventQueueEngine.h"
#include "core/records/save/UserData.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "saves/DataManager.h"

static constexpr const char *CoreEvent = "TimeTravelEvent", *ValueEvent = "TimeTravelValue";

TimeTravelHandler::TimeTravelHandler() {
    CDebug::Log("### HANDLER ###  TimeTravelHandler created !!!");
    G::EventQueue().TimeTravel = this;
    G::EventQueue().OnEventCalled += {this, &TimeTravelHandler::OnEventCalled};
}

void TimeTravelHandler::OnActiveItemInitialized() {
    CDebug::Log("onActiveItemInitialized ...");
    // The list is built from nothing each time, or a second call would enter the same items twice.
    Items.clear();
    for (const auto& item : G::ActiveItem().ActiveItems)
        if (item->EventHandler() == ValueEvent) Items.push_back(item.get());
    CDebug::Log(Items.size(), " TimeTravelValue item found...");
}

ActiveItem* TimeTravelHandler::CoreItem() const {
    return G::ActiveItem().GetActiveItemByEventHandler(CoreEvent);
}

void TimeTravelHandler::OnItemChanged(ActiveItem& item, bool begins) {
    if (item.EventHandler() == CoreEvent) G::Data().UserData->Player.TimeTravelActivated = begins;
    if (item.EventHandler() != ValueEvent || !begins) return;
    // Only the start of a value item gets here. Its end has returned above, else its duration
    // would be added a second time.
    if (ActiveItem* core = CoreItem()) core->AddDuration(item.Duration());
}

// Such events carry whether the item has begun or ended, and the item. What comes from an item has taken
// effect already; others may still switch the travel itself.
void TimeTravelHandler::OnEventCalled(EventItem& item) {
    CDebug::Log("onEventCalled : ", item);
    if (item.EventName != CoreEvent || item.EventParams.size() < 2) return;
    if (item.EventParams[1].GetRef<ActiveItem>()) return;
    G::Data().UserData->Player.TimeTravelActivated = item.EventParams[0].GetOr(false);
}
