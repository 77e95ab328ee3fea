/*
 * Exercises the popup queue with small popups that write their name and arguments into one shared
 * string when shown, so that a test can compare order and content as text. The fixture gives each
 * of three popups a prefab and a priority row; tests change the row, add requests, run time and
 * take the string. Hiding a popup and running on lets the next request have its turn. Rows, menu
 * states, the clock and failing popups are varied to see which requests are shown, kept waiting or
 * refused.
 */
#include "menus/popups/PopupQueue.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"
#include "support/TestGame.h"

namespace {

// It outlives each test, so the fixture's constructor clears it.
std::string shown;  // what the popups got: "PopupA PopupB(7)"

void Write(const UIPopup& popup, const std::string& arguments = "") {
    shown += (shown.empty() ? "" : " ") + popup.ClassName() + arguments;
}

// Its Show overloads write what they got before they open the popup. PopupB and PopupC inherit
// them, and ClassName tells the three apart in the string.
class PopupA : public UIPopup {
public:
    CLASS(PopupA, UIPopup)
    static void DescribeMethods(MethodList& list) {
        // The queue gets its arguments as Variants, so the overloads that take any are listed here
        // with their parameter types.
        list.Add("Show", With<int>(&PopupA::Show));
        list.Add("Show", With<int, std::string, Action>(&PopupA::Show));
    }
    void Show() override { Write(*this), UIPopup::Show(); }
    void Show(int number) {
        Write(*this, "(" + std::to_string(number) + ")");
        // Thrown after writing and before opening: the string shows the attempt, but UIPopup::Show
        // is not reached.
        if (number < 0) throw std::runtime_error("a popup in trouble");
        UIPopup::Show();
    }
    void Show(int, std::string text, Action first) {
        Write(*this, "(" + text + ")");
        // Runs while this popup is still being shown, so a request made in it reaches the queue in
        // the middle of an opening.
        first();
        UIPopup::Show();
    }
};
REGISTER_CLASS(PopupA)

class PopupB : public PopupA {
public:
    CLASS(PopupB, PopupA)
};
REGISTER_CLASS(PopupB)

class PopupC : public PopupA {
public:
    CLASS(PopupC, PopupA)
};
REGISTER_CLASS(PopupC)

// Nobody has listed a Show of its own.
class PopupPlain : public UIPopup {
public:
    CLASS(PopupPlain, UIPopup)
};
REGISTER_CLASS(PopupPlain)

class PopupQueueTest : public testing::Test {
protected:
    PopupQueueTest() {
        shown.clear();
        G::GameDB().DB = std::make_shared<GameDB>();
        for (const char* name : {"PopupA", "PopupB", "PopupC"}) {
            templates.push_back(Template::Read("{ \"" + std::string(name) + "\": {} }", name));
            // The prefabs lie in the order of the names, so popupPrefabs[2] is PopupC. The
            // pointers lead into the templates, which the fixture keeps for as long as the test
            // runs.
            queue.popupPrefabs.push_back(templates.back()->Root()->GetComponent<UIPopup>());
            AddRow(name);
        }
    }

    // One that shows on a free screen only, unless it is changed.
    PopupPrioritiesDB& AddRow(const std::string& name) {
        auto row = std::make_shared<PopupPrioritiesDB>();
        row->Id = name;
        row->IsEnabled = row->AllowOverlapped = true;
        // With -1 the number of showings is not limited; with 2, a popup that has occurred twice
        // is refused.
        row->Reoccurring = -1;
        G::GameDB().DB->PopupPriorities.push_back(row);
        return *row;
    }
    PopupPrioritiesDB& Row(const std::string& name) {
        // The result is dereferenced unchecked, so the name needs a row, and the reference ends
        // with that row when the list is cleared.
        return *FindRow(G::GameDB().DB->PopupPriorities, &PopupPrioritiesDB::Id, name);
    }

