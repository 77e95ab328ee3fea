#include "hidden_object/meta/TimeTravelHandler.h"

#include "core/engine/EventQueueEngine.h"
#include "core/engine/G.h"

TimeTravelHandler::TimeTravelHandler() {
    G::EventQueue().OnEventCalled += {this, &TimeTravelHandler::OnEventCalled};
}

void TimeTravelHandler::OnEventCalled(EventItem&) {}
