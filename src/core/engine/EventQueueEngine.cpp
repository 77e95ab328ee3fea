/*
 * Collects events in Items and hands them out in order. The CallEvent overloads end in the one
 * that takes an item, which changes to the main thread if need be. UpdateEngine empties the queue
 * and gives each event a Deliver routine of its own, which calls the handlers, waits, and queues
 * the event again while Done is false.
 */
#include "core/engine/EventQueueEngine.h"

#include <algorithm>

#include "core/engine/CDebug.h"
#include "core/engine/MainThread.h"
#include "platform/base/MainQueue.h"

REGISTER_CLASS(EventQueueEngine)

EventQueueEngine& G::EventQueue() {
    return EventQueueEngine::Instance();
}

// ---- Queueing

EventItemPtr EventQueueEngine::CreateEvent(std::string name, Variants params, Action callBack) {
    return CreateEvent(std::move(name), std::move(params), true, std::move(callBack));
}

EventItemPtr EventQueueEngine::CreateEvent(std::string name, Variants params, bool done, Action callBack) {
    return std::make_shared<EventItem>(
        EventItem{nullptr, std::move(name), std::move(params), std::move(callBack), done});
}

void EventQueueEngine::CallEvent(std::string name, Variants params, Action callBack) {
    CallEvent(CreateEvent(std::move(name), std::move(params), std::move(callBack)));
}

void EventQueueEngine::CallEvent(std::string name, Variants params, bool done, Action callBack) {
    CallEvent(CreateEvent(std::move(name), std::move(params), done, std::move(callBack)));
}

void EventQueueEngine::CallEvent(const ClassInfo& eventType, std::string name, Variants params,
                                 Action callBack) {
    CallEvent(eventType, std::move(name), std::move(params), true, std::move(callBack));
}

void EventQueueEngine::CallEvent(const ClassInfo& eventType, std::string name, Variants params, bool done,
                                 Action callBack) {
    Log("Call Event ", eventType.name, " ", name);
    EventItemPtr item = CreateEvent(std::move(name), std::move(params), done, std::move(callBack));
    // Only the address is kept, so the ClassInfo has to outlive the event and its repeats.
    item->EventType = &eventType;
    CallEvent(std::move(item));
}

void EventQueueEngine::CallEvent(EventItemPtr item) {
    // Items has no lock, so it is filled only on the thread that made this engine.
    if (std::this_thread::get_id() != mainThread) {
        MainQueue::Post([this, item] { CallEvent(item); });
        return;
    }
    Log("EventQueueEngine.CallEvent : ", *item);
    Items.push_back(std::move(item));
}

// ---- Delivering

void EventQueueEngine::Subscribe(ISubscriber& subscriber) {
    // Subscribing twice counts once. Only the pointer is kept: a subscriber must unsubscribe
    // before it is destroyed.
    if (std::find(subscribers.begin(), subscribers.end(), &subscriber) == subscribers.end())
        subscribers.push_back(&subscriber);
}

void EventQueueEngine::Unsubscribe(ISubscriber& subscriber) {
    std::erase(subscribers, &subscriber);
}

// What handlers queue meanwhile is delivered in the same loop.
void EventQueueEngine::UpdateEngine() {
    MainThread* host = MainThread::Instance();
    // Without a host the events stay queued.
    while (host && !Items.empty()) {
        EventItemPtr item = std::move(Items.front());
        Items.pop_front();
        host->ExecuteAsync(Deliver(item));
    }
}

// The item is taken by value, so that the routine's frame keeps it alive through the wait.
Routine EventQueueEngine::Deliver(EventItemPtr item) {
    Log("EventQueueEngine.OnEventCalled : ", *item);
    if (item->EventType)
        DeliverToSubscribers(*item);
    else
        OnEventCalled(*item);
    // Handlers may still set Done during this time, after they have returned. A repeat comes after
    // these 3 s plus the wait for the next update, about 0.5 s at most.
    co_await Wait(3_s);
    Log("EventQueueEngine.OnEventCalled finish waiting : ", item->Done);
    if (!item->Done) CallEvent(item);
}

void EventQueueEngine::DeliverToSubscribers(EventItem& item) {
    // Goes through a copy, since a handler may subscribe or unsubscribe, which would upset the
    // iteration. Whoever joins now gets the next event.
    for (ISubscriber* subscriber : std::vector(subscribers)) {
        // One that left during this delivery may be gone altogether.
        if (std::find(subscribers.begin(), subscribers.end(), subscriber) == subscribers.end()) continue;
        TryRun("event " + item.EventName, [&] {
            bool accepted = subscriber->Accept(*item.EventType);
            Log("ISubscriber.Accept[", item.EventType->name, " : ", accepted, "]");
            if (accepted) subscriber->OnEventCalled(item);
        });
    }
}
