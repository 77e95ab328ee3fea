/*
 * Builds small trees of objects that log their hooks, then wakes, runs and destroys them and
 * compares the log with the wanted order. HookLog::Take hands out what was logged since the last
 * Take, so a call whose result is dropped just clears the way for the next check. HookLog::actions
 * maps a hook such as "a.Start" to a function that runs inside it, after it was logged. Both are
 * static and outlast a test, so the fixture clears them.
 */
#include <gtest/gtest.h>

#include "platform/base/Log.h"
#include "platform/base/Time.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Scenes.h"
#include "platform/object/Template.h"
#include "support/HookLog.h"
#include "support/TestGame.h"

namespace {

class LifecycleTest : public testing::Test {
protected:
    LifecycleTest() {
        HookLog::actions.clear();
        // `game` is made before this body runs, so hooks logged while it was made are dropped as
        // well.
        HookLog::Take();
    }
    // Runs before `game` is destroyed. Actions often hold references to locals of the test, which
    // are gone by now and must not be touched by a late hook.
    ~LifecycleTest() override { HookLog::actions.clear(); }

    // An object that writes down its hooks. Made inactive, so that a test can build a tree and then wake it.
    static SceneObject* Make(const std::string& name, SceneObject* parent = nullptr) {
        SceneObject* object = SceneObject::Create(name, parent);
        // Has to come before AddComponent, which runs Awake and OnEnable at once on an active
        // object. Children stay active themselves and sleep only because of their root.
        if (!parent) object->SetActive(false);
        object->AddComponent<HookLog>();
        return object;
    }

