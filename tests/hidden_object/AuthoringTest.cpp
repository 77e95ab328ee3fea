/*
 * Runs the components that help to build hidden object pictures on small scenes made from JSON,
 * and looks at what they leave behind: a written list of names, a copied group, positions within a
 * range, a scene with one component of a kind. Some of them work as frames pass or on activation,
 * so those tests run the game or switch the object on before they look.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "core/util/Util.h"
#include "hidden_object/level/authoring/HiddenObjectContainer.h"
#include "hidden_object/level/authoring/ItemToBasicHiddenObjectItem.h"
#include "hidden_object/level/authoring/RemoveRedundantComponents.h"
#include "platform/data/Files.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "support/TestGame.h"

TEST(Authoring, ListsTheThingsOfAPicture) {
    TestGame game;
    SceneObject* shelf = game.Make(R"({ "HiddenObjectContainer": {}, "children": [
        { "name": "B-room" }, { "name": "Teacup" }, { "name": "Old map" }] })");
    // The file is named after the object, so the name has to be set before checkChild writes it.
    // The child with the prefix B- is left out of the list.
    shelf->name = "shelf";
    shelf->GetComponent<HiddenObjectContainer>()->checkChild();
    EXPECT_EQ(Files::Read(Util::GetPersistentDataPathByPlatform() + "/shelf.txt"),
              R"({"name": ["Teacup", "Old map"]})");
}

TEST(Authoring, MakesPlainItemsOfAGroup) {
    TestGame game;
    SceneObject* parent = game.Make(R"({ "children": [
        { "name": "group", "pos": [30, 0], "ItemToBasicHiddenObjectItem": { "ItemTemplate": "group", "Run": true }, "children": [
            { "name": "Bell", "pos": [10, 20], "size": [50, 60], "scale": 2, "Image": "star", "children": [
                { "name": "inner", "Image": "spark" }] },
            { "name": "B-chair", "Image": "star", "children": [{ "name": "seat", "Image": "spark" }] },
            { "name": "empty", "Image": "star" }] }] })");
    // Several frames, so that a component that copied in each of them would leave more than one
    // copy.
    game.Frames(3);
    ASSERT_EQ(parent->ChildCount(), 2) << "one copy";
    SceneObject* copy = parent->Child(1);
    // B-chair is dropped for its prefix and empty for having no children. Bell keeps its own
    // image, star, not that of inner.
    ASSERT_EQ(copy->ChildCount(), 1);
    SceneObject& bell = *copy->Child(0);
    EXPECT_EQ(bell.name, "Bell");
    EXPECT_EQ(bell.GetComponent<Image>()->sprite->name, "star");
    EXPECT_EQ(bell.Position(), parent->Child(0)->Child(0)->Position());
    EXPECT_EQ(bell.Size(), (Vector2{50, 60}));
    EXPECT_EQ(bell.LocalScale().x, 2);
}

TEST(Authoring, ThingsThatJumpStayAroundTheirPlaceInAPictureThatIsZoomed) {
    TestGame game;
    SceneObject* picture =
        game.Make(R"({ "children": [{ "name": "moth", "pos": [200, 100], "PositionRandomizer": {} }] })");
    const SceneObject& moth = *game.Find("moth");
    for (float zoom : {1.0f, 2.0f}) {
        picture->SetLocalScale({zoom, zoom, 1});
        std::set<float> seen;
        for (int second = 0; second < 10; ++second) {
            game.Run(2_s);
            // The offset is taken from the zoomed place, (400, 200) at zoom 2, while the bound of
            // 25 is the same at both zooms.
            Vector2 way = Vector2(moth.Position() - picture->Position()) - Vector2{200, 100} * zoom;
            EXPECT_TRUE(std::abs(way.x) <= 25 && std::abs(way.y) <= 25) << way.x << ", " << way.y;
            seen.insert(way.x);
        }
        // An object that stood still would pass the bound above, so more than five of the ten
        // samples have to differ.
        EXPECT_GT(seen.size(), 5u);
    }
}

TEST(Authoring, KeepsOneComponentOfAKind) {
    for (bool removesOwners : {true, false}) {
        TestGame game;
        SceneObject* scene = game.Make(R"({ "children": [
            { "name": "kept", "Text": "" }, { "name": "other", "Text": "" }, { "name": "hidden", "active": false, "Text": "" },
            { "name": "plain" }, { "name": "guard", "active": false, "RemoveRedundantComponents": { "TargetComponent": "kept" } }] })");
        auto& guard = game.Get<RemoveRedundantComponents>("guard");
        guard.TargetComponent = &game.Get<Text>("kept");
        guard.RemoveOwnerObject = removesOwners;
        // guard starts inactive so that its target and flag are set before it is switched on. With
        // owners removed, other and hidden go and 3 of 5 children stay; otherwise all 5 stay and
        // two lose their Text.
        guard.object->SetActive(true);
        EXPECT_EQ(scene->ChildCount(), removesOwners ? 3 : 5);
        EXPECT_EQ(scene->GetComponentsInChildren<Text>(Inactive::Include).size(), 1u);
    }
}
