/*
 * Checks how the application reports pauses and its end, how command line arguments are read,
 * which links the device opens and how long its identifier lasts. Each test that needs a running
 * game makes its own TestGame, which also records what would reach the outside, such as opened
 * links and the kind of end. The order of notifications is tested through one shared string that
 * components and game handlers both add to.
 */
#include <gtest/gtest.h>

#include <set>

#include "platform/app/Application.h"
#include "platform/app/Device.h"
#include "platform/app/Program.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/Preferences.h"
#include "platform/object/Component.h"
#include "support/TestGame.h"

namespace {

// Global, so that the handlers without captures can write to it as well as the component. It
// outlives a single test and must be cleared before use.
std::string heard;

// Notes each notification it gets. OnDisable is noted as well, so that the test would see it if
// quitting disabled components before it returned.
class Listener : public Component {
public:
    CLASS(Listener, Component)

protected:
    void OnApplicationPause(bool paused) override {
        heard += paused ? "component pauses;" : "component resumes;";
    }
    void OnApplicationQuit() override { heard += "component quits;"; }
    void OnDisable() override { heard += "disabled;"; }
};
REGISTER_CLASS(Listener)

}  // namespace

TEST(Application, TellsOfPausesAndTheEndInOrder) {
    TestGame game;
    heard.clear();
    SceneObject::Create("listener")->AddComponent<Listener>();
    Application::OnPause() += [](bool paused) { heard += paused ? "game pauses;" : "game resumes;"; };
    Application::OnQuit() += [] { heard += "game quits;"; };

    // A report only takes effect in the next frame, and a repeated one counts once. Components
    // hear of it before the game's handlers.
    Application::ReportPause(true);
    Application::ReportPause(true);
    EXPECT_EQ(heard, "");
    game.Frame();
    EXPECT_EQ(heard, "component pauses;game pauses;");
    Application::ReportPause(false);
    game.Frame();
    EXPECT_EQ(heard, "component pauses;game pauses;component resumes;game resumes;");

    heard.clear();
    // Quitting, by contrast, is told at once, without a frame, and only the first time.
    Application::RaiseQuit();
    Application::RaiseQuit();
    EXPECT_EQ(heard, "component quits;game quits;");
}

TEST(Application, AsksItsHandlerToEnd) {
    TestGame game;
    // While a handler is set, it gets the request and the application does not count as ended.
    // Without one, Quit marks the end itself.
    Application::Restart();
    EXPECT_EQ(game.ended, EndKind::Restart);
    EXPECT_FALSE(Application::HasEnded());
    Application::SetEndHandler({});
    Application::Quit();
    EXPECT_TRUE(Application::HasEnded());
    EXPECT_FALSE(Application::StartsAgain());
}

TEST(ProgramArguments, SayWhatIsWrong) {
    struct Case {
        std::vector<std::string> words;
        const char* error;
    };
    // A value that lacks its second part is quoted as empty: "1280" has no height after an x, and
    // "buttonPlay" no frame after an @. A screenshot without a frame of its own needs --frames to
    // know when the last frame is.
    const Case cases[] = {
        {{"--frames"}, "--frames needs a value after it"},
        {{"--frames", "many"}, "--frames needs a number above 0, not \"many\""},
        {{"--size", "1280"}, "--size needs a number above 0, not \"\""},
        {{"--tap", "buttonPlay"}, "--tap needs a number above 0, not \"\""},
        {{"--sound", "off"}, "unknown option --sound"},
        {{"--screenshot", "a.png"}, "--screenshot needs --frames"},
    };
    for (const Case& c : cases) {
        try {
            ProgramArguments::Parse(c.words);
            ADD_FAILURE() << c.words[0] << " was taken";
        } catch (const std::runtime_error& error) {
            EXPECT_STREQ(error.what(), c.error);
        }
    }
    // The frame is split off at the last @, so "a@b@3" is the name "a@b" and frame 3. The second
    // screenshot names no frame and is taken at the last one, 9.
    ProgramArguments good =
        ProgramArguments::Parse({"--size", "640x360", "--frames", "9", "--tap", "a@b@3", "--screenshot",
                                 "film.png@4", "--screenshot", "last.png"});
    EXPECT_EQ(good.width, 640);
    EXPECT_EQ(good.height, 360);
    EXPECT_EQ(good.taps.at(0).name, "a@b");
    EXPECT_EQ(good.taps.at(0).frame, 3);
    EXPECT_EQ(good.screenshots.at(0).name, "film.png");
    EXPECT_EQ(good.screenshots.at(0).frame, 4);
    EXPECT_EQ(good.screenshots.at(1).frame, 9);
}

TEST(Device, OpensOnlyWebPagesAndMail) {
    struct Case {
        const char* address;
        bool opens;
    };
    // The scheme decides, in upper or lower case, and characters such as & and $ in a link do not
    // stop it. A line break refuses the whole address, even though its first line alone would
    // open.
    const Case cases[] = {
        {"https://example.com/?a=1&b=$(x)", true},
        {"HTTP://example.com", true},
        {"mailto:help@example.com?subject=Hi", true},
        {"file:///etc/passwd", false},
        {"javascript:alert(1)", false},
        {"--help", false},
        {"https://example.com\nfile:///etc/passwd", false},
        {"", false},
    };
    for (const Case& c : cases) {
        // A new game for each case, so that the number of opened links starts at 0.
        TestGame game;
        EXPECT_EQ(Device::OpenLink(c.address), c.opens) << c.address;
        EXPECT_EQ(game.openedLinks.size(), c.opens ? 1u : 0u) << c.address;
    }
}

// The identifier must outlast the loss of its file and then of the preferences. Identifier is
// called between the two deletions, so they are never both lost without a call in between. Six
// inserts may leave only two values, one for each game, as each game stands for a new install.
TEST(Device, HasOneIdentifierForEachInstall) {
    std::set<std::string> identifiers;
    for (int install = 0; install < 2; ++install) {
        TestGame game;
        identifiers.insert(Device::Identifier());
        Files::Delete(Folders::Persistent() + "/device-id");
        identifiers.insert(Device::Identifier());
        Preferences::DeleteAll();  // by a sign-out
        identifiers.insert(Device::Identifier());
    }
    EXPECT_EQ(identifiers.size(), 2u);
}