    void Hide(const std::string& name) {
        queue.GetPopupInstance(name)->Hide();
        // Long enough for the popup to fade out, and for a waiting one to start in the same call.
        game.Run(0.6_s);
    }
    // Also those that still wait for their turn.
    void HideAll() {
        // Hiding one popup may bring up the next, hence the rounds. Only PopupA and PopupB are
        // hidden, so a test that opens PopupC can't use this.
        for (int i = 0; i < 9 && queue.IsPopupActive(); ++i)
            for (const char* name : {"PopupA", "PopupB"}) Hide(name);
        // A failed ASSERT leaves only this helper; the calling test goes on.
        ASSERT_FALSE(queue.IsPopupActive());
    }
    std::string TakeShown() { return std::exchange(shown, ""); }

    // Declared before queue, as G::Popup() needs a running game, and so also destroyed after the
    // templates.
    TestGame game;
    std::vector<std::shared_ptr<Template>> templates;
    PopupQueue& queue = G::Popup()->Queue();
};

}  // namespace

TEST_F(PopupQueueTest, ShowsTheHighestPriorityFirst) {
    Row("PopupA").Priority = 1;
    Row("PopupB").Priority = 3;
    queue.AddToPriorityPopup("PopupC");
    game.Run(0.6_s);
    // PopupA is asked for last and would win among equals; only the priority of 3 against 1 puts
    // PopupB ahead.
    queue.AddToPriorityPopup("PopupB");
    queue.AddToPriorityPopup("PopupA");
    game.Run(1_s);
    EXPECT_EQ(TakeShown(), "PopupC");

    Hide("PopupC");
    game.Run(0.6_s);
    EXPECT_EQ(TakeShown(), "PopupB");
    Hide("PopupB");
    game.Run(0.6_s);
    EXPECT_EQ(TakeShown(), "PopupA");
    Hide("PopupA");
    game.Run(0.1_s);
    EXPECT_FALSE(queue.IsPopupActive());
}

TEST_F(PopupQueueTest, ShowsEqualsFromTheLast) {
    queue.AddToPriorityPopup("PopupC");
    // PopupC has the screen, so these two wait with equal priority. PopupB came last and is shown
    // first.
    for (const char* name : {"PopupA", "PopupB"}) queue.AddToPriorityPopup(name);
    game.Run(0.6_s);
    for (const char* name : {"PopupC", "PopupB"}) {
        Hide(name);
        game.Run(0.6_s);
    }
    EXPECT_EQ(TakeShown(), "PopupC PopupB PopupA");
}

TEST_F(PopupQueueTest, HandsOverEachRequestOnceInItsOrder) {
    int hidden = 0;
    Action count([&] { ++hidden; });
    // Two requests for one popup, each with its own callback and number. They must not merge: the
    // first closing counts one and leaves the second waiting.
    for (int number : {1, 2}) queue.AddToPriorityPopup("PopupA", count, {number});
    game.Run(0.6_s);
    EXPECT_EQ(TakeShown(), "PopupA(1)");
    Hide("PopupA");
    EXPECT_EQ(hidden, 1);

    // The second one comes when the first is gone; a third one is asked for while it goes.
    game.Run(0.6_s);
    queue.GetPopupInstance("PopupA")->OnPopupHideFinish += Action([&] {
        // True only at the second closing, when count has already run. At the third, hidden is 3,
        // so no fourth request follows.
        if (hidden == 2) queue.AddToPriorityPopup("PopupA", count, {3});
    });
    Hide("PopupA");
    game.Run(0.6_s);
    EXPECT_EQ(TakeShown(), "PopupA(2) PopupA(3)");
    Hide("PopupA");
    EXPECT_EQ(hidden, 3);
    // Each of the three showings is counted in the save, which the limit in Reoccurring is
    // compared with.
    EXPECT_EQ(G::Data().UserData->GetPopupPrioritySaveByID("PopupA")->HasOccurred, 3);
}

TEST_F(PopupQueueTest, KeepsTheNextContentUntilThePopupIsClosedUnlessItIsTheSame) {
    Row("PopupA").CanOverlap = true;
    int hidden = 0;
    // The second request has the same arguments and is shown again at once on the open popup. The
    // one with 2 would replace what is being read, so it waits. Closing once then answers both
    // equal requests, which makes hidden 2.
    for (int number : {1, 1, 2}) queue.AddToPriorityPopup("PopupA", [&] { ++hidden; }, {number});
    game.Run(2_s);
    EXPECT_EQ(TakeShown(), "PopupA(1) PopupA(1)");
    Hide("PopupA");
    EXPECT_EQ(hidden, 2);
    game.Run(0.6_s);
    EXPECT_EQ(TakeShown(), "PopupA(2)");
}

