/*
 * Taps the button of the first scene twice: each tap has to change the text, and the first also
 * has to start the page sound.
 */
#include <gtest/gtest.h>

#include "platform/audio/AudioSource.h"
#include "support/TestGame.h"

TEST(FirstScene, OpensABookWithEachPress) {
    TestGame game;
    game.LoadScene("FirstScene");
    game.Run(2_s);
    std::string invitation = game.TextOf("textBeginning");

    game.Tap("buttonOpen");
    EXPECT_TRUE(game.Get<AudioSource>("soundPage").IsPlaying());
    std::string first = game.TextOf("textBeginning");
    EXPECT_NE(first, invitation);

    game.Tap("buttonOpen");
    EXPECT_NE(game.TextOf("textBeginning"), first);
}
