/*
 * Checks that a callback from SpriteInto fills its image only while nothing newer has claimed it.
 */
#include "platform/ui/SpriteInto.h"

#include <gtest/gtest.h>

#include "platform/ui/Image.h"
#include "support/TestGame.h"

TEST(SpriteInto, OnlyTheLastResultReachesTheImage) {
    TestGame game;
    auto first = std::make_shared<Sprite>(), second = std::make_shared<Sprite>(),
         other = std::make_shared<Sprite>();
    Image* image = SceneObject::Create("image")->AddComponent<Image>();

    // Both exist before either is called, so the order of making decides: early is already
    // outdated when it runs.
    auto early = SpriteInto(image), late = SpriteInto(image);
    early(first);
    EXPECT_EQ(image->sprite, nullptr);
    late(second);
    EXPECT_EQ(image->sprite, second);
    early(first);
    EXPECT_EQ(image->sprite, second);

    auto failed = SpriteInto(image);
    failed(nullptr);
    EXPECT_EQ(image->sprite, second);

    auto overtaken = SpriteInto(image);
    // A direct assignment outdates a pending callback too.
    image->sprite = other;
    overtaken(first);
    EXPECT_EQ(image->sprite, other);

    auto orphaned = SpriteInto(image);
    image->object->Destroy();
    orphaned(first);  // no error
}