TEST_F(PopupQueueTest, LeavesInFrontWhatOpensAfterTheSameWasAskedForTwice) {
    for (const char* name : {"PopupA", "PopupB", "PopupC"})
        Row(name).CanOverlap = Row(name).RearrangeChildToTop = true;
    for (const char* name : {"PopupA", "PopupA", "PopupB"}) {
        queue.AddToPriorityPopup(name);
        // Only 0.1 s apart, so the second request for PopupA arrives while it is still opening,
        // and PopupB soon after.
        game.Run(0.1_s);
    }
    game.Run(2_s);
    EXPECT_EQ(TakeShown(), "PopupA PopupA PopupB");
    // Siblings with a higher index are drawn later and so in front. The repeated request for
    // PopupA must not lift it over PopupB.
    EXPECT_GT(game.Find("PopupB")->SiblingIndex(), game.Find("PopupA")->SiblingIndex());

    // One that is closed before it was quite open comes once more.
    queue.AddToPriorityPopup("PopupC");
    game.Run(0.1_s);
    queue.GetPopupInstance("PopupC")->ForceHide();
    queue.AddToPriorityPopup("PopupC");
    game.Run(2_s);
    EXPECT_TRUE(game.IsShown("PopupC"));
}

TEST_F(PopupQueueTest, OpensOneAtATimeAlsoWhenTheyAskForEachOther) {
    Action askForB([&] { queue.AddToPriorityPopup("PopupB"); });
    // The three arguments select the overload that calls askForB inside Show. PopupB is thus asked
    // for before PopupA is open, and still has to wait until it is closed.
    queue.AddToPriorityPopup("PopupA", {}, {0, "asks", askForB});
    game.Run(1_s);
    EXPECT_EQ(TakeShown(), "PopupA(asks)");
    Hide("PopupA");
    game.Run(0.1_s);
    EXPECT_EQ(TakeShown(), "PopupB");
}

TEST_F(PopupQueueTest, ChoosesTheOverloadOfShowByTheNumberOfArguments) {
    struct Case {
        Variants args;
        const char* shown;
    };
    // The listed overloads take one and three arguments. Two fit neither, so {7, "two"} is shown
    // as by the overload for one, without the text. In the last case nullptr fills the places of
    // the number and the Action.
    const Case cases[] = {{{}, "PopupA"},
                          {{7}, "PopupA(7)"},
                          {{7, "two"}, "PopupA(7)"},
                          {{nullptr, "three", nullptr}, "PopupA(three)"}};
    for (const Case& c : cases) {
        queue.AddToPriorityPopup("PopupA", {}, c.args);
        game.Run(0.6_s);
        EXPECT_EQ(TakeShown(), c.shown);
        Hide("PopupA");
    }
}

TEST_F(PopupQueueTest, LetsPopupsOverlapAsTheirRowsSay) {
    struct Case {
        const char* what;
        bool canOverlap;
        int priority;
        bool askedAgain, isShown;
    };
    // PopupA has priority 2 and does not allow others above it. That holds PopupB back only in the
    // fourth case, where PopupA has a second request waiting and PopupB has the same priority of
    // 2; with 1 it is shown.
    const Case cases[] = {
        {"not over others", false, 0, false, false},
        {"over others", true, 0, false, true},
        {"important, over one that is not asked for again", true, 2, false, true},
        {"important, over one that wants no others above it", true, 2, true, false},
        {"unimportant, over one that wants no others above it", true, 1, true, true},
    };
    Row("PopupA").Priority = 2;
    Row("PopupA").AllowOverlapped = false;
    queue.AddToPriorityPopup("PopupA");
    queue.AddToPriorityPopup("PopupB");  // makes its record
    HideAll();
    for (const Case& c : cases) {
        Row("PopupB").CanOverlap = c.canOverlap;
        Row("PopupB").Priority = c.priority;
        queue.AddToPriorityPopup("PopupA");
        game.Run(0.6_s);
        queue.GetPopupInstance("PopupA")->isAnimating = c.askedAgain;  // so that the second request waits
        if (c.askedAgain) queue.AddToPriorityPopup("PopupA");
        TakeShown();
        queue.AddToPriorityPopup("PopupB");
        game.Run(0.6_s);
        EXPECT_EQ(TakeShown(), c.isShown ? "PopupB" : "") << c.what;

        // Lets the second request for PopupA come up, so that HideAll can clear the queue for the
        // next case.
        queue.GetPopupInstance("PopupA")->isAnimating = false;
        HideAll();
    }
}

