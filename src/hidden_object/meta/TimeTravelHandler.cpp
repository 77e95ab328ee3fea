#include "hidden_object/meta/TimeTravelHandler.h"

#include "core/engine/EventQueueEngine.h"
#include "core/records/save/UserData.h"
#include "saves/DataManager.h"

TimeTravelHandler::TimeTravelHandler() {
    G::EventQueue().OnEventCalled += {this, &TimeTravelHandler::OnEventCalled};
}

// Such events carry whether the item has begun or ended, and the item.
void TimeTravelHandler::OnEventCalled(EventItem& item) {
    if (item.EventName != "TimeTravelEvent" || item.EventParams.size() < 2) return;
    G::Data().UserData->Player.TimeTravelActivated = item.EventParams[0].GetOr(false);
}
