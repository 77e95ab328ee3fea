#pragma once

#include <deque>
#include <thread>

#include "core/engine/AbstractEngine.h"
#include "core/engine/EventItem.h"
#include "core/engine/Logger.h"
#include "platform/routine/Routine.h"

class TimeTravelHandler;

// The event bus: carries named events between parts of the game that do not know each other. Twice a second
// of game time everything queued is delivered: to all listeners, or, when the event is of a type, to the
// subscribers that accept it.
//
//     G::EventQueue().CallEvent("OnProgressStart");
//     G::EventQueue().CallEvent("DoGoogleLogout", {}, false);  // again and again until a handler sets Done
//     G::EventQueue().CallEvent(FirebaseManager::StaticClass(), "OnConnected", {account});
class EventQueueEngine : public AbstractEngine<EventQueueEngine> {
public:
    CLASS(EventQueueEngine, PlainEngine)

    class ISubscriber {
    public:
        virtual ~ISubscriber() = default;
        virtual bool Accept(const ClassInfo& eventType) = 0;
        virtual void OnEventCalled(EventItem& item) = 0;
    };

    // Any thread may call these.
    void CallEvent(std::string name, Variants params = {}, Action callBack = {});
    void CallEvent(std::string name, Variants params, bool done, Action callBack = {});
    void CallEvent(const ClassInfo& eventType, std::string name, Variants params = {}, Action callBack = {});
    void CallEvent(const ClassInfo& eventType, std::string name, Variants params, bool done,
                   Action callBack = {});
    void CallEvent(EventItemPtr item);

    // The same without queueing it.
    static EventItemPtr CreateEvent(std::string name, Variants params = {}, Action callBack = {});
    static EventItemPtr CreateEvent(std::string name, Variants params, bool done, Action callBack = {});

    Event<EventItem&> OnEventCalled;  // events without a type
    void Subscribe(ISubscriber& subscriber);
    void Unsubscribe(ISubscriber& subscriber);

    std::deque<EventItemPtr> Items;           // waiting, the next one first
    TimeTravelHandler* TimeTravel = nullptr;  // that of the active items, once they are there

    bool UseUpdate() const override { return true; }
    bool UpdateImmediately() const override { return true; }
    std::string ToString() const override { return "[EventQueueEngine]."; }

protected:
    double UpdateInterval() const override { return 0.5; }
    void UpdateEngine() override;

private:
    static constexpr Logger Log{"[[EventQueueEngine].]."};

    Routine Deliver(EventItemPtr item);
    void DeliverToSubscribers(EventItem& item);

    std::vector<ISubscriber*> subscribers;
    const std::thread::id mainThread = std::this_thread::get_id();
};

namespace G {
EventQueueEngine& EventQueue();
}