    TestGame game;
};

TEST_F(LifecycleTest, TreeWakesInTwoPassesParentsFirst) {
    SceneObject* root = Make("a");
    SceneObject* b = Make("b", root);
    Make("c", b);
    Make("d", root);
    // Inactive by itself, so waking the root leaves it asleep. It shows up nowhere below, not even
    // with OnDestroy, because its Awake never ran.
    Make("off", root)->SetActive(false);
    EXPECT_EQ(HookLog::Take(), "");
    root->SetActive(true);
    EXPECT_EQ(HookLog::Take(), "a.Awake b.Awake c.Awake d.Awake a.OnEnable b.OnEnable c.OnEnable d.OnEnable");
    game.Frame();
    EXPECT_EQ(HookLog::Take(),
              "a.Start b.Start c.Start d.Start a.Update b.Update c.Update d.Update "
              "a.LateUpdate b.LateUpdate c.LateUpdate d.LateUpdate");
    root->SetActive(false);
    EXPECT_EQ(HookLog::Take(), "a.OnDisable b.OnDisable c.OnDisable d.OnDisable");
    // Awake belongs to the first waking alone; this time there is only OnEnable.
    root->SetActive(true);
    EXPECT_EQ(HookLog::Take(), "a.OnEnable b.OnEnable c.OnEnable d.OnEnable");
    // Destroying takes two passes as well: the whole tree is disabled before the first OnDestroy.
    root->Destroy();
    EXPECT_EQ(HookLog::Take(),
              "a.OnDisable b.OnDisable c.OnDisable d.OnDisable "
              "a.OnDestroy b.OnDestroy c.OnDestroy d.OnDestroy");
}

// What happens when hooks turn the tree a > (b, c) upside down while it wakes or dies.
TEST_F(LifecycleTest, HooksMayChangeTheTreeTheyRunIn) {
    // `when` is the key in HookLog::actions, and `change` runs inside that hook. `hooks` has three
    // parts, divided by " | ", and a part is empty if nothing ran.
    struct Case {
        const char* when;
        std::function<void(SceneObject* a, SceneObject* b, SceneObject* c)> change;
        const char* hooks;  // of waking, a frame, and destroying
    };
    // A hook runs only if its object still qualifies when the pass gets there. If b.Awake puts a
    // to sleep, c never wakes, and a and b get OnDestroy without OnEnable or OnDisable. If
    // b.OnEnable does it, c is awake but was never enabled, so OnDestroy is its only later hook.
    const Case cases[] = {
        {"a.Awake", [](auto, auto b, auto) { b->SetActive(false); },
         "a.Awake c.Awake a.OnEnable c.OnEnable | a.Start c.Start a.Update c.Update a.LateUpdate "
         "c.LateUpdate | "
         "a.OnDisable c.OnDisable a.OnDestroy c.OnDestroy"},
        {"a.Awake", [](auto, auto b, auto) { b->Destroy(); },
         "a.Awake c.Awake a.OnEnable c.OnEnable | a.Start c.Start a.Update c.Update a.LateUpdate "
         "c.LateUpdate | "
         "a.OnDisable c.OnDisable a.OnDestroy c.OnDestroy"},
        {"b.Awake", [](auto a, auto, auto) { a->SetActive(false); },
         "a.Awake b.Awake |  | a.OnDestroy b.OnDestroy"},
        {"b.OnEnable", [](auto a, auto, auto) { a->SetActive(false); },
         "a.Awake b.Awake c.Awake a.OnEnable b.OnEnable a.OnDisable b.OnDisable |  | "
         "a.OnDestroy b.OnDestroy c.OnDestroy"},
        {"b.OnEnable", [](auto a, auto, auto) { a->Destroy(); },
         "a.Awake b.Awake c.Awake a.OnEnable b.OnEnable a.OnDisable b.OnDisable a.OnDestroy b.OnDestroy "
         "c.OnDestroy"
         " |  | "},
        {"a.Start", [](auto, auto b, auto) { b->SetActive(false); },
         "a.Awake b.Awake c.Awake a.OnEnable b.OnEnable c.OnEnable | "
         "a.Start b.OnDisable c.Start a.Update c.Update a.LateUpdate c.LateUpdate | "
         "a.OnDisable c.OnDisable a.OnDestroy b.OnDestroy c.OnDestroy"},
        {"b.Update",
         [](auto, auto b, auto c) {
             // Both die within b's own Update: their hooks run inside these calls, c misses its
             // Update, and only a is left for LateUpdate.
             c->Destroy();
             b->Destroy();
         },
         "a.Awake b.Awake c.Awake a.OnEnable b.OnEnable c.OnEnable | "
         "a.Start b.Start c.Start a.Update b.Update c.OnDisable c.OnDestroy b.OnDisable b.OnDestroy "
         "a.LateUpdate | "
         "a.OnDisable a.OnDestroy"},
        {"a.OnDisable",
         [](auto a, auto b, auto) {
             // b is taken through both of its last hooks at once, ahead of c.OnDisable. The second
             // Destroy of a, which is dying already, adds nothing.
             b->Destroy();
             a->Destroy();
         },
         "a.Awake b.Awake c.Awake a.OnEnable b.OnEnable c.OnEnable | "
         "a.Start b.Start c.Start a.Update b.Update c.Update a.LateUpdate b.LateUpdate c.LateUpdate | "
         "a.OnDisable b.OnDisable b.OnDestroy c.OnDisable a.OnDestroy c.OnDestroy"},
        {"b.OnDestroy",
         [](auto a, auto, auto c) {
             // Both are dying already, so the order is the same as without these calls.
             c->Destroy();
             a->Destroy();
         },
         "a.Awake b.Awake c.Awake a.OnEnable b.OnEnable c.OnEnable | "
         "a.Start b.Start c.Start a.Update b.Update c.Update a.LateUpdate b.LateUpdate c.LateUpdate | "
         "a.OnDisable b.OnDisable c.OnDisable a.OnDestroy b.OnDestroy c.OnDestroy"},
        {"a.OnDestroy", [](auto, auto, auto c) { c->SetParent(nullptr); },
         "a.Awake b.Awake c.Awake a.OnEnable b.OnEnable c.OnEnable | "
         "a.Start b.Start c.Start a.Update b.Update c.Update a.LateUpdate b.LateUpdate c.LateUpdate | "
         "a.OnDisable b.OnDisable c.OnDisable a.OnDestroy c.OnEnable b.OnDestroy"},
    };
    for (const Case& c : cases) {
        SceneObject* a = Make("a");
        SceneObject* b = Make("b", a);
        SceneObject* last = Make("c", a);
        // Replaces the whole map, so one action is set per case. It refers to variables of this
        // turn of the loop and must be cleared before the turn ends.
        HookLog::actions = {{c.when, [&] { c.change(a, b, last); }}};
        // A Ref turns null when its object is destroyed. One case destroys a while it wakes, and
        // then there is nothing left to destroy after the frame.
        Ref<SceneObject> root = a;
        a->SetActive(true);
        std::string hooks = HookLog::Take() + " | ";
        game.Frame();
        hooks += HookLog::Take() + " | ";
        if (root) root->Destroy();
        hooks += HookLog::Take();
        EXPECT_EQ(hooks, c.hooks) << c.when;
        EXPECT_FALSE(root);
        HookLog::actions.clear();
        game.Frame();
        // When a.OnDestroy hangs c at the root, c escapes, is enabled again and outlives the tree.
        // It must not leak into another turn.
        for (SceneObject* left : SceneObject::FindAll("c")) left->Destroy();
        HookLog::Take();
    }
}

TEST_F(LifecycleTest, StartsInTheSamePassWhenEnabledByAStart) {
    SceneObject* waiting = Make("waiting");
    SceneObject* late = Make("late");
    SceneObject* a = Make("a");
    // Starts run until none is waiting, so this one gets Start, Update and LateUpdate in the same
    // frame.
    HookLog::actions["a.Start"] = [=] { waiting->SetActive(true); };
    // Too late for this frame's Starts, so `late` has to wait for the next frame even for its
    // LateUpdate. There this action runs again, but finds it active and changes nothing.
    HookLog::actions["a.Update"] = [=] { late->SetActive(true); };
    a->SetActive(true);
    HookLog::Take();
    game.Frame();
    EXPECT_EQ(HookLog::Take(),
              "a.Start waiting.Awake waiting.OnEnable waiting.Start a.Update late.Awake late.OnEnable "
              "waiting.Update a.LateUpdate waiting.LateUpdate");
    game.Frame();
    EXPECT_EQ(
        HookLog::Take(),
        "late.Start a.Update waiting.Update late.Update a.LateUpdate waiting.LateUpdate late.LateUpdate");
}

TEST_F(LifecycleTest, UpdatesGoByOrderThenByTimeOfEnabling) {
    SceneObject* objects[] = {Make("a"), Make("b"), Make("early")};
    // Lower orders go first, so this one leads although it is enabled last.
    objects[2]->GetComponent<HookLog>()->order = -10;
    for (SceneObject* object : objects) object->SetActive(true);
    game.Frame();
    // Enabling again puts a behind b, which has the same order: "early a b" becomes "early b a".
    objects[0]->SetActive(false);
    objects[0]->SetActive(true);
    HookLog::Take();
    game.Frame();
    EXPECT_EQ(HookLog::Take(), "early.Update b.Update a.Update early.LateUpdate b.LateUpdate a.LateUpdate");
}

TEST_F(LifecycleTest, EnabledFlagRunsItsHookInsideTheCall) {
    SceneObject* a = Make("a");
    auto log = a->GetComponent<HookLog>();
    // A component that is switched off still gets Awake when its object wakes, but no OnEnable.
    log->SetEnabled(false);
    a->SetActive(true);
    EXPECT_EQ(HookLog::Take(), "a.Awake");
    log->SetEnabled(true);
    // Nothing changes here, so no second OnEnable may appear.
    log->SetEnabled(true);
    EXPECT_EQ(HookLog::Take(), "a.OnEnable");
    log->SetEnabled(false);
    // The component is off, so its object's sleeping and waking pass it by; the OnDisable below
    // comes from SetEnabled.
    a->SetActive(false);
    a->SetActive(true);
    EXPECT_EQ(HookLog::Take(), "a.OnDisable");
    a->AddComponent<HookLog>();
    EXPECT_EQ(HookLog::Take(), "a.Awake a.OnEnable");
    // It was disabled before, so OnDestroy comes without another OnDisable.
    log->Destroy();
    EXPECT_EQ(HookLog::Take(), "a.OnDestroy");
    EXPECT_EQ(a->GetComponents<HookLog>().size(), 1u);
}

TEST_F(LifecycleTest, ErrorEndsOnlyItsHook) {
    SceneObject* a = Make("a");
    Make("b", a);
    for (const char* hook : {"a.Awake", "a.OnEnable", "a.Start", "a.Update", "a.OnDisable"}) {
        game.ExpectError("broken " + std::string(hook));
        // The hook is in the log before this throws. The component stays in use: a.LateUpdate
        // follows the broken a.Update, and b misses nothing.
        HookLog::actions[hook] = [=] { throw std::runtime_error("broken " + std::string(hook)); };
    }
    a->SetActive(true);
    game.Frame();
    a->SetActive(false);
    EXPECT_EQ(HookLog::Take(),
              "a.Awake b.Awake a.OnEnable b.OnEnable a.Start b.Start a.Update b.Update "
              "a.LateUpdate b.LateUpdate a.OnDisable b.OnDisable");
}

TEST_F(LifecycleTest, RefsToDestroyedThingsAreNullImmediatelyAndTheMemoryIsFreedAfterTheFrame) {
    SceneObject* parent = Make("parent");
    SceneObject* child = Make("child", parent);
    parent->SetActive(true);
    Ref<HookLog> component = child->GetComponent<HookLog>();
    bool wasReachable = false;
    // While OnDestroy runs, the dying object can still be reached through Refs and through its
    // parent.
    HookLog::actions["child.OnDestroy"] = [&] { wasReachable = component && parent->Find("child"); };
    HookLog::actions["child.Update"] = [&] {
        child->Destroy();
        EXPECT_FALSE(component);
        EXPECT_EQ(parent->ChildCount(), 0);
        // Writes to an object that is already destroyed. That works only because its memory is
        // kept until the frame is over.
        child->name = "still there to finish the call";
    };
    game.Frame();
    EXPECT_TRUE(wasReachable);
    EXPECT_TRUE(SceneObject::FindAll("child").empty());
}

TEST_F(LifecycleTest, WhatIsHungOnADyingObjectDiesWithIt) {
    SceneObject* parent = Make("parent");
    parent->SetActive(true);
    Ref<SceneObject> added, moved = Make("moved");
    moved->SetActive(true);
    HookLog::actions["parent.OnDestroy"] = [&] {
        added = SceneObject::Create("added", parent);
        // Joins after the parent's disabling pass, so its OnDisable comes only after
        // parent.OnDestroy. `added` has no HookLog, and only its Ref tells of its end.
        moved->SetParent(parent);
    };
    HookLog::Take();
    parent->Destroy();
    EXPECT_EQ(HookLog::Take(), "parent.OnDisable parent.OnDestroy moved.OnDisable moved.OnDestroy");
    EXPECT_FALSE(added);
    EXPECT_FALSE(moved);
}

TEST_F(LifecycleTest, CallsForLaterSurviveDeactivationButNotDestruction) {
    SceneObject* a = Make("a");
    SceneObject* gone = Make("gone");
    SceneObject* canceled = Make("canceled");
    // These objects are never woken, yet a's calls arrive. A second CallLater of the same name
    // adds a call and replaces none: a has one after 0.2 and one after 1 second.
    for (SceneObject* object : {gone, canceled, a})
        object->GetComponent<HookLog>()->CallLater("Call", Seconds(1));
    a->GetComponent<HookLog>()->CallLater("Call", Seconds(0.2));
    canceled->GetComponent<HookLog>()->CancelCall("Call");
    gone->Destroy();
    // Waiting follows scaled time, so these two seconds count for nothing. Afterwards 0.5 seconds
    // reach the first call, and 0.5 + 0.6 = 1.1 the second.
    Time::SetScale(0);
    game.Run(Seconds(2));
    EXPECT_EQ(HookLog::Take(), "");
    Time::SetScale(1);
    game.Run(Seconds(0.5));
    EXPECT_EQ(HookLog::Take(), "a.Call");
    game.Run(Seconds(0.6));
    EXPECT_EQ(HookLog::Take(), "a.Call");
}

TEST_F(LifecycleTest, PauseAndQuitReachActiveComponents) {
    Make("off");
    Make("a")->SetActive(true);
    HookLog::Take();
    Lifecycle::RunPause(true);
    Lifecycle::RunPause(false);
    EXPECT_FALSE(Lifecycle::IsQuitting());
    // Starts as true, so that the check below fails if the callback is never run.
    bool wasQuittingInCallback = true;
    Lifecycle::RunQuit([&] { wasQuittingInCallback = Lifecycle::IsQuitting(); });
    EXPECT_EQ(HookLog::Take(), "a.Pause a.Resume a.Quit");
    EXPECT_FALSE(wasQuittingInCallback);
    EXPECT_TRUE(Lifecycle::IsQuitting());
}

}  // namespace
