/*
 * Checks how callbacks are compared, raised and silenced once the object they belong to is gone.
 * An Action is one call with an optional owner, an Event raises a list of them, and a Reactive
 * tells its subscribers a value and its changes. Owners derive from RefTarget, which also lets a
 * Ref notice that its target was destroyed. MainQueue keeps work from other threads until
 * RunPosted, and drops it when the run ends.
 */
#include <gtest/gtest.h>

#include <map>
#include <optional>
#include <thread>

#include "platform/base/Color.h"
#include "platform/base/Log.h"
#include "platform/base/MainQueue.h"
#include "platform/base/PerGame.h"
#include "platform/base/Reactive.h"

namespace {

struct Listener : RefTarget {
    void Hear() { ++heard; }
    void HearNumber(int number) { heard += number; }
    int heard = 0;
};

TEST(Action, IsEqualByWhatItCalls) {
    Listener one, other;
    auto step = [] {};
    Action bound(&one, &Listener::Hear), free(step), named = Action::Named("close", step);

    EXPECT_EQ(bound, Action(&one, &Listener::Hear));
    EXPECT_NE(bound, Action(&other, &Listener::Hear));
    EXPECT_EQ(free, Action(free));
    // A lambda cannot be compared, so a copy of an Action equals it but a second Action from the
    // same lambda does not. To unsubscribe a lambda, keep the Action or give it a name, as equal
    // names are equal whatever they call.
    EXPECT_NE(free, Action(step));
    EXPECT_EQ(named, Action::Named("close", [] {}));
    EXPECT_NE(named, Action::Named("open", step));
    EXPECT_EQ(Action(), Action(nullptr));
    EXPECT_NE(Action(), free);
}

TEST(Action, DoesNothingWhenNullOrWithoutItsOwner) {
    auto owner = std::make_unique<Listener>();
    int calls = 0;
    // The lambda does not use the owner; being bound to it is enough to silence the call later.
    Action action(owner.get(), [&] { ++calls; });
    action();
    owner.reset();
    action();
    Action()();
    EXPECT_EQ(calls, 1);
}

TEST(Event, CallsInOrderAndAsOftenAsSubscribed) {
    Event<int> event;
    event(1);
    Listener listener;
    std::string order;
    event += {&listener, &Listener::HearNumber};
    event += [&] { order += 'a'; };
    event += {&listener, &Listener::HearNumber};
    event += [&] { order += 'b'; };
    event(5);
    EXPECT_EQ(listener.heard, 10);
    EXPECT_EQ(order, "ab");

    // Takes away one of the two equal subscriptions: 5 was heard twice before, and once more now
    // makes 15.
    event -= {&listener, &Listener::HearNumber};
    event(5);
    EXPECT_EQ(listener.heard, 15);
}

TEST(Event, RaisesOnTheListAsItWas) {
    Event<> event;
    int late = 0;
    Listener removed;
    auto destroyed = std::make_unique<Listener>();
    // Changes to the list count from the next raise on, but a destroyed owner silences its handler
    // at once.
    event += [&] {
        event -= {&removed, &Listener::Hear};
        event += [&] { ++late; };
        destroyed.reset();
    };
    event += {&removed, &Listener::Hear};
    event += {destroyed.get(), [&] { ADD_FAILURE() << "its owner is gone"; }};
    event();
    EXPECT_EQ(removed.heard, 1) << "removed during the raise, still called once";
    EXPECT_EQ(late, 0) << "added during the raise, not called yet";
    // The first handler runs again and adds a second counter, which again waits, so late is 1 and
    // not 2.
    event();
    EXPECT_EQ(removed.heard, 1);
    EXPECT_EQ(late, 1);
}

TEST(Event, RemovesTheRightOneAfterAnOwnerIsGone) {
    Event<> event;
    std::optional<Listener> gone(std::in_place);
    Listener stays, leaves;
    // The dead entry stands before the one to remove, so a position counted among the living alone
    // would hit the wrong one.
    for (Listener* listener : {&*gone, &leaves, &stays}) event += {listener, &Listener::Hear};
    gone.reset();
    event -= {&leaves, &Listener::Hear};
    event();
    EXPECT_EQ(leaves.heard, 0);
    EXPECT_EQ(stays.heard, 1);

    event -= {&stays, &Listener::Hear};
    EXPECT_FALSE(event.HasSubscribers());
}

TEST(Event, GoesOnAfterAnErrorInAHandler) {
    Log::Clear();
    Event<> event;
    Listener listener;
    event += [] { throw std::runtime_error("the shelf is empty"); };
    event += {&listener, &Listener::Hear};
    event();
    EXPECT_EQ(listener.heard, 1);
    EXPECT_TRUE(Log::Contains("the shelf is empty"));
}

TEST(Reactive, TellsChangesInTheirOrderAlsoWhenASubscriberMakesOne) {
    Reactive<int> lives(3);
    struct Watcher : RefTarget {
        std::string heard;
    } first, second;
    // Sets 0 while -1 is still being told. The second subscriber must hear -1 first, so the inner
    // change waits its turn. The 3 is told on subscribing.
    lives.Subscribe(&first, [&](int value) {
        if (value < 0) lives.Set(0);
    });
    lives.Subscribe(&second, [&](int value) { second.heard += std::to_string(value) + " "; });
    lives.Set(-1);
    EXPECT_EQ(second.heard, "3 -1 0 ");
}

TEST(Reactive, TellsThePresentValueAndEveryChangeWhileItsSubscriberLives) {
    std::map<Color, Reactive<bool>> lamps;
    Reactive<bool>& red = lamps[Color::Red];
    std::string seen;
    auto owner = std::make_unique<Listener>();
    red.Subscribe(owner.get(), [&](bool on) { seen += on ? '1' : '0'; });
    red = false;
    red = true;
    red = true;
    lamps[Color::Blue] = true;
    red = false;
    owner.reset();
    red = true;
    // The first 0 is the value at subscribing. Setting false again or true twice tells nothing,
    // and neither does a change after the owner is gone.
    EXPECT_EQ(seen, "010");
}

TEST(Ref, IsNullOnceItsTargetIsDestroyed) {
    std::optional<Listener> target(std::in_place);
    Ref<Listener> ref = &*target;
    Ref<RefTarget> asBase = ref;
    Ref<Listener> null;
    EXPECT_TRUE(ref);
    EXPECT_EQ(asBase, &*target);
    EXPECT_NE(ref, null);

    target.reset();
    // A new target made right after the old one must not bring the old refs back to life.
    Listener reusesTheSlot;
    EXPECT_FALSE(ref);
    EXPECT_FALSE(asBase);
    EXPECT_EQ(ref, null);
    EXPECT_THROW(ref->Hear(), std::runtime_error);
}

TEST(MainQueue, RunsWorkOfOtherThreadsInTheNextFrame) {
    PerGameBase::EndAll();
    std::string done;
    // Joined before the check, so both posts are in the queue. The inner one is posted while the
    // queue runs and waits for the next RunPosted, hence c comes last.
    std::thread([&] {
        MainQueue::Post([&] {
            done += 'a';
            MainQueue::Post([&] { done += 'c'; });
        });
        MainQueue::Post([&] { done += 'b'; });
    }).join();
    EXPECT_EQ(done, "");
    MainQueue::RunPosted();
    EXPECT_EQ(done, "ab");
    MainQueue::RunPosted();
    EXPECT_EQ(done, "abc");
}

TEST(MainQueue, DropsWhatAFormerRunLeftBehind) {
    struct Thread {
        ~Thread() {
            MainQueue::Post([] { ADD_FAILURE() << "posted while the run ended"; });
        }
    };
    // Gives the run an object whose destructor posts during EndAll. Neither that late post nor the
    // one made before it may run afterwards.
    static PerGame<Thread> thread;
    *thread;
    MainQueue::Post([] { ADD_FAILURE() << "that run is over"; });
    PerGameBase::EndAll();
    MainQueue::RunPosted();
}

}  // namespace
