/*
 * Checks the tree of scene objects: finding objects and components, reordering, transforms under
 * changing parents, rectangles between anchors, and singletons made on demand. Most tests make a
 * TestGame first, which gives them a scene, build a few objects in it and compare results worked
 * out by hand. Transforms are compared through ExpectNear, as turning and scaling round a little.
 */
#include <gtest/gtest.h>

#include "platform/object/Component.h"
#include "platform/object/SceneSingleton.h"
#include "platform/object/Scenes.h"
#include "support/HookLog.h"
#include "support/TestGame.h"

class TestManager : public Component {
public:
    CLASS(TestManager, Component)
    bool foundItself = false;

protected:
    // The singleton must be known before its Awake runs, or asking for it here would make another
    // one, whose Awake would ask again.
    void Awake() override { foundItself = SceneSingleton<TestManager>::Get() == this; }
    // Asks while the object is dying. The test then expects the old one to be gone and the next
    // Get to bring another.
    void OnDestroy() override { SceneSingleton<TestManager>::Get(); }
};
REGISTER_CLASS(TestManager)

namespace {

std::string Names(const std::vector<SceneObject*>& objects) {
    std::string names;
    for (SceneObject* object : objects) names += (names.empty() ? "" : " ") + object->name;
    return names;
}

void ExpectNear(Vector3 a, Vector3 b, const char* what) {
    EXPECT_LT((a - b).Length(), 0.001f) << what << ": " << a.x << " " << a.y << " " << a.z << " instead of "
                                        << b.x << " " << b.y << " " << b.z;
}

TEST(SceneObject, IsFoundByNameInHierarchyOrder) {
    TestGame game;
    SceneObject* first = SceneObject::Create("first");
    SceneObject* hidden = SceneObject::Create("item", first);
    hidden->SetActive(false);
    SceneObject* below = SceneObject::Create("item", hidden);
    SceneObject* shown = SceneObject::Create("item");
    // Made without Create, so it hangs in no scene and must not be found.
    SceneObject loose("item");
    EXPECT_EQ(SceneObject::FindActive("item"), shown);
    // Parents come before their children, and inactive objects are included. FindActive passes
    // over `below` too, which sleeps only because of its parent.
    EXPECT_EQ(SceneObject::FindAll("item"), (std::vector{hidden, below, shown}));
    EXPECT_EQ(SceneObject::FindActive("Item"), nullptr);
    // A path goes down one child per step, starting below the object itself.
    EXPECT_EQ(first->Find("item/item"), below);
    EXPECT_EQ(first->Find("item/none"), nullptr);
}

TEST(SceneObject, ComponentsAreFoundDepthFirstAndUpwards) {
    TestGame game;
    SceneObject* root = SceneObject::Create("root");
    SceneObject* hidden = SceneObject::Create("hidden", root);
    hidden->SetActive(false);
    auto* inHidden = hidden->AddComponent<HookLog>();
    SceneObject* child = SceneObject::Create("child", SceneObject::Create("middle", root));
    auto* inChild = child->AddComponent<HookLog>();
    // `hidden` comes first in the tree, but inactive objects are skipped unless asked for.
    EXPECT_EQ(root->GetComponentInChildren<HookLog>(), inChild);
    EXPECT_EQ(root->GetComponentInChildren<HookLog>(Inactive::Include), inHidden);
    EXPECT_EQ(root->GetComponentsInChildren<HookLog>(Inactive::Include), (std::vector{inHidden, inChild}));
    EXPECT_EQ(SceneObject::Create("leaf", child)->GetComponentInParents<HookLog>(), inChild);
    EXPECT_EQ(child->GetComponent("HookLog"), inChild);
    // The name of a base class finds a component, too.
    EXPECT_EQ(child->GetComponent("Component"), inChild);
    EXPECT_EQ(child->GetComponent("TestManager"), nullptr);
    EXPECT_EQ(inChild->ToString(), "child (HookLog)");
}

TEST(SceneObject, SiblingsCanBeReorderedAndDetached) {
    TestGame game;
    SceneObject* parent = SceneObject::Create("parent");
    for (const char* name : {"a", "b", "c", "d"}) SceneObject::Create(name, parent);
    // "a b c d" becomes "a d b c": the index is the place after the move.
    parent->Find("d")->SetSiblingIndex(1);
    EXPECT_EQ(Names(parent->Children()), "a d b c");
    parent->Find("a")->SetAsLastSibling();
    parent->Find("c")->SetAsFirstSibling();
    EXPECT_EQ(Names(parent->Children()), "c d b a");
    // Setting the parent that it already has moves it to the end.
    parent->Find("d")->SetParent(parent);
    EXPECT_EQ(Names(parent->Children()), "c b a d");
    game.ExpectError("cannot hang below");
    // Would close a circle, so it is refused with an error and the tree stays as it was.
    parent->SetParent(parent->Find("a"));
    // The children land behind their former parent, in their old order.
    parent->DetachChildren();
    EXPECT_EQ(Names(Scenes::Active()->Roots()), "parent c b a d");
}

TEST(SceneObject, KeepsItsLocalOrWorldTransformUnderANewParent) {
    TestGame game;
    SceneObject* plain = SceneObject::Create("plain");
    plain->SetPosition({5, 5});
    SceneObject* turned = SceneObject::Create("turned");
    turned->SetPosition({100, 50, 3});
    turned->SetLocalRotation({30, 40, 90});
    // The same along each axis: under a turned parent, uneven scales would skew the object, which
    // no position, rotation and scale could make up for.
    turned->SetLocalScale({2, 2, 2});

    SceneObject* object = SceneObject::Create("object", plain);
    object->SetLocalPosition({1, 2, 3});
    object->SetLocalRotation({0, 0, 20});
    Vector3 corner = object->ToWorld({1, 1, 1});

    // The local values are worked out anew: the world scale stays 1, so the local one becomes 0.5.
    // SetParent without a placement keeps the world transform as well, as the next call shows.
    object->SetParent(turned, Placement::KeepWorld);
    ExpectNear(object->Position(), {6, 7, 3}, "position");
    ExpectNear(object->ToWorld({1, 1, 1}), corner, "corner");
    ExpectNear(object->WorldScale(), {1, 1, 1}, "scale");
    object->SetParent(nullptr);
    ExpectNear(object->ToWorld({1, 1, 1}), corner, "corner at the root");

    // At the root local and world are the same. Below `plain`, which is at (5, 5), the kept (1, 2,
    // 3) leads to (6, 7, 3).
    object->SetLocalPosition({1, 2, 3});
    object->SetParent(plain, Placement::KeepLocal);
    ExpectNear(object->LocalPosition(), {1, 2, 3}, "kept local position");
    ExpectNear(object->Position(), {6, 7, 3}, "moved with its parent");
}

TEST(SceneObject, FollowsItsParents) {
    TestGame game;
    SceneObject* parent = SceneObject::Create("parent");
    SceneObject* child = SceneObject::Create("child", parent);
    child->SetLocalPosition({10, 0});
    ExpectNear(child->Position(), {10, 0}, "at first");
    parent->SetLocalRotation({0, 0, 90});
    ExpectNear(child->Position(), {0, 10}, "turned");
    // Scale comes first, then rotation, then position: (10, 0) becomes (-20, 0), turned by 90
    // degrees (0, -20), and moved by (1, 1) it is (1, -19).
    parent->SetLocalScale({-2, 2, 1});
    parent->SetPosition({1, 1});
    ExpectNear(child->Position(), {1, -19}, "mirrored");
    ExpectNear(child->ToLocal(child->ToWorld({3, 4, 5})), {3, 4, 5}, "there and back");
    child->SetPosition({7, 8, 9});
    ExpectNear(child->Position(), {7, 8, 9}, "set");
    // Sets the rotation in the world. The parent is turned by 90, so 45 - 90 = -45 remains as the
    // local one.
    child->SetRotation(45);
    EXPECT_FLOAT_EQ(child->LocalRotation().z, -45);
}

TEST(Matrix, TellsTheAnglesItWasMadeFrom) {
    // At 90 or -90 about x, the turns about y and z fall together and many pairs give the same
    // matrix. The one with y = 0 is expected.
    for (Vector3 degrees : {Vector3(0, 0, 30), {10, 20, 30}, {-80, 170, -100}, {90, 0, 40}, {-90, 0, 40}}) {
        Matrix rotation = Matrix::TRS({}, degrees, {1, 1, 1});
        ExpectNear(rotation.EulerAngles(), degrees, "degrees");
        ExpectNear((rotation * rotation.Inverse()).Point({1, 2, 3}), {1, 2, 3}, "inverse");
    }
}

TEST(Rectangle, HangsBetweenItsAnchors) {
    TestGame game;
    SceneObject* parent = SceneObject::Create("parent");
    parent->SetSize({200, 100});

    // The size is the span between the anchors plus sizeDelta, and position goes from the anchors
    // to the pivot. Stretched over 200 x 100, a sizeDelta of (-20, -10) leaves 180 x 90.
    struct Case {
        const char* what;
        Vector2 anchorMin, anchorMax, pivot, position, sizeDelta;
        Rect inParent;  // from the parent's lower left
    };
    const Case cases[] = {
        {"center", {.5f, .5f}, {.5f, .5f}, {.5f, .5f}, {10, 0}, {20, 20}, {100, 40, 20, 20}},
        {"upper left", {0, 1}, {0, 1}, {0, 1}, {5, -5}, {20, 30}, {5, 65, 20, 30}},
        {"stretched", {0, 0}, {1, 1}, {.5f, .5f}, {0, 0}, {-20, -10}, {10, 5, 180, 90}},
        {"stretched to the top, pivot right", {0, 1}, {1, 1}, {1, 1}, {-10, 0}, {-10, 30}, {0, 70, 190, 30}},
        {"right half", {.5f, 0}, {1, 1}, {0, 0}, {0, 0}, {0, 0}, {100, 0, 100, 100}},
    };
    for (const Case& c : cases) {
        SceneObject* child = SceneObject::Create("child", parent);
        child->SetAnchors(c.anchorMin, c.anchorMax);
        child->SetPivot(c.pivot);
        child->SetAnchoredPosition(c.position);
        child->SetSizeDelta(c.sizeDelta);
        Vector3 corners[4];
        child->GetWorldCorners(corners);
        // The parent's center is at 0, so half its size leads to coordinates from its lower left.
        Vector2 origin = Vector2(corners[0]) + Vector2{100, 50}, size = Vector2(corners[2] - corners[0]);
        EXPECT_EQ((Rect{origin.x, origin.y, size.x, size.y}), c.inParent) << c.what;

        // Offsets are the corners as seen from the anchors. For "stretched" they are (10, 5) and
        // (-10, -5), and must bring back the same position and sizeDelta.
        Vector2 lowerLeft = c.position - c.sizeDelta * c.pivot;
        child->SetSizeDelta({});
        child->SetOffsets(lowerLeft, lowerLeft + c.sizeDelta);
        EXPECT_EQ(child->AnchoredPosition(), c.position) << c.what;
        EXPECT_EQ(child->SizeDelta(), c.sizeDelta) << c.what;
        // Sets the whole size, whatever the anchors span; when stretched, sizeDelta has to become
        // (-150, -40).
        child->SetSize({50, 60});
        EXPECT_EQ(child->Size(), (Vector2{50, 60})) << c.what;
    }
}

TEST(Rectangle, TellsTheUIWhenSizesChange) {
    TestGame game;
    SceneObject* parent = SceneObject::Create("parent");
    SceneObject* stretched = SceneObject::Create("stretched", parent);
    SceneObject::Create("fixed", parent);
    stretched->SetAnchors({0, 0}, {1, 1});
    // Static, so that the lambda can reach it without a capture.
    static std::string told;
    told.clear();
    auto former =
        std::exchange(SceneObject::onLayoutChange, [](SceneObject& object) { told += object.name + " "; });
    // Moving changes no size and tells nothing, nor does setting the same size again. `fixed` does
    // not depend on its parent's size and stays out.
    parent->SetAnchoredPosition({10, 10});
    parent->SetSizeDelta({10, 10});
    parent->SetSizeDelta({10, 10});
    EXPECT_EQ(told, "parent stretched ");
    // The hook is shared by the whole program and must not keep pointing at this test's lambda.
    SceneObject::onLayoutChange = former;
}

TEST(SceneSingleton, IsMadeOnFirstUseAndAgainWhenDestroyed) {
    TestGame game;
    // Exists only looks; it must not make the manager.
    EXPECT_FALSE(SceneSingleton<TestManager>::Exists());
    Ref<TestManager> first = SceneSingleton<TestManager>::Get();
    EXPECT_TRUE(first->foundItself);
    EXPECT_EQ(first->object->name, "TestManager");
    first->object->Destroy();
    EXPECT_FALSE(first);
    EXPECT_TRUE(SceneSingleton<TestManager>::Get());
    // Once the game is quitting, Get returns null instead of making things anew.
    Lifecycle::RunQuit();
    EXPECT_EQ(SceneSingleton<TestManager>::Get(), nullptr);
}

}  // namespace
