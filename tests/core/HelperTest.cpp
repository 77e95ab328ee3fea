/*
 * Checks helpers for texts, angles, colours, screen places, number sequences and JSON, mostly
 * through small tables of inputs and results. Only the test of screen places needs a TestGame,
 * with a camera and a panel in it.
 */
#include "core/util/Helper.h"

#include "core/util/JsonUtil.h"
#include "core/util/MathUtil.h"
#include "platform/draw/Camera.h"
#include "platform/ui/Canvas.h"
#include "support/TestGame.h"

namespace {

TEST(Helper, CountsTypingMistakes) {
    struct Case {
        const char *s, *t;
        int distance;
    };
    // Case counts as a mistake, and characters are compared, not bytes: ë takes two bytes in UTF-8
    // but is one change. "flaw" becomes "lawn" by dropping f and adding n.
    const Case cases[] = {{"", "", 0},         {"", "abc", 3},           {"abc", "", 3},
                          {"flaw", "lawn", 2}, {"kitten", "sitting", 3}, {"Ana", "ana", 1},
                          {"Zoë", "Zoe", 1}};
    for (const Case& c : cases)
        EXPECT_EQ(Helper::LevenshteinDistance(c.s, c.t), c.distance) << c.s << " " << c.t;
}

TEST(Helper, SplitsPaths) {
    EXPECT_EQ(Helper::ExtractChapterName("Dialogues/EN/1010101.part.txt"), "1010101.part");
    EXPECT_EQ(Helper::ExtractFolderName("Dialogues/EN/1010101.txt"), "Dialogues/EN");
    EXPECT_EQ(Helper::ExtractFolderName("1010101.txt"), "");
}

TEST(Helper, MeasuresAnglesFromTheRight) {
    struct Case {
        Vector2 to;
        float degrees;
    };
    const Case cases[] = {{{1, 0}, 0},    {{2, 2}, 45},     {{0, 1}, 90}, {{-1, 0}, 180},
                          {{0, -1}, -90}, {{-1, -1}, -135}, {{0, 0}, 0}};
    // Starting at {5, 5} shows that the angle is that of the way between two points: seen from the
    // origin, {5, 5} and {7, 7} would lie 0 degrees apart, not 45.
    for (const Case& c : cases)
        EXPECT_NEAR(Helper::AngleBetweenVector2({5, 5}, Vector2{5, 5} + c.to), c.degrees, 1e-3);
}

TEST(Helper, PicksOnlyAvailableColors) {
    for (int i = 0; i < 20; ++i)
        EXPECT_NE(Helper::GetRandomAvailableColor(true, false, true), ObjectColorType::Magenta);
    EXPECT_EQ(Helper::GetRandomAvailableColor({}), ObjectColorType::None);
}

TEST(Helper, TakesPlacesFromTheWorldToTheCanvas) {
    TestGame game;
    Camera* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    SceneObject* panel = game.Make(R"({"name": "panel", "size": [200, 100], "scale": 2})");
    const Canvas& canvas = *Canvas::Of(panel);

    Vector3 world = Helper::GetWorldPoint({1440, 810, 0}, 7);  // three quarters of the screen
    EXPECT_NEAR(camera->WorldToScreen(world).z, 7, 1e-3);
    // Canvas places count from the centre of the 1920 x 1080 screen: 1440 - 960 = 480 and 810 -
    // 540 = 270.
    EXPECT_NEAR((Helper::WorldToCanvasPosition(canvas, world) - Vector3(480, 270)).Length(), 0, 1e-2);
    // Scale 2 makes the panel 400 x 200, and centred it starts at 960 - 200 = 760 and 540 - 100 =
    // 440.
    EXPECT_EQ(Helper::GetWorldRect(*panel), (Rect{760, 440, 400, 200}));
}

TEST(MathUtil, CountsTermsFromOne) {
    EXPECT_EQ(MathUtil::ArithSeq(5, 10, 3), 15);
    EXPECT_EQ(MathUtil::SumArithSeq(1, 2, 10), 55);
    // The first two terms and a position are given: 2, 6, 18. A first term of 0 or equal terms
    // must not lead to a division by zero in the ratio or the sum.
    EXPECT_EQ(MathUtil::GeoSeq(2, 6, 3), 18);
    EXPECT_EQ(MathUtil::GeoSeq(0, 5, 3), 0);
    EXPECT_EQ(MathUtil::SumGeoSeq(2, 6, 3), 26);
    EXPECT_EQ(MathUtil::SumGeoSeq(2, 2, 3), 6);
}

TEST(JsonUtil, WrapsLists) {
    EXPECT_EQ(JsonUtil::ToJSON(std::vector{1, 2}), R"({"array":[1,2]})");
    // An empty list gives an empty text, not an empty "array".
    EXPECT_EQ(JsonUtil::ToJSON(std::vector<int>{}), "");
    EXPECT_EQ(JsonUtil::FromJSONArray<int>("[1,2]"), (std::vector{1, 2}));
    EXPECT_EQ(JsonUtil::ToJSONObject({{"b", "1\""}, {"a", "2"}}), R"({"b":"1\"","a":"2"})");
    EXPECT_EQ(JsonUtil::ToJSONObject({}), "");
}

}  // namespace
