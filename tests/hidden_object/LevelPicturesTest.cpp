/*
 * Compares the picture bundles with what the level tables demand of them. NeedsOfPictures folds
 * the level rows into one set of maxima per picture, and both tests walk that map. The first test
 * reads each picture's template and checks sprites, bounds, overlaps, names and pairs. The second
 * instantiates the picture below a 1600 by 800 parent and probes with hit tests how far from its
 * middle each thing still answers. Both hold the bundle "finds" open while they work on the
 * pictures.
 */
#include <gtest/gtest.h>

#include <set>

#include "core/records/db/GameDB.h"
#include "core/records/db/GameTables.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "platform/assets/AssetBundle.h"
#include "platform/base/Screen.h"
#include "platform/draw/Sprite.h"
#include "platform/object/Template.h"
#include "platform/ui/BoxCollider.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Image.h"
#include "support/PlayerGame.h"

namespace {

// What the levels of one picture ask of it.
struct Needs {
    int names = 0;
    int pairs = 0;
};

// Several levels can share a picture, so the largest demand counts: levels that want 8 and 13
// names leave 13.
std::map<std::string, Needs> NeedsOfPictures(const GameDB& tables) {
    // The first matching row wins. A missing row reads as "0", which is no game mode and still
    // passes through std::stoi.
    auto condition = [&](const LevelMenuChallengeDB& level, std::string_view type) -> std::string {
        for (const auto& row : tables.LevelMenuChallengePassConditions)
            if (row->ChapterId == level.ChapterId && row->Level == level.Level && row->ConditionType == type)
                return row->ConditionValue;
        return "0";
    };
    std::map<std::string, Needs> needs;
    for (const auto& level : tables.LevelMenuChallenges) {
        Needs& picture = needs[level->CoreEngineParameters];
        // Either number can be the larger one: 8 available and 10 shown need 10 names.
        picture.names = std::max({picture.names, level->NumberObjectsShown, level->NumberObjectsAvailable});
        if (condition(*level, "GameMode") == "Memory")
            picture.pairs = std::max(picture.pairs, std::stoi(condition(*level, "ObjectsSelected")));
    }
    return needs;
}

// ASSERT_TRUE leaves this helper alone, so a thing without a sprite does not keep the others from
// being checked.
void CheckThing(const SceneObject& thing) {
    const Image* image = thing.GetComponent<Image>();
    ASSERT_TRUE(image && image->sprite) << thing.name;
    EXPECT_FALSE(image->sprite->IsMissing()) << thing.name;
    Vector3 corners[4];
    thing.GetWorldCorners(corners);
    for (const Vector3& corner : corners)
        EXPECT_TRUE(std::abs(corner.x) <= 800 && std::abs(corner.y) <= 400) << thing.name << " sticks out";
    // The longer side decides: 200 by 20 passes, 50 by 50 does not.
    EXPECT_GE(std::max(thing.Size().x, thing.Size().y), 60) << thing.name;
}

// A tap takes the topmost thing: one aimed at another must not meet it.
void CheckMiddleIsFree(const SceneObject& thing, const std::vector<BoxCollider*>& above) {
    for (const BoxCollider* other : above)
        EXPECT_FALSE(other->object->LocalRect().Contains(Vector2(other->object->ToLocal(thing.Position()))))
            << other->object->name << " covers the middle of " << thing.name;
}

// How far from its middle taps reach it, in millimetres.
float ReachOf(const SceneObject& thing, Vector2 way) {
    // Walks outwards in steps of 0.1 and returns the first distance that misses, or about 9 when
    // none does. A thing last hit at 3.4 gives 3.5, and one that is not even hit in its middle
    // gives 0.
    float reach = 0;
    auto takes = [&](float distance) {
        Vector2 point = TestGame::MiddleOf(thing) + way * (distance * Screen::PixelsPerMillimetre());
        return EventSystem::HitTest(point) == &thing;
    };
    while (reach < 9 && takes(reach)) reach += 0.1f;
    return reach;
}

}  // namespace

TEST(LevelPictures, HoldWhatTheirLevelsAskFor) {
    PlayerGame game;
    auto open = [&](const std::string& name) {
        return AssetBundle::Open(game.server.content->bundles.PathOf(name));
    };
    auto shared = open("finds");
    for (const auto& [name, needs] : NeedsOfPictures(*ReadGameTables())) {
        SCOPED_TRACE(name);
        std::shared_ptr<AssetBundle> bundle = open(name);
        std::shared_ptr<Template> picture = bundle ? bundle->Load<Template>(name) : nullptr;
        if (!picture) {
            ADD_FAILURE() << "there is no such picture";
            continue;
        }
        EXPECT_TRUE(bundle->Load<Sprite>(name + "-level"))
            << "the level's popup shows this picture of the room";
        std::map<std::string, int> variants;  // "Teacup (1)" is one of "Teacup"
        std::set<std::string> all;
        // Taken from the front one by one, so that during the checks of a thing the list holds
        // just those that come later in the tree and lie over it.
        std::vector<BoxCollider*> above =
            picture->Root()->GetComponentsInChildren<BoxCollider>(Inactive::Include);
        while (!above.empty()) {
            const SceneObject& thing = *above.front()->object;
            above.erase(above.begin());
            const std::string& full = thing.name;
            CheckThing(thing);
            CheckMiddleIsFree(thing, above);
            EXPECT_TRUE(all.insert(full).second) << full << " comes twice";
            // Without " (" the search gives npos and substr keeps the whole name. "Teacup (1)" and
            // "Teacup (2)" make one entry with 2.
            ++variants[full.substr(0, full.find(" ("))];
        }
        // A name with three variants still counts as one pair.
        auto pairs = std::count_if(variants.begin(), variants.end(), [](auto& v) { return v.second > 1; });
        EXPECT_GE(int(variants.size()), needs.names);
        EXPECT_GE(pairs, needs.pairs);
    }
}

TEST(LevelPictures, AnswerOnTheWidthOfAFinger) {
    PlayerGame game({.width = 2340, .height = 1080});  // six inches; levels show their picture in this size
    auto open = [&](const std::string& name) {
        return AssetBundle::Open(game.server.content->bundles.PathOf(name));
    };
    auto shared = open("finds");
    for (const auto& [name, needs] : NeedsOfPictures(*ReadGameTables())) {
        std::shared_ptr<AssetBundle> bundle = open(name);
        SceneObject* level = game.Make(R"({ "size": [1600, 800], "Button": { "interactable": false } })");
        SceneObject* picture = Instantiate(bundle->Load<Template>(name), level);
        std::vector<HiddenObject*> things = picture->GetComponentsInChildren<HiddenObject>();
        // With all targets off, a neighbour cannot cut the reach short. Each thing is measured
        // alone and switched off again afterwards.
        for (HiddenObject* thing : things) thing->image->tapTarget = false;
        for (HiddenObject* thing : things) {
            thing->image->tapTarget = true;  // the belt asks for it
            for (Vector2 way : {Vector2{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
                EXPECT_GE(ReachOf(*thing->object, way), 3.4f) << thing->object->name << " in " << name;
            thing->image->tapTarget = false;
        }
        // A picture left standing could take the hit tests of the next one.
        level->Destroy();
    }
}