TEST_F(PopupQueueTest, ShowsInTheMenuStatesOfItsRow) {
    struct Case {
        const char* states;
        StateMenu current, target;
        bool isShown, isShownOverlapping;
    };
    using enum StateMenu;
    // States are separated by | and compared without regard to case, but a space counts: "home "
    // is not home. The third case sets the two modes apart: an overlapping popup needs only the
    // current state in its row, while one that does not overlap is held back because the target is
    // not listed.
    const Case cases[] = {
        {"home", home, home, true, true},
        {"HOME|storyMenu", home, home, true, true},
        {"home", home, storyMenu, false, true},
        {"storyMenu", home, home, false, false},
        {"storyMenu|all", home, storyMenu, true, true},
        {"home |storyMenu", home, home, false, false},
    };
    queue.AddToPriorityPopup("PopupA");
    queue.AddToPriorityPopup("PopupB");
    for (const Case& c : cases) {
        for (bool overlaps : {false, true}) {
            HideAll();
            TakeShown();
            Row("PopupB").CanOverlap = overlaps;
            Row("PopupB").ShownInStateMenu = c.states;
            G::UI()->currentStateMenu = c.current;
            G::UI()->targetStateMenu = c.target;
            queue.AddToPriorityPopup("PopupB");
            game.Run(0.6_s);
            EXPECT_EQ(TakeShown() == "PopupB", overlaps ? c.isShownOverlapping : c.isShown)
                << c.states << " in " << EnumName(c.current) << " overlaps " << overlaps;
            // A request held back by its states is still in the queue. This lets it be shown, so
            // that HideAll can get rid of it.
            Row("PopupB").ShownInStateMenu = "all";
        }
    }
}

TEST_F(PopupQueueTest, KeepsNobodyWaitingForWhatAnotherSceneShows) {
    Row("PopupA").ShownInStateMenu = "home";
    G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::CoreGameEngine;
    queue.AddToPriorityPopup("PopupA");
    game.Run(0.6_s);
    // The request is kept, but does not count as active while its row excludes the current state.
    // Once the state is home again, it counts and is shown.
    EXPECT_FALSE(queue.IsPopupActive());
    G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
    EXPECT_TRUE(queue.IsPopupActive());
    game.Run(0.6_s);
    EXPECT_EQ(TakeShown(), "PopupA");
}

TEST_F(PopupQueueTest, WaitsAfterAnotherPopupAsLongAsItsRowSays) {
    Row("PopupB").BlockPopupsFor = 5;  // the device's clock stands still unless it is set
    queue.AddToPriorityPopup("PopupA");
    queue.AddToPriorityPopup("PopupB");
    game.Run(0.6_s);
    Hide("PopupA");
    TakeShown();
    // The pause is counted in seconds: PopupB is still held back at 12:00:04 and comes at
    // 12:00:05.
    game.SetDate("20240510 12:00:04");
    game.Run(0.1_s);
    EXPECT_EQ(TakeShown(), "");
    game.SetDate("20240510 12:00:05");
    game.Run(0.6_s);
    EXPECT_EQ(TakeShown(), "PopupB");
}

