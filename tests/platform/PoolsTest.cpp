/*
 * Checks two ways of using scene objects again. A pool copies its original in advance and hands
 * out the first copy that is switched off, leaving it to the caller to activate it. Spawn and
 * Despawn work without such a list in the caller's hands: a despawned copy is parked and given out
 * by the next Spawn of the same original. HookLog notes the hooks that ran, which tells a new copy
 * from a reused one.
 */
#include <gtest/gtest.h>

#include "platform/object/ObjectPool.h"
#include "platform/object/Scenes.h"
#include "platform/object/SpawnPool.h"
#include "support/HookLog.h"
#include "support/TestGame.h"

namespace {

TEST(ObjectPool, GivesTheFirstInactiveCopy) {
    TestGame game;
    SceneObject* parent = SceneObject::Create("parent");
    auto* original = SceneObject::Create("original")->AddComponent<HookLog>();
    ObjectPool<HookLog> pool;
    pool.Init("Item", original, parent, 2);
    EXPECT_EQ(parent->ChildCount(), 2);
    EXPECT_EQ(pool.CountActiveObject(), 0);

    HookLog* first = pool.GetNewObject();
    EXPECT_EQ(first->object->name, "Item 0");
    EXPECT_FALSE(first->object->IsActiveSelf());
    EXPECT_EQ(pool.GetNewObject(), first) << "the same until it is activated";
    first->object->SetActive(true);
    parent->SetActive(false);
    EXPECT_EQ(pool.GetNewObject()->object->name, "Item 1") << "only its own flag counts";
    // Destroys "Item 1". Its number is not used again, so the replacement is "Item 2", and Iterate
    // below visits 0 and 2.
    pool.GetNewObject()->object->Destroy();
    EXPECT_EQ(pool.GetNewObject()->object->name, "Item 2");

    int visited = 0;
    pool.Iterate([&](HookLog&) { ++visited; });
    EXPECT_EQ(visited, 2);
    pool.KillAll();
    EXPECT_EQ(pool.GetNewObject(), first);
    pool.Init("Again", original, parent, 1);
    EXPECT_NE(pool.GetNewObject(), first) << "a new list";
    EXPECT_TRUE(first->object->Parent()) << "the former copies stay";
    pool.DestroyAll();
    EXPECT_TRUE(pool.GetList().empty());
}

TEST(SpawnPool, UsesDespawnedCopiesAgain) {
    TestGame game;
    SceneObject* original = SceneObject::Create("spark");
    original->AddComponent<HookLog>();
    SceneObject* parent = SceneObject::Create("parent");
    SceneObject::Create("other", parent);
    // Drops the hooks of the setup, so that the next Take shows the copy's alone.
    HookLog::Take();

    SpawnOptions options{.parent = parent,
                         .position = {1, 2, 3},
                         .rotation = {0, 0, 90},
                         .scale = {2, 2, 2},
                         .siblingIndex = 0};
    Ref<SceneObject> copy = Spawn(original, options);
    EXPECT_EQ(HookLog::Take(), "spark(Clone).Awake spark(Clone).OnEnable");
    EXPECT_EQ(parent->Child(0), copy);
    EXPECT_EQ(copy->LocalPosition(), Vector3(1, 2, 3));

    Despawn(copy);
    // Despawning twice, or despawning null, does nothing: the log holds a single OnDisable.
    Despawn(copy);
    Despawn(nullptr);
    EXPECT_EQ(HookLog::Take(), "spark(Clone).OnDisable");
    EXPECT_EQ(copy->Parent()->name, "Main Pool");
    EXPECT_EQ(copy->GetScene(), Scenes::Surviving());

    // No second Awake, and the scale of the first spawn is gone.
    EXPECT_EQ(Spawn(original), copy);
    EXPECT_EQ(HookLog::Take(), "spark(Clone).OnEnable");
    EXPECT_EQ(copy->GetScene(), Scenes::Active());
    EXPECT_EQ(copy->LocalScale(), Vector3(1, 1, 1));
    EXPECT_NE(Spawn(original), copy);
}

}  // namespace
