/*
 * Checks that an image shows the picture requested last, even when the answer to an earlier
 * request arrives after it, and that an empty name clears the image.
 */
#include "story/screens/FetchPicture.h"

#include <gtest/gtest.h>

#include "platform/ui/Image.h"
#include "support/PlayerGame.h"

TEST(FetchPicture, ShowsOnlyWhatWasAskedForLast) {
    PlayerGame game;
    game.backend.On("chapter-cat", "", [&](const FakeWeb::Request& request) {
        FakeWeb::Response response = game.server.Handle(request);
        response.delay = 5_s;
        return response;
    });
    game.StartAll();
    Image& image = *game.Make(R"({"Image": {}})")->GetComponent<Image>();
    SceneObject* spinner = game.Make(R"({"name": "spinner"})");

    FetchPicture(&image, "chapter-cat", spinner);
    FetchPicture(&image, "chapter-page-forty", spinner);
    // The limit stays below the 5 seconds by which the cat is held back, so success proves that
    // the second request didn't wait.
    ASSERT_TRUE(game.RunUntil([&] { return image.sprite != nullptr; }, 4.9_s)) << "it waits for the cat";
    std::shared_ptr<Sprite> shown = image.sprite;
    game.Run(0.6_s);
    EXPECT_FALSE(spinner->IsActive());
    EXPECT_EQ(image.color.a, 1);
    // Runs past those 5 seconds, so that the late cat has its chance to replace the sprite.
    game.Run(6_s);
    EXPECT_EQ(image.sprite, shown);

    FetchPicture(&image, "chapter-page-forty", spinner);
    EXPECT_EQ(image.sprite, shown) << "without a blink";
    FetchPicture(&image, "", spinner);
    game.Run(2_s);
    EXPECT_FALSE(image.sprite);
    EXPECT_EQ(image.color.a, 0);
    EXPECT_FALSE(spinner->IsActive());
}