TEST_F(PopupQueueTest, WaitsAfterAChangeOfScenesHoweverOftenItIsAsked) {
    queue.AddToPriorityPopup("PopupA");
    game.Run(0.6_s);
    Hide("PopupA");
    TakeShown();
    queue.OnChangeStateFinished(StateMenu::home);
    // Nothing may show in these 1.4 s, but something must by 1.6 s. If each request started the
    // wait anew, the last one would still be waiting then.
    for (int i = 0; i < 14; ++i) {
        queue.AddToPriorityPopup("PopupA");
        game.Run(0.1_s);
    }
    EXPECT_EQ(TakeShown(), "");
    game.Run(0.2_s);
    // Several equal requests are waiting and may be shown one after the other at once, so only the
    // first name is compared.
    EXPECT_EQ(TakeShown().substr(0, 6), "PopupA");
}

TEST_F(PopupQueueTest, RefusesWhatMayNotAppearOrDoesNotExist) {
    Row("PopupA").IsEnabled = false;
    Row("PopupB").Reoccurring = 2;
    G::Data().UserData->GetPopupPrioritySaveByID("PopupB")->HasOccurred = 2;
    EXPECT_FALSE(queue.AddToPriorityPopup("PopupA"));
    EXPECT_FALSE(queue.AddToPriorityPopup("PopupB"));
    // Each name fails for its own reason, and the second string is what the logged error has to
    // contain. PopupPlain is a registered popup, but has no prefab here.
    const std::pair<const char*, const char*> missing[] = {{"UIPopupNobody", "REGISTER_CLASS(UIPopupNobody)"},
                                                           {"../PopupA", "REGISTER_CLASS"},
                                                           {"", "REGISTER_CLASS"},
                                                           {"UIManager", "not derived from UIPopup"},
                                                           {"PopupPlain", "PopupPlain.json"}};
    for (auto [name, what] : missing) {
        game.ExpectError(what);
        EXPECT_FALSE(queue.AddToPriorityPopup(name)) << name;
    }
    EXPECT_FALSE(queue.IsPopupActive());

    // Without rows the popup opens within the call itself: the string is read with no time run in
    // between.
    G::GameDB().DB->PopupPriorities.clear();
    EXPECT_TRUE(queue.AddToPriorityPopup("PopupC"));
    EXPECT_EQ(TakeShown(), "PopupC");
}

TEST_F(PopupQueueTest, SaysWhyAPopupOpensEmpty) {
    templates.push_back(Template::Read(R"({ "PopupPlain": {} })", "PopupPlain"));
    queue.popupPrefabs.push_back(templates.back()->Root()->GetComponent<UIPopup>());
    // PopupPlain lists no Show that could take the text. It opens all the same, and the error
    // names the method where such a Show would be listed.
    game.ExpectError("DescribeMethods");
    queue.AddToPriorityPopup("PopupPlain", {}, {"Look behind the clock"});
    game.Run(0.6_s);
    EXPECT_TRUE(game.IsShown("PopupPlain"));
}

TEST_F(PopupQueueTest, GoesOnAfterAPopupThatFails) {
    bool wentOn = false;
    game.ExpectError("a popup in trouble");
    // Show throws for -1, yet the callback must run and PopupB must follow within 0.1 s, or
    // whoever waits for the failed popup would be stuck.
    queue.AddToPriorityPopup("PopupA", [&] { wentOn = true; }, {-1});
    queue.AddToPriorityPopup("PopupB");
    game.Run(0.1_s);
    EXPECT_TRUE(wentOn);
    EXPECT_EQ(TakeShown(), "PopupA(-1) PopupB");
}

TEST_F(PopupQueueTest, KeepsWhatOpensPastItOnTop) {
    // Made directly from the prefab of PopupC and not requested from the queue. PopupB may move to
    // the top of its canvas, but has to stay below this one.
    auto* tutorial = Instantiate<UIPopup>(queue.popupPrefabs[2], queue.canvasUI->object);
    tutorial->Show();
    Row("PopupB").CanOverlap = Row("PopupB").RearrangeChildToTop = true;
    queue.AddToPriorityPopup("PopupB");
    EXPECT_EQ(TakeShown(), "PopupC PopupB");
    EXPECT_GT(tutorial->object->SiblingIndex(), queue.GetPopupInstance("PopupB")->object->SiblingIndex());
}
