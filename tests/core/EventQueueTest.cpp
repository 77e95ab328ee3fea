/*
 * Follows events from CallEvent() to where they come out: OnEventCalled for those called by name
 * alone, and subscribers for those called with a ClassInfo. The fixture starts a game with the
 * queue as a sub-engine and notes each name that OnEventCalled brings, with a space behind it, in
 * a string that Take() hands out and empties. Events wait for a later update, so the tests call
 * them, let the game run and look only then.
 */
#include <gtest/gtest.h>

#include <thread>

#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "core/records/save/UserData.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "platform/base/Time.h"
#include "saves/DataManager.h"
#include "support/TestGame.h"

namespace {

class Subscriber : public EventQueueEngine::ISubscriber {
public:
    bool Accept(const ClassInfo& eventType) override { return eventType == GameEngine::StaticClass(); }
    void OnEventCalled(EventItem& item) override {
        received += item.EventName + " ";
        // Thrown after the name is noted, so the test sees that the event arrived, and arrived
        // once.
        if (fails) throw std::runtime_error("cannot handle it");
    }
    std::string received;
    bool fails = false;
};

class EventQueue : public testing::Test {
protected:
    EventQueue() {
        G::Engine()->AddSubEngine(queue);
        G::Engine()->PreInit();
        G::Engine()->InitializeEngine();
        queue.OnEventCalled += [this](EventItem& item) { received += item.EventName + " "; };
    }
    std::string Take() { return std::exchange(received, ""); }

    // Members are built from the top down, so the game exists before G::EventQueue() is asked.
    TestGame game;
    EventQueueEngine& queue = G::EventQueue();
    std::string received;
};

TEST_F(EventQueue, DeliversInOrderWithWhatHandlersAdd) {
    queue.OnEventCalled += [this](EventItem& item) {
        if (item.EventName == "first") queue.CallEvent("answer", {item.EventParams.at(0)});
    };
    queue.CallEvent("first", {5});
    queue.CallEvent("second");
    EXPECT_EQ(Take(), "") << "never within the call";
    game.Run(0.6_s);
    EXPECT_EQ(Take(), "first second answer ");
    game.Run(10_s);
    EXPECT_EQ(Take(), "");
}

TEST_F(EventQueue, DeliversAgainUntilDone) {
    int left = 3;
    // Three deliveries bring left from 3 to 0, and only the third sets Done: one within the first
    // 0.6 s, two after the standstill.
    queue.OnEventCalled += [&](EventItem& item) { item.Done = --left == 0; };
    queue.CallEvent("login", {}, false);
    game.Run(0.6_s);
    EXPECT_EQ(Take(), "login ");
    Time::SetScale(0);
    game.Run(10_s);
    EXPECT_EQ(Take(), "") << "the game stands still";
    Time::SetScale(1);
    game.Run(20_s);
    EXPECT_EQ(Take(), "login login ");
}

TEST_F(EventQueue, GivesTypedEventsToThoseWhoAcceptThem) {
    game.ExpectError("cannot handle it");
    Subscriber failing, other, gone;
    failing.fails = true;
    // A second Subscribe() must not bring a second delivery, and one that throws must not keep the
    // event from those behind it.
    for (Subscriber* subscriber : {&failing, &other, &other, &gone}) queue.Subscribe(*subscriber);
    queue.Unsubscribe(gone);
    queue.CallEvent(GameEngine::StaticClass(), "OnConnected");
    queue.CallEvent(EventQueueEngine::StaticClass(), "OnOther");
    game.Run(1_s);
    EXPECT_EQ(failing.received, "OnConnected ");
    EXPECT_EQ(other.received, "OnConnected ");
    EXPECT_EQ(gone.received, "");
    EXPECT_EQ(Take(), "");
}

TEST_F(EventQueue, TakesEventsFromOtherThreads) {
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([this] {
            for (int j = 0; j < 100; ++j) queue.CallEvent("x", {j});
        });
    game.Run(0.5_s);
    // Clearing joins the threads, so all 400 calls are made before the last run; each adds the two
    // characters "x ".
    threads.clear();
    game.Run(1_s);
    EXPECT_EQ(Take().size(), 800u);
}

TEST_F(EventQueue, SwitchesTimeTravel) {
    G::ActiveItem();  // whose items say when
    const bool& isOn = G::Data().UserData->Player.TimeTravelActivated;
    for (bool begins : {true, false}) {
        queue.CallEvent("TimeTravelEvent", {begins, nullptr});
        game.Run(0.6_s);
        EXPECT_EQ(isOn, begins);
    }
}

}  // namespace
