/*
 * Runs the command-line tool that makes the sound files and looks at what it writes and says. It
 * works on a copy of the tools in the test's own folder, so the files land there and not in the
 * real content.
 */
#include <gtest/gtest.h>

#include <thread>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "support/TestGame.h"

namespace {

// tools/make-sounds, as authors call it, with a content folder of its own.
struct MakeSounds : testing::Test {
    TestGame game;
    // Needs game.folder, so it must stay below game.
    std::filesystem::path author = game.folder / "author";

    MakeSounds() {
        std::filesystem::create_directories(author);
        std::filesystem::copy(Folders::Content() + "/../tools", author / "tools",
                              std::filesystem::copy_options::recursive);
    }
    // Gives exactly "done" if the tool succeeds without a word, and otherwise what it printed,
    // errors included.
    std::string Run(const std::string& names) {
        FILE* tool = popen(((author / "tools/make-sounds").string() + " " + names + " 2>&1").c_str(), "r");
        std::string said;
        // An int, because EOF lies outside the values of a char.
        for (int letter; (letter = fgetc(tool)) != EOF;) said += char(letter);
        return pclose(tool) == 0 ? "done" + said : said;
    }
};

}  // namespace

// Players download each file that changes.
TEST_F(MakeSounds, WritesTheSameSoundInTheSameBytes) {
    std::string effect = author / "content/sounds/SFX/page.flac";
    std::string scene = author / "content/bundles/page/sounds/page.ogg";
    ASSERT_EQ(Run("page"), "done");
    std::string fromAnotherEncoder = Files::Read(effect).value(), before = Files::Read(scene).value();
    size_t version = fromAnotherEncoder.find("libFLAC");
    ASSERT_NE(version, std::string::npos);
    // Both words have 7 letters, so the file keeps its layout and differs in the encoder's name
    // alone. The tool has to see that the sound is the same and leave the file as it is.
    fromAnotherEncoder.replace(version, 7, "another");
    Files::Write(effect, fromAnotherEncoder);
    // Deleted, so that this one is really encoded again and can be compared byte for byte.
    Files::Delete(scene);

    std::this_thread::sleep_for(std::chrono::seconds(1));  // the encoder's random numbers come from the clock
    ASSERT_EQ(Run("page"), "done");
    EXPECT_TRUE(Files::Read(effect) == fromAnotherEncoder);
    EXPECT_TRUE(Files::Read(scene) == before);
}

// One unknown name stops the whole run: page is known, yet nothing is written for it either.
TEST_F(MakeSounds, NamesWhatItDoesNotKnow) {
    EXPECT_TRUE(Run("page paeg").starts_with("There is no sound paeg. There are: click, "));
    EXPECT_FALSE(std::filesystem::exists(author / "content"));
}
