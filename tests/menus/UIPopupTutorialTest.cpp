/*
 * Plays tutorial steps through G::Popup() in a fully started game and reads the outcome from a
 * log. StepGame lays out three buttons; they and the callbacks of its steps append words to told,
 * so the order of the words is the order of the calls. Show asks for a step and lets it settle, a
 * tap or key acts on it, and Told hands over the log and empties it, so each check sees only what
 * is new. The tests cover lit controls, refused, waiting and queued steps, and changes of screen.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/level/BaseUI.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/MatchTransform.h"
#include "menus/tutorial/TutorialManager.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "platform/base/Screen.h"
#include "platform/draw/Camera.h"
#include "platform/ui/LayoutGroup.h"
#include "support/PlayerGame.h"
#include "support/SwitchOnTutorials.h"

using enum TutorialType;
using namespace TutorialStepNames;

namespace {

// The whole game, with a row of three buttons on the screen.
struct StepGame : PlayerGame {
    StepGame() {
        StartAll();
        for (const char* example : {"Chest_Rewards", "TutorialHO_23", "TutorialHO_24"})
            SwitchOnTutorials(example);
        // The scale of 0.9 and the turn of 10 degrees count in the highlight test: a button lifted
        // out of the row keeps its corners only if both are carried over.
        Make(R"({ "name": "row", "size": [1000, 110], "pos": [0, -200], "scale": 0.9, "rotation": 10,
                  "RowGroup": { "spacing": 20 }, "children": [
                      { "name": "buttonA", "template": "button" },
                      { "name": "buttonB", "template": "button" },
                      { "name": "buttonC", "template": "button" } ] })");
        Frame();
        // name is captured by value, since the loop variable is gone when a click comes; the
        // literal it points to lasts.
        for (const char* name : {"buttonA", "buttonB", "buttonC"})
            Get<Button>(name).OnClick += [this, name] { told += std::string(name) + " "; };
    }

    // The callbacks write into this game's log, so a step may run only while its StepGame lives.
    // Without a target nothing is lit or cut out.
    std::shared_ptr<TutorialData> Step(TutorialType type, TutorialBackgroundLayerType layer = LayerOpacity,
                                       SceneObject* target = nullptr) {
        auto step = std::make_shared<TutorialData>(type, Top, layer, target);
        step->CallbackStart = [this] { told += "start "; };
        step->CallbackExecute = [this] { told += "execute "; };
        step->CallbackExit = [this] { told += "exit "; };
        return step;
    }
    // Three seconds also outlast the time in which a new step ignores taps, so a test can close it
    // right after Show.
    void Show(std::shared_ptr<TutorialData> step) {
        G::Popup()->ShowTutorialWithData(step);
        Run(3_s);
    }
    // Both are needed: a waiting step blocks the game though its callbacks are still silent, and a
    // visible popup alone would also be in the way.
    bool IsFree() { return !G::UI()->IsBlocked() && !IsShown("UIPopupTutorial"); }
    std::string Told() { return std::exchange(told, ""); }

    std::string told;  // what was called since the last time
};

// On the screen.
std::vector<Vector3> Corners(const SceneObject& object) {
    Vector3 corners[4];
    object.GetWorldCorners(corners);
    // An overlay canvas has no event camera and one in the level has; going through screen points
    // lets both be compared in pixels.
    for (Vector3& corner : corners) corner = ScreenPoint::FromWorld(Canvas::EventCameraOf(&object), corner);
    return {corners, corners + 4};
}
// Expects the four corners that Corners returned earlier. The depth is dropped, and a tenth of a
// pixel is allowed for rounding.
void ExpectSamePlace(const std::vector<Vector3>& before, const SceneObject& object) {
    std::vector<Vector3> now = Corners(object);
    for (size_t i = 0; i < now.size(); ++i)
        EXPECT_LT(Vector2(now[i] - before[i]).Length(), 0.1) << object.name << ", corner " << i;
}

}  // namespace

TEST(UIPopupTutorial, OnlyTheTargetReacts) {
    for (TutorialBackgroundLayerType layer : {LayerCutout, LayerHighlight}) {
        SCOPED_TRACE(EnumName(layer));
        StepGame game;
        // Taken before the step begins, as the tap is meant for the place where the neighbour
        // stands, whatever lies above it then.
        Vector3 neighbour = game.Find("buttonA")->Position();
        game.Show(game.Step(TutorialHO_23, layer, game.Find("buttonB")));
        EXPECT_EQ(game.Told(), "start ");
        game.TapAt(Vector2(neighbour));
        game.Run(1_s);
        EXPECT_EQ(game.Told(), "");

        // The popup's own hit area takes this tap in place of buttonB: the log shows the step's
        // callbacks and no "buttonB ". Once the step is over, the button answers for itself again.
        game.Tap("buttonHit");
        game.Run(1_s);
        EXPECT_EQ(game.Told(), "execute exit ");
        EXPECT_TRUE(game.IsFree());
        EXPECT_TRUE(G::Tutorial().GetTutorial(TutorialHO_23)->Completed());
        game.Tap("buttonB");
        EXPECT_EQ(game.Told(), "buttonB ");
    }
}

TEST(UIPopupTutorial, HighlightedControlsSeemNotToMove) {
    for (bool isLevel : {false, true}) {
        SCOPED_TRACE(isLevel ? "seen by a camera" : "on the menu's canvas");
        StepGame game;
        if (isLevel) {
            game.Make(R"({ "name": "camera", "Camera": { "orthographicSize": 7 } })")->SetParent(nullptr);
            Canvas::Of(game.Find("row"))->mode = CanvasMode::Camera;
            game.Frame();
        }
        SceneObject* row = game.Find("row");
        // Makes sure that the two rounds really differ: only the level's canvas is seen by a
        // camera.
        ASSERT_EQ(Canvas::EventCameraOf(row) != nullptr, isLevel);
        std::vector<SceneObject*> buttons = row->Children();
        std::vector<std::vector<Vector3>> before;
        for (SceneObject* button : buttons) {
            before.push_back(Corners(*button));
            // Initialized while the button still hangs in the row, which matters for the bump
            // below.
            button->AddComponent<BaseUI>()->Init();
        }

        auto step = game.Step(Chest_Rewards_Bar, LayerHighlight, buttons[1]);
        // The middle button is the target and is added here again. It must be lifted and put back
        // once, or the comparison of the row's children at the end fails.
        for (SceneObject* button : buttons)
            step->AddHighLightObject(button);  // one of them for the second time
        game.Show(step);
        for (size_t i = 0; i < buttons.size(); ++i) {
            EXPECT_FALSE(buttons[i]->IsChildOf(row));
            ExpectSamePlace(before[i], *buttons[i]);
            // The bump runs while the button hangs elsewhere. A second later its corners must
            // match again, so it may not restore a scale or place that held only inside the row.
            buttons[i]->GetComponent<BaseUI>()->QuickBumpObject();
        }
        game.Run(1_s);
        for (size_t i = 0; i < buttons.size(); ++i) ExpectSamePlace(before[i], *buttons[i]);

        // They follow their screen, too.
        Screen::SetSize(1200, 900);
        // The layout changes while its buttons are lifted out. Their new corners are noted while
        // they are still lit and must be the same once they are back in the row, so a lit button
        // has to follow the place it left.
        game.Get<RowGroup>("row").SetSpacing(60);
        game.Frames(2);
        for (size_t i = 0; i < buttons.size(); ++i) before[i] = Corners(*buttons[i]);
        game.Tap("buttonHit");
        game.Run(1_s);
        // The order counts as well as the number, since the row places its children one after
        // another.
        EXPECT_EQ(row->Children(), buttons);
        for (size_t i = 0; i < buttons.size(); ++i) ExpectSamePlace(before[i], *buttons[i]);
    }
}

TEST(UIPopupTutorial, ADestroyedControlIsSkipped) {
    StepGame game;
    SceneObject *row = game.Find("row"), *first = game.Find("buttonA"), *last = game.Find("buttonC");
    auto step = game.Step(Chest_Rewards_Bar, LayerHighlight, game.Find("buttonB"));
    step->AddHighLightObject(first);
    step->AddHighLightObject(last);
    // One control goes before the step is shown and the target goes while it is lit. Closing must
    // still work through the popup's hit area and bring back only buttonC, which is left.
    first->Destroy();
    game.Show(step);
    game.Find("buttonB")->Destroy();
    game.Tap("buttonHit");
    game.Run(1_s);
    EXPECT_EQ(row->Children(), std::vector{last});
    EXPECT_TRUE(game.IsFree());
}

TEST(UIPopupTutorial, ARefusedStepLetsTheGameGoOn) {
    struct Case {
        const char* why;
        std::function<void(TutorialDB& row)> refuse;
        const char* told;
    };
    // A refused step calls its exit without start or execute, so that whatever waits for its end
    // goes on. BreakCallback is the exception: then nothing is called.
    const Case cases[] = {
        {"switched off by the player", [](auto&) { G::Tutorial().isTutorialEnabled(false); }, "exit "},
        {"disabled", [](auto& row) { row.IsEnabled = false; }, "exit "},
        {"seen", [](auto&) { G::Tutorial().GetTutorial(TutorialHO_23)->SetCompleted(true); }, "exit "},
        {"it breaks the chain", [](auto& row) { row.IsEnabled = false, row.BreakCallback = true; }, ""},
    };
    for (const Case& c : cases) {
        StepGame game;
        // The row is changed after the game has started, so a refusal depends on the row being
        // read when the step is asked for.
        c.refuse(*FindRow(G::GameDB().DB->Tutorials, &TutorialDB::Name, "TutorialHO_23"));
        game.Show(game.Step(TutorialHO_23));
        EXPECT_EQ(game.Told(), c.told) << c.why;
        EXPECT_TRUE(game.IsFree()) << c.why;
    }
}

// The row has the same two flags as the case that breaks the chain, but an action given to
// ShowTutorial is still called. No time passes before the check, so it must happen within the
// call.
TEST(UIPopupTutorial, AButtonActsThoughItsTutorialIsNotShown) {
    StepGame game;
    auto row = FindRow(G::GameDB().DB->Tutorials, &TutorialDB::Name, "TutorialMain_PreCash");
    row->IsEnabled = false;
    row->BreakCallback = true;
    G::Popup()->ShowTutorial(TutorialMain_PreCash, {}, [&] { game.told += "exit "; });
    EXPECT_EQ(game.Told(), "exit ");
}

TEST(UIPopupTutorial, AStepDuringAnotherOneIsDropped) {
    StepGame game;
    game.Show(game.Step(TutorialHO_23));
    // The second step is neither queued nor given its exit. After the first is closed three more
    // seconds pass, and the log still holds the callbacks of one step.
    game.Show(game.Step(TutorialHO_24));
    EXPECT_EQ(game.Told(), "start ");
    game.Tap("buttonClose");
    game.Run(3_s);
    EXPECT_EQ(game.Told(), "execute exit ");
    EXPECT_TRUE(game.IsFree());
}

TEST(UIPopupTutorial, AWaitingStepCanAlwaysBeLeft) {
    struct Case {
        const char* how;
        std::function<void(StepGame& game)> act;
        const char* told;
    };
    // A waiting step starts when released or, failing that, by itself: it is still silent after 3
    // + 2 = 5 seconds and has started after 3 + 30 + 2 = 35. The back key drops it without any
    // callback.
    const Case cases[] = {
        {"nothing happens", [](auto&) {}, ""},
        {"it is released", [](auto&) { UIPopupTutorial::SetTutorialDataIsWaitingFinished(); }, "start "},
        {"the back key", [](auto& game) { game.Key("Escape"); }, ""},
        {"nobody releases it", [](auto& game) { game.Run(30_s); }, "start "},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.how);
        StepGame game;
        auto step = game.Step(Tutorial_HOResult_NextLevel);
        step->IsWaiting = true;
        game.Show(step);
        EXPECT_EQ(game.Told(), "");
        EXPECT_TRUE(G::UI()->IsBlocked());
        c.act(game);
        game.Run(2_s);
        EXPECT_EQ(game.Told(), c.told);
        // Starting is not reading: in none of the cases was the step closed after it had been
        // shown, so it may come again.
        EXPECT_TRUE(G::Tutorial().CheckTutorialIsAvailable(Tutorial_HOResult_NextLevel)) << "not read yet";
    }
}

// The first step of a game finds the popup as its template has it.
TEST(UIPopupTutorial, NeitherShowsNorTakesATapWhileAStepWaits) {
    StepGame game;
    for (const char* which : {"the first step", "a later one"}) {
        SCOPED_TRACE(which);
        auto step = game.Step(Tutorial_HOResult_NextLevel);
        step->IsWaiting = true;
        game.Show(step);
        EXPECT_FALSE(game.IsShown("UIPopupTutorial/ring"));
        game.TapAt(Vector2{600, 300});
        UIPopupTutorial::SetTutorialDataIsWaitingFinished();
        game.Run(2_s);
        EXPECT_EQ(game.Told(), "start ") << "the tap has closed it unread";
        // The first round leaves the step open. The popup and the tutorial are both reset so that
        // the second round can ask for the same type in a game where the popup has been used.
        G::Popup()->popupTutorial->Reset();
        G::Tutorial().GetTutorial(Tutorial_HOResult_NextLevel)->Reset();
    }
}

TEST(UIPopupTutorial, ClosesAlsoWhenItsTutorialHasEndedMeanwhile) {
    // Complete leaves the tutorial finished and Reset leaves it as if not begun. Either way it no
    // longer runs when the popup closes, and execute and exit must still be called.
    void (Tutorial::*const ends[])() = {&Tutorial::Complete, &Tutorial::Reset};
    for (auto end : ends) {
        StepGame game;
        game.Show(game.Step(TutorialHO_23));
        (G::Tutorial().GetTutorial(TutorialHO_23)->*end)();
        game.Tap("buttonClose");
        game.Run(1_s);
        EXPECT_TRUE(game.IsFree());
        EXPECT_EQ(game.Told(), "start execute exit ");
    }
}

TEST(UIPopupTutorial, EndsWithItsScreen) {
    for (TutorialBackgroundLayerType layer : {LayerHighlight, LayerOpacity}) {
        SCOPED_TRACE(EnumName(layer));
        StepGame game;
        game.LoadScene("SceneHome");
        SceneObject* button = game.Make(R"({ "name": "button", "template": "button" })", game.Find("Canvas"));
        game.Show(game.Step(TutorialHO_23, layer, button));
        G::UI()->ChangeState(StateMenu::storyMenu);
        game.Run(4_s);
        EXPECT_TRUE(game.IsFree());
        // The lit button had been moved into this container; nothing of the former screen may
        // remain there.
        EXPECT_EQ(G::Popup()->popupTutorial->containerHighlight->ChildCount(), 0);
        EXPECT_EQ(game.Told(), "start ") << "its callbacks belong to the former screen";
        game.Show(game.Step(TutorialHO_24));
        EXPECT_EQ(game.Told(), "start ") << "the new screen can teach at once";
    }
}

TEST(UIPopupTutorial, ANewScreenCanAskAsSoonAsItsStateBegins) {
    StepGame game;
    game.LoadScene("SceneStoryMenu");
    // Leaves a step open across the change of screen, so that the old one has to end while the new
    // one is asked for. The log is emptied so that only the new one's start can appear.
    game.Show(game.Step(TutorialHO_24));
    game.Told();
    G::UI()->ChangeState(StateMenu::storyMenu, "", nullptr,
                         [&] { G::Popup()->ShowTutorialWithData(game.Step(TutorialHO_23)); });
    game.Run(5_s);
    EXPECT_EQ(game.Told(), "start ");
    EXPECT_TRUE(G::UI()->IsBlocked());
}

TEST(UIPopupTutorial, BelongsToTheScreenForWhichTheOverlayIsThere) {
    for (bool hasBegun : {false, true}) {
        SCOPED_TRACE(hasBegun ? "asked by the new screen" : "asked before its state begins");
        StepGame game;
        game.LoadScene("SceneHome");
        // The change takes several frames. One round asks while the old state is still current,
        // the other waits until the new one is; in both the overlay still covers the screen.
        G::UI()->ChangeState(StateMenu::storyMenu);
        while (hasBegun && G::UI()->currentStateMenu != StateMenu::storyMenu) game.Frame();
        game.Frame();
        ASSERT_TRUE(G::Popup()->Overlay().IsShown());
        game.Show(game.Step(TutorialHO_23));
        EXPECT_TRUE(G::UI()->IsBlocked());
        EXPECT_EQ(G::UI()->currentStateMenu, StateMenu::storyMenu);
        // The step outlived the change during which it was asked for, so it belongs to storyMenu
        // and has to end with it.
        G::UI()->ChangeState(StateMenu::home);
        game.Run(4_s);
        EXPECT_TRUE(game.IsFree());
    }
}

TEST(UIPopupTutorial, AQueuedStepShowsWhenNoPopupIsOpen) {
    StepGame game;
    G::Popup()->ShowAdsUnavailable();  // opens a moment later
    // The flag makes a step wait for open popups instead of being shown over them. The third
    // request repeats the first one's type while that is still queued, and so adds nothing.
    for (TutorialType type : {Chest_Rewards, TutorialHO_23, Chest_Rewards}) {
        auto step = game.Step(type);
        step->IsNotOverlappingPopup = true;
        game.Show(step);
    }
    EXPECT_EQ(game.Told(), "");
    game.Key("Escape");
    game.Run(3_s);
    EXPECT_EQ(game.Told(), "start ");
    game.Tap("buttonClose");
    game.Run(3_s);
    // Closing the first step brings the second without a new request. After that one no further
    // "start " follows, which shows that the repeated request is gone.
    EXPECT_EQ(game.Told(), "execute exit start ") << "one after the other";
    game.Tap("buttonClose");
    game.Run(3_s);
    EXPECT_EQ(game.Told(), "execute exit ") << "each once, however often it was asked for";
}

TEST(UIPopupTutorial, ShowsAgainWhenThePlayerWantsIt) {
    StepGame game;
    auto step = game.Step(TutorialHO_23);
    // Without this the checkbox that is tapped below would not be offered.
    step->IsShowCheckbox_ShowThisAgain = true;
    game.Show(step);
    game.Tap("toggleShowThisAgain");
    game.Tap("buttonClose");
    game.Run(1_s);
    // Closing normally uses a tutorial up; with the box ticked it stays available, though it is
    // still remembered as displayed.
    EXPECT_TRUE(G::Tutorial().CheckTutorialIsAvailable(TutorialHO_23));
    EXPECT_TRUE(G::Tutorial().GetTutorial(TutorialHO_23)->isDisplayed());
}

TEST(UIPopupTutorial, ItsNarratorNeverStandsBeforeWhatIsLit) {
    StepGame game;
    TutorialType type = Chest_Rewards;
    for (const char* button : {"buttonA", "buttonC"}) {
        // A type that has been read is refused the second time, so the first round uses
        // Chest_Rewards and the second TutorialHO_23.
        game.Show(game.Step(std::exchange(type, TutorialHO_23), LayerHighlight, game.Find(button)));
        float narrator = game.Get<UIPopupTutorial>("UIPopupTutorial").narratorImage->object->Position().x;
        float middle = float(Screen::Width()) / 2;
        // Compares two sides: just one of the narrator and the button may lie left of the middle.
        EXPECT_NE(narrator < middle, game.Find(button)->Position().x < middle) << button;
        game.Tap("buttonHit");
        game.Run(1_s);
    }
}

TEST(UIPopupTutorial, ItsWordsLeaveRoomForWhatIsCutOut) {
    struct Case {
        TutorialType type;
        float height;
        const char* words;
    };
    // Heights are measured from the middle, upwards. A target at 200 or at 0 leaves the words at
    // the bottom; one at -200 would lie under them, so they go to the top. Each case has its own
    // type, as all share one game.
    const Case cases[] = {{TutorialHO_4, 200, "containerDialogueBottom"},
                          {TutorialHO_23, 0, "containerDialogueBottom"},
                          {TutorialHO_24, -200, "containerDialogueTop"}};
    StepGame game;
    SceneObject* target = game.Make(R"({ "name": "target", "size": [100, 100] })");
    for (const Case& c : cases) {
        target->SetLocalPosition({0, c.height, 0});
        game.Show(game.Step(c.type, LayerCutout, target));
        EXPECT_EQ(game.Find("textFrameRT")->Parent()->name, c.words) << "target at " << c.height;
        game.Tap("buttonHit");
        game.Run(1_s);
    }
}

TEST(UIPopupTutorial, ATapJustAfterItHasShownIsForgiven) {
    struct Case {
        const char* what;
        std::function<void(StepGame& game)> close;
    };
    const Case cases[] = {
        {"anywhere", [](auto& game) { game.Tap("buttonClose"); }},
        {"the target", [](auto& game) { game.Tap("buttonHit"); }},
        {"the back key", [](auto& game) { game.Key("Escape"); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        StepGame game;
        auto step = game.Step(TutorialHO_23, LayerHighlight, game.Find("buttonB"));
        // Lets a tap beside the target close the step as well, which the first case needs; without
        // it only the target reacts.
        step->IsEnableCloseLayer = true;
        G::Popup()->ShowTutorialWithData(step);
        game.Run(1_s);
        EXPECT_EQ(game.Told(), "start ");
        c.close(game);
        // Counted from the request: the tap at 1 s is still ignored at 1.7 s, and the same tap at
        // 2 s closes the step. An ignored tap is not made up for later.
        game.Run(0.7_s);
        EXPECT_EQ(game.Told(), "");
        game.Run(0.3_s);
        c.close(game);
        game.Run(1_s);
        EXPECT_EQ(game.Told(), "execute exit ");
    }
}

TEST(UIPopupTutorial, AWordBeforeAButtonCanBeClosedAsSoonAsItIsThere) {
    StepGame game;
    G::Popup()->ShowTutorial(TutorialMain_PreCash, {}, [&] { game.told += "shop "; });
    // Here a tap after 0.6 s already counts, earlier than for the steps above, because the player
    // is waiting for the button's own action.
    game.Run(0.6_s);
    game.Tap("buttonClose");
    game.Run(0.2_s);
    EXPECT_EQ(game.Told(), "shop ");
}

TEST(UIPopupTutorial, TheBackKeyClosesItBeforeWhatHasOpenedBelow) {
    StepGame game;
    game.Show(game.Step(TutorialHO_23));
    // Opens beneath the tutorial that is already shown. Each press of the key closes one popup,
    // the tutorial first.
    G::Popup()->ShowAdsFailed();
    game.Run(1_s);
    ASSERT_TRUE(game.IsShown("UIPopupConfirmation"));
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_TRUE(game.IsFree());
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupConfirmation"));
}

TEST(UIPopupTutorial, ArrowsMoveBetweenTwoPlacesEach) {
    StepGame game;
    SceneObject *a = game.Find("buttonA"), *b = game.Find("buttonB");
    // The places are taken in pairs: a to b, then b to a. The fifth has no partner and gets no
    // arrow, so five places make two arrows.
    G::Popup()->ShowTutorial(TutorialMain_PreCash, {a, b, b, a, b}, [&] { game.told += "exit "; });
    game.Run(2_s);
    EXPECT_EQ(game.Find("containerArrows")->GetComponentsInChildren<ArrowTutorial>().size(), 2u);
    float before = game.Find("Arrow Tutorial 0")->Position().x;
    game.Run(0.2_s);
    EXPECT_NE(game.Find("Arrow Tutorial 0")->Position().x, before);
}

// The words of other steps lie unseen below the hand.
TEST(UIPopupTutorial, ATapAnywhereClosesTheHand) {
    StepGame game;
    FindRow(G::GameDB().DB->Tutorials, &TutorialDB::Name, "TutorialDialogue_ResultPanelScroll")->IsEnabled =
        true;
    G::Popup()->ShowTutorial(TutorialDialogue_ResultPanelScroll,
                             {game.Find("buttonA"), game.Find("buttonB")});
    game.Run(2_s);
    EXPECT_FALSE(game.IsFree());
    // Aims at the spot of a checkbox that this kind of tutorial does not show. The hidden control
    // must not swallow the tap.
    game.TapAt(*game.Get<UIPopupTutorial>("UIPopupTutorial").toggleShowThisAgain->object);
    game.Run(1_s);
    EXPECT_TRUE(game.IsFree());
}

TEST(UIPopupTutorial, ItsArrowPointsAtTheMiddleOfTheTarget) {
    StepGame game;
    SceneObject* target = game.Find("buttonC");
    auto step = game.Step(TutorialHO_23, LayerCutout, target);
    step->ListArrow = {{target, {0, 30}}};
    game.Show(step);
    // An arrow's local position counts from its container, so the target's place is converted to
    // the same origin before the two are compared. The tip has to lie 30 units above it, as the
    // offset in ListArrow says.
    Vector2 place = SeenFrom(*game.Find("containerArrows"), *target);
    Vector2 tip(game.Find("Arrow Tutorial 0")->LocalPosition());
    EXPECT_LT((tip - place - Vector2{0, 30}).Length(), 0.1f);
    EXPECT_EQ(game.Find("containerArrows")->GetComponentsInChildren<ArrowTutorial>().size(), 1u);
}

TEST(UIPopupTutorial, ItsTextNamesWhatAPlatinumKeyCosts) {
    StepGame game;
    game.Show(game.Step(TutorialInventory_PostPlatinumKeys));
    // Read from the database, so the test still holds when the price changes; only the words
    // around the number are set here.
    std::string amount = std::to_string(G::GameDB().DB->Player.InventoryToPlatinumKeyRequired);
    EXPECT_EQ(game.TextOf("tutorialText"), "Trade " + amount + " signs for a platinum key.");
}
