/*
 * Opens the feedback popup and the notification banner in several screens and compares the
 * rectangles they take up with those of titles, of narration and of each other. The places come
 * from PlaceOf on each banner's bannerRT, after the game has run long enough for it to come in.
 * Two more tests check that a tutorial gets the taps first and that a banner does not count as an
 * active popup.
 */
#include "dialogue/panels/UIDialogueNarative.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/popups/UIPopupBanner.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "support/PlayerGame.h"

namespace {

bool IsOpen(TestGame& game) {
    return game.IsShown("UIPopupFeedback");
}

}  // namespace

TEST(Banners, CoverNoTitleOnAnyScreen) {
    // Wide, very wide and 4:3 screens, each with three scenes: nine combinations, each in a game
    // of its own.
    for (auto [width, height] : {std::pair{1280, 720}, {2340, 1080}, {1024, 768}})
        for (const char* scene : {"SceneHome", "SceneStoryMenu", "SceneLoadingStory"}) {
            TestGame game({width, height});
            game.LoadScene(scene);
            // A large popup lies in the scene too, so its title has to stay free as well as that
            // of the scene.
            SceneObject* popup = game.Make(R"({ "template": "popup", "frame/size": [1100, 820] })");
            G::Popup()->ShowFeedbackPopup("What you have just done needs three lines to be told.", -1);
            G::Popup()->ShowNotifcationBanner("What you have just done needs three lines to be told.", 9);
            game.Run(2_s);
            for (const char* banner : {"UIPopupFeedback", "UIPopupNotificationBanner"}) {
                Rect place = game.PlaceOf(*game.Get<UIPopupBanner>(banner).bannerRT);
                // The limits are strict: a banner that just touches an edge of the screen fails
                // too.
                EXPECT_TRUE(place.x > 0 && place.x + place.width < float(width) && place.y > 0 &&
                            place.y + place.height < float(height))
                    << "it is not all on the screen";
                // The popup's name in the path picks its own title, not the one on the canvas.
                for (const std::string& title : {std::string("Canvas/textTitle"), popup->name + "/textTitle"})
                    EXPECT_FALSE(place.Intersects(game.PlaceOf(*game.Find(title))))
                        << banner << ", " << title << " of " << scene << ", " << width;
            }
        }
}

TEST(Banners, CoverNoOtherBanner) {
    PlayerGame game;
    game.StartAll();
    G::Popup()->ShowFeedbackPopup("Two lines tell what you have just done.", -1);
    G::Popup()->ShowNotifcationBanner("A new chapter", 9);
    game.Run(2_s);
    auto place = [&](const char* banner) {
        return TestGame::PlaceOf(*game.Get<UIPopupBanner>(banner).bannerRT);
    };
    EXPECT_FALSE(place("UIPopupFeedback").Intersects(place("UIPopupNotificationBanner")));
}

TEST(Banners, CoverNoNarration) {
    PlayerGame game({.width = 1024, .height = 768});
    game.AcceptAgreement();
    game.knowsPrologue = false;
    game.StartAll();
    G::Tutorial().isTutorialEnabled(false);
    SceneObject* box = nullptr;
    // Heights count from the bottom, so the upper half begins above 384. Without an active
    // narration there is no box, and the answer is false.
    auto isAtTop = [&] { return box && game.PlaceOf(*box).y > 768 / 2; };
    // Goes on line by line until a narration stands at the top, and gives up after nine; the
    // ASSERT below then fails.
    for (int line = 0; line < 9 && !isAtTop(); ++line) {  // the first ones stand at the bottom
        game.Run(5_s);
        UIDialogue* dialogue = UIDialogue::myInstance();
        dialogue->ButtonPressedNextDialogueNode();
        game.Run(3_s);
        box = dialogue->dialogueNarative->isActive ? dialogue->dialogueNarative->containerTop.Get() : nullptr;
    }
    ASSERT_TRUE(isAtTop());
    G::Popup()->ShowNotifcationBanner("A new chapter", 9);
    game.Run(2_s);
    Rect place = game.PlaceOf(*game.Get<UIPopupBanner>("UIPopupNotificationBanner").bannerRT);
    // The banner has to end where the box begins, with one unit of tolerance: under a box at 600
    // it may reach up to 601.
    EXPECT_LE(place.y + place.height, game.PlaceOf(*box).y + 1);
    EXPECT_GT(place.y, 0);
}

TEST(Banners, LeaveTheTapsToTutorials) {
    PlayerGame game;
    game.StartAll();
    G::Popup()->ShowFeedbackPopup("Well done", -1);
    game.Run(2_s);
    G::Popup()->ShowTutorialWithData(std::make_shared<TutorialData>(TutorialType::TutorialHO_4));
    game.Run(3_s);
    // This tap lands on the banner while the tutorial is open: the tutorial goes and the banner
    // stays. Only the same tap afterwards closes it.
    game.TapAt(*game.Find("UIPopupFeedback/bannerRT"));
    EXPECT_TRUE(IsOpen(game));
    game.Run(1.5_s);
    EXPECT_FALSE(game.IsShown("UIPopupTutorial"));
    game.Tap("UIPopupFeedback/bannerRT");
    EXPECT_FALSE(IsOpen(game));
}

TEST(Banners, KeepNobodyWaiting) {
    PlayerGame game;
    game.StartAtHome();
    G::Popup()->ShowNotifcationBanner("First", 1);
    EXPECT_FALSE(G::Popup()->IsPopupActive());
    // Asked again after a moment, since the banner must not count at the call nor while it comes
    // in.
    game.Run(0.2_s);
    EXPECT_FALSE(G::Popup()->IsPopupActive());
}
