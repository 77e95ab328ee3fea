/*
 * Checks that large drawings are kept as files for the next start, that they give way when the
 * disk is short, and that a frame need not wait for a drawing. DrawingGame shows a picture of one
 * colour and reads back a single pixel, so the colour tells where the picture came from. A restart
 * is played by handing the folder of one game to the next.
 */
#include "platform/draw/KeptDrawings.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "platform/data/Files.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/Sprite.h"
#include "platform/routine/Background.h"
#include "platform/ui/Image.h"
#include "support/FullDisk.h"
#include "support/TestGame.h"

namespace {

constexpr int width = 1000, height = 600;

// A game on one device at one of its starts, which shows a large drawing.
struct DrawingGame : TestGame {
    explicit DrawingGame(std::filesystem::path folder = {})
        : TestGame({.draw = true, .folder = std::move(folder)}) {}

    // With waits, the drawing is prepared to its end before it is shown. Without, the frames have
    // to show what they have so far. The result is the colour of one pixel inside the picture.
    std::string Show(const std::string& color, bool waits = true) {
        auto picture = std::static_pointer_cast<Sprite>(AssetKind::Find("Sprite")->read(
            "test", "test.svg",
            "<svg width='1000' height='600'><rect width='1000' height='600' fill='" + color + "'/></svg>"));
        Image& image = *Make(R"({ "size": [1000, 600], "Image": {} })")->GetComponent<Image>();
        image.sprite = picture;
        if (waits) {
            AsyncOperationPtr drawing = image.Prepare(*picture);
            EXPECT_TRUE(RunUntil([&] { return drawing->IsDone(); }));
        }
        Frames(3);
        return Picture().At(960, 540).ToHex();
    }
    std::vector<std::string> Kept() const { return Files::List(folder / "drawings"); }
    // Throws if no drawing is kept at that index, so a test cannot go on with a wrong path.
    std::string FileOf(size_t index) const { return folder / "drawings" / Kept().at(index); }
};

}  // namespace

TEST(KeptDrawings, AreReadAtTheNextStartUnlessTheyAreDamaged) {
    std::filesystem::path folder;
    std::string file;
    {
        DrawingGame first;
        EXPECT_EQ(first.Show("#ff0000"), "#FF0000FF");
        ASSERT_EQ(first.Kept().size(), 1u);
        file = first.FileOf(0);
        // The next games need the files of this one, so the folder is taken over here and removed
        // at the end of the test.
        folder = first.LeaveFolder();
    }
    // A green one in its place tells whether it was read.
    Pixels green{width, height, {}};
    for (int i = 0; i < width * height; ++i) green.rgba.insert(green.rgba.end(), {0, 255, 0, 255});
    KeptDrawings::Write(file, green);
    std::string whole = *Files::Read(file), damaged = whole;
    // One flipped bit leaves the length as it was, so the damage shows in the content alone.
    damaged[whole.size() / 2] ^= 64;

    struct Case {
        std::string bytes, drawn, shown;
    };
    // Green means that the file was read, since no case asks for green. A damaged, halved or empty
    // file must lead to a new drawing in the colour asked for.
    const Case cases[] = {{whole, "#ff0000", "#00FF00FF"},
                          {whole, "#0000ff", "#0000FFFF"},  // the picture has changed
                          {damaged, "#ff0000", "#FF0000FF"},
                          {whole.substr(0, whole.size() / 2), "#ff0000", "#FF0000FF"},
                          {"", "#ff0000", "#FF0000FF"}};
    for (const Case& c : cases) {
        // Written anew for each case, before the game starts, because the game before may have
        // replaced the file.
        Files::Write(file, c.bytes);
        DrawingGame game(folder);
        EXPECT_EQ(game.Show(c.drawn), c.shown) << c.bytes.size() << " bytes, " << c.drawn;
        folder = game.LeaveFolder();
    }
    std::filesystem::remove_all(folder);
}

TEST(KeptDrawings, LeaveTheDiskToOthers) {
    DrawingGame game;
    {
        // While this object lives, the picture is still shown but no file of it stays.
        FullDisk disk(100);
        EXPECT_EQ(game.Show("#ff0000"), "#FF0000FF");
        EXPECT_TRUE(game.Kept().empty());
    }
    // The limits are shared by the whole process, so they are put back at the end for the tests
    // that follow.
    const int64_t usualMax = KeptDrawings::maxBytes, usualFree = KeptDrawings::leastFreeBytes;
    game.Show("#ff8800");
    std::string oldest = game.FileOf(0);
    // Room for two and a half files of this size: the third drawing does not fit, and the oldest
    // has to go.
    KeptDrawings::maxBytes = Files::Size(oldest) * 5 / 2;
    game.Show("#ff8811");
    game.Show("#ff8822");
    EXPECT_EQ(game.Kept().size(), 2u);
    EXPECT_FALSE(Files::Exists(oldest));

    // No disk has this much free space, so the drawings that were already kept go too.
    KeptDrawings::leastFreeBytes = INT64_MAX;  // other apps have filled it
    game.Show("#ff8833");
    EXPECT_TRUE(game.Kept().empty());
    KeptDrawings::maxBytes = usualMax;
    KeptDrawings::leastFreeBytes = usualFree;
}

TEST(KeptDrawings, AreSeenBlurredWhileTheyAreDrawn) {
    DrawingGame game;
    // Must come before the job below, which would otherwise spin on this thread and never see
    // isFree set.
    Background::runsSynchronously = false;
    std::atomic<bool> isFree = false;
    // Keeps the background busy until isFree is set, so the drawing cannot be finished while the
    // test looks at its blurred form.
    Background::Run([&] {
        while (!isFree) std::this_thread::yield();
    });
    EXPECT_EQ(game.Show("#ff0000", false), "#FF0000FF");
    EXPECT_TRUE(Renderer::IsPreparing()) << "to draw it at once would have stalled the frame";
    isFree = true;
    // Gives up after 5000 turns of 2 milliseconds, about 10 seconds, so a drawing that does not
    // end fails the test instead of hanging it.
    for (int i = 0; i < 5000 && Renderer::IsPreparing(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        game.Frame();
    }
    EXPECT_FALSE(Renderer::IsPreparing());
    EXPECT_EQ(game.Picture().At(960, 540).ToHex(), "#FF0000FF");
}
