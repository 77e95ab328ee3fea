/*
 * Lets game time pass over fades, a turning image, a countdown text and a pressed button, and
 * compares what the objects show with fixed numbers. Objects come from small JSON templates in a
 * TestGame, and Run decides how much of an animation has happened when a value is read.
 */
#include "ui/framework/UIAnimation.h"

#include <gtest/gtest.h>

#include "core/util/ODateTime.h"
#include "menus/UIImageExtension.h"
#include "support/TestGame.h"
#include "ui/framework/AnimationUtil.h"

TEST(UIAnimation, FadesFromAFixedStartOrFromThePresentOne) {
    TestGame game;
    CanvasGroup* group = game.Make(R"({"CanvasGroup": {}})")->GetComponent<CanvasGroup>();
    struct Case {
        Tween (*fade)(CanvasGroup*, Action);
        float before, start, end;
    };
    // All begin at 0.5, which is neither end of a fade, so a fixed start of 0 or 1 can be told
    // from a relative one.
    const Case cases[] = {{UIAnimation::FadeIn, 0.5f, 0, 1},
                          {UIAnimation::FadeInRelative, 0.5f, 0.5f, 1},
                          {UIAnimation::FadeOut, 0.5f, 1, 0},
                          {UIAnimation::FadeOutRelative, 0.5f, 0.5f, 0}};
    for (const Case& c : cases) {
        int done = 0;
        group->alpha = c.before;
        c.fade(group, [&] { ++done; });
        // The start value has to be there when the call returns, before a frame has run.
        EXPECT_EQ(group->alpha, c.start);
        game.Run(0.4_s);
        EXPECT_EQ(done, 0);
        game.Run(0.2_s);
        EXPECT_EQ(done, 1);
        EXPECT_EQ(group->alpha, c.end);
    }
}

TEST(UIAnimation, TurnsAnImageStepByStep) {
    TestGame game;
    Image* image = game.Make(R"({"Image": "spinner"})")->GetComponent<Image>();
    image->StartRoutine(UIAnimation::RotateForever(image));
    // The first step of 30 degrees comes at once; two more fit into 1.1 s, which makes 90.
    EXPECT_NEAR(image->object->LocalRotation().z, 30, 0.01);
    game.Run(1.1_s);
    EXPECT_NEAR(image->object->LocalRotation().z, 90, 0.01);
}

TEST(AnimationUtil, SaysHowMuchTimeIsLeft) {
    TestGame game;
    game.SetDate("20240510 12:00:00");
    Text* text = game.Make(R"({"Text": "later"})")->GetComponent<Text>();
    struct Case {
        TimeSpan left;
        const char* text;
    };
    // 26 hours become one day and 2 hours, without leading zeros; less than a day is padded.
    const Case cases[] = {{TimeSpan(26, 3, 4), "1 Days, 2:3:4"}, {TimeSpan(0, 5, 0), "00:05:00"}, {{}, ""}};
    for (const Case& c : cases) {
        EXPECT_EQ(AnimationUtil::RefreshTimeEnd(text, ODateTime::Now() + c.left), c.left == TimeSpan());
        EXPECT_EQ(text->GetText(), c.text);
    }
}

TEST(UIImageExtension, BumpsOncePerPress) {
    TestGame game;
    SceneObject* button = game.Make(R"({"name": "button", "template": "button", "scale": 2})");
    game.Tap("button");
    game.Frame();
    EXPECT_GT(button->LocalScale().x, 2);
    game.Run(0.2_s);
    game.Tap("button");  // too early to begin again
    game.Run(0.15_s);
    // A second bump would be only 0.15 s old here and still show.
    EXPECT_EQ(button->LocalScale(), Vector3(2, 2, 2));
}

TEST(UIImageExtension, FindsTheNameWithoutTheStory) {
    EXPECT_EQ(UIImageExtension::GetFileNameWithoutStoryID("news_arrow-1(Clone)"), "news_arrow");
    EXPECT_EQ(UIImageExtension::GetFileNameWithoutStoryID("frame(Clone)(Clone)"), "frame");
}
