/*
 * Tests notices and banners as a player meets them: a request opens one, time runs while it fades
 * or slides, and a button, the back key or a timeout closes it. Question builds the data for a
 * confirmation, and the fixture's Ask adds it and waits until it can be answered. Callbacks count
 * or collect the answers, which shows whether each is given once and in order. A RunningTutorial
 * blocks ordinary closing for as long as the object lives.
 */
#include <optional>

#include "menus/popups/UIPopupBanner.h"
#include "menus/popups/UIPopupConfirmation.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "support/RunningTutorial.h"
#include "support/TestGame.h"

namespace {

// The options name entries of the text table: TextYes appears as "Yes". A description without an
// entry is shown as it stands.
PopupData Question(const std::string& text, Action onAccept = {}, Action onCancel = {}) {
    PopupData data;
    data.type = PopupType::Confirmation;
    data.sDescription = text;
    data.sOptionYES = "TextYes";
    data.sOptionNO = "TextNo";
    data.callbackAccept = onAccept;
    data.callbackCancel = onCancel;
    return data;
}

class PopupsTest : public testing::Test {
protected:
    void Ask(PopupData data) {
        G::Popup()->AddPopup(std::move(data));
        // A notice takes no answer while it fades in. Tests that need that moment call AddPopup
        // themselves.
        game.Run(0.6_s);
    }
    UIPopupConfirmation& Notice() { return game.Get<UIPopupConfirmation>("UIPopupConfirmation"); }
    bool IsOpen() { return game.IsShown("UIPopupConfirmation"); }

    TestGame game;
};

}  // namespace

TEST_F(PopupsTest, CloseInEveryMomentWhenTheyHaveTo) {
    struct Case {
        const char* what;
        double after;
        bool isBlocked;
        // The three ways to close share a signature, so each case can carry its own as a member
        // pointer.
        void (UIPopup::*hide)();
        bool closes;
    };
    const Case cases[] = {
        {"at the press of a button", 0.6, false, &UIPopup::Hide, true},
        {"not during a tutorial", 0.6, true, &UIPopup::Hide, false},
        {"even during a tutorial", 0.6, true, &UIPopup::HideAfterCheckingBlock, true},
        {"not while it fades in", 0.3, false, &UIPopup::HideAfterCheckingBlock, false},
        {"by force while it fades in", 0.3, true, &UIPopup::ForceHide, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Time::SetScale(0);  // a level asks whether to leave it, and stands still meanwhile
        G::Popup()->AddPopup(Question("Leave?"));
        int hidden = 0;
        Action count([&] { ++hidden; });
        Notice().OnPopupHideFinish += count;
        game.Run(Seconds(c.after));
        {
            // The tutorial ends with this block, after the result of hiding has settled and before
            // the clean-up below.
            std::optional<RunningTutorial> tutorial;
            if (c.isBlocked) tutorial.emplace();
            (Notice().*c.hide)();
            game.Run(0.6_s);
        }
        EXPECT_EQ(hidden, c.closes ? 1 : 0);
        EXPECT_EQ(IsOpen(), !c.closes);
        // The counter belongs to this round, so it is unhooked before it goes and before the
        // clean-up closes the popup.
        Notice().OnPopupHideFinish -= count;
        Notice().ForceHide();
        game.Run(0.6_s);
        ASSERT_FALSE(IsOpen());
    }
}

TEST_F(PopupsTest, ANoticeShowsWhatItsTextsNameAndNothingOfTheFormerOne) {
    Ask(Question("Leave?"));
    EXPECT_FALSE(game.IsShown("textTitle"));
    EXPECT_EQ(game.TextOf("textDescription"), "Leave?");
    EXPECT_EQ(game.TextOf("buttonOK"), "Yes");
    EXPECT_EQ(game.TextOf("buttonCancel"), "No");
    game.Tap("buttonCancel");
    game.Run(0.6_s);

    PopupData notice;
    notice.type = PopupType::Notification;
    notice.sTitle = "A plain title";
    notice.localizedStringDescription =
        LocalizedString("String-UI-Popup", "Are you sure want to disconnect from {0}?", {"Google"});
    notice.sOptionYES = "no such entry";
    // "no such entry" is not in the table. That is logged, and the button falls back to "OK".
    game.ExpectError("localizedStringOptionAccept NULL!");
    Ask(notice);
    EXPECT_EQ(game.TextOf("textTitle"), "A plain title");
    EXPECT_NE(game.TextOf("textDescription").find("Google"), std::string::npos);
    EXPECT_EQ(game.TextOf("buttonOK"), "OK");
    EXPECT_FALSE(game.IsShown("buttonCancel"));

    notice.type = PopupType::None;
    EXPECT_THROW(G::Popup()->AddPopup(notice), std::exception);
}

TEST_F(PopupsTest, AQuestionLiesAboveWhatOpensLater) {
    Ask(Question("Leave?"));
    // Put on the same canvas after the question was opened. The tap reaches buttonOK only if the
    // question still lies in front.
    game.Load("popup", G::Popup()->canvasUI()->object);
    game.Tap("buttonOK");
    game.Run(0.6_s);
    EXPECT_FALSE(IsOpen());
}

TEST_F(PopupsTest, LongTextsScrollAboveTheirButtons) {
    std::string text;
    for (int i = 0; i < 500; ++i) text += "word ";
    // The vertical position is 1 at the top of the text and falls towards 0 at its end.
    auto place = [&] { return Notice().listDescription->NormalizedPosition().y; };
    // The first round leaves the list scrolled, so the second shows whether the position is reset.
    for (int time = 0; time < 2; ++time) {
        Ask(Question(text));
        EXPECT_EQ(place(), 1) << "each is read from its top";
        // The drag from y 500 to 700 pulls the text up, which brings later lines into view and
        // lowers the position.
        game.PressAt({960, 500});
        game.MovePointer({960, 700});
        game.Release();
        EXPECT_LT(place(), 0.95f);
        game.Tap("buttonOK");
        game.Run(0.6_s);
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(PopupsTest, EachNoticeStaysUntilItIsAnsweredAndAnswersOnce) {
    std::string answers;
    auto answer = [&](const char* name) { return Action([&answers, name] { answers += name; }); };
    // The first one's answer asks the next question, in the same moment.
    G::Popup()->AddPopup(Question("first", [&] {
        answers += "1";
        // Added while "second" is already waiting, so it has to come after that one and not
        // directly after "first".
        G::Popup()->AddPopup(Question("third", answer("3")));
    }));
    G::Popup()->AddPopup(Question("second", answer("2")));
    for (const char* text : {"first", "second", "third"}) {
        game.Run(0.3_s);
        game.Tap("buttonOK");  // too early: it still fades in
        game.Run(0.3_s);
        EXPECT_EQ(game.TextOf("textDescription"), text);
        game.Tap("buttonOK");
        // This press must neither repeat the answer nor reach the next question, or the digits
        // below would double or change places.
        game.Tap("buttonOK");  // too late
        game.Run(0.55_s);
    }
    EXPECT_EQ(answers, "123");
    EXPECT_FALSE(IsOpen());
}

TEST_F(PopupsTest, AnAnswerIsGivenBeforeTheQuestionGoes) {
    int answers = 0;
    Action answer([&] {
        ++answers;
        // The callback runs before closing starts, so the notice is still active and still holds
        // the data of its own question.
        EXPECT_TRUE(Notice().isActive);
        EXPECT_EQ(Notice().Data().sDescription, "Retry?");
    });
    // The same question once more, as what was tried has failed at once.
    Ask(Question("Retry?", [&] {
        answer();
        // Equal to the question that is just being answered. It must count as a new one and open
        // again, not vanish with the old.
        G::Popup()->AddPopup(Question("Retry?", answer));
    }));
    game.Tap("buttonOK");
    // Time for two fades: the old question goes and the new one comes.
    game.Run(1.2_s);
    EXPECT_EQ(answers, 1);
    EXPECT_TRUE(IsOpen());
    game.Tap("buttonOK");
    game.Run(0.6_s);
    EXPECT_EQ(answers, 2);

    // A tutorial that begins with the answer keeps the question open, but nobody is asked twice.
    std::optional<RunningTutorial> tutorial;
    // The tutorial starts inside the answer and so blocks the closing that follows it. When it
    // ends, the question closes by itself, and the count of 3 shows that the callback did not run
    // again.
    Ask(Question("Retry?", [&] { answer(), tutorial.emplace(); }));
    game.Tap("buttonOK");
    game.Run(0.6_s);
    EXPECT_TRUE(IsOpen());
    tutorial.reset();
    game.Run(0.6_s);
    EXPECT_EQ(answers, 3);
    EXPECT_FALSE(IsOpen());
}

TEST_F(PopupsTest, NoticesCanBeAnsweredAboveTheLoadingOverlay) {
    G::Popup()->Overlay().ShowLoading();
    game.Run(1_s);
    int answers = 0;
    Ask(Question("Retry?", [&] { ++answers; }));
    // The overlay covers the whole screen by now, so this tap works only if the notice lies above
    // it.
    game.Tap("buttonOK");
    game.Run(0.6_s);
    EXPECT_EQ(answers, 1);
}

TEST_F(PopupsTest, TheBackKeyAnswersWhereGoingOnWouldDoHarm) {
    struct Case {
        PopupData::BackKey backKey;
        const char* answer;
    };
    using enum PopupData::BackKey;
    for (const Case& c : {Case{Closes, ""}, Case{Accepts, "accepted"}, Case{Cancels, "cancelled"}}) {
        std::string answer;
        PopupData data = Question(
            "Log out?", [&] { answer += "accepted"; }, [&] { answer += "cancelled"; });
        data.backKey = c.backKey;
        Ask(data);
        {
            // While the tutorial runs, the back key must neither close the question nor answer it.
            RunningTutorial tutorial;
            game.Key("Escape");
            game.Run(0.6_s);
            EXPECT_TRUE(IsOpen());
        }
        game.Key("Escape");
        // The second press comes while the question is closing and must not add another answer to
        // the string.
        game.Key("Escape");
        game.Run(0.6_s);
        EXPECT_EQ(answer, c.answer);
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(PopupsTest, BannersComeAndGoBesideOtherPopups) {
    struct Case {
        const char* what;
        Variants args;
        double arrived, leaving, gone;
    };
    // Times are in seconds from the request. The first banner slides in for 1, stays for its 2 and
    // leaves during 1 more: 1, 3, 4.
    const Case cases[] = {
        {"a text", {"news", 2.0f}, 1, 3, 4},
        {"an entry, as long as the text before it", {"String-UI-Popup", "TextYes", Variants()}, 1, 4, 5},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        G::Popup()->AddToPriorityPopup("UIPopupNotificationBanner", {}, c.args);
        Ask(Question("Leave?"));
        EXPECT_TRUE(IsOpen());
        const auto& popup = game.Get<UIPopupBanner>("UIPopupNotificationBanner");
        auto height = [&] { return popup.bannerRT->LocalPosition().y; };
        // Ask has used 0.6 s already. For the first banner this runs 0.45 s to 1.05, just after
        // arrival. The next steps stop at 2.95, still in place, at 3.15, on its way out, at 3.95,
        // still shown, and at 4.05, gone.
        game.Run(Seconds(c.arrived - 0.6 + 0.05));
        EXPECT_NEAR(height(), popup.showingPosY, 1);
        game.Run(Seconds(c.leaving - c.arrived - 0.1));
        EXPECT_NEAR(height(), popup.showingPosY, 1);
        game.Run(0.2_s);
        EXPECT_GT(height(), popup.showingPosY + 1);
        game.Run(Seconds(c.gone - c.leaving - 0.2));
        EXPECT_TRUE(game.IsShown("UIPopupNotificationBanner"));
        game.Run(0.1_s);
        EXPECT_FALSE(game.IsShown("UIPopupNotificationBanner"));
        game.Tap("buttonCancel");
        game.Run(0.6_s);
    }
}

TEST_F(PopupsTest, ANewBannerTakesThePlaceOfTheOneBefore) {
    int hidden = 0;
    auto say = [&](const char* text) {
        // A duration of -1 sets no end: the banner is still there after 10 s.
        G::Popup()->AddToPriorityPopup("UIPopupFeedback", [&] { ++hidden; }, {text, -1.0f});
    };
    say("first");
    game.Run(10_s);
    EXPECT_EQ(game.TextOf("UIPopupFeedback"), "first") << "it stays until it is pressed";
    // Replaces the text of the open banner without closing it, so the first callback does not run
    // yet. Both run at the one press that closes it.
    say("second");
    game.Run(0.1_s);
    const auto& popup = game.Get<UIPopupBanner>("UIPopupFeedback");
    EXPECT_EQ(game.TextOf("UIPopupFeedback"), "second");
    EXPECT_GT(popup.bannerRT->LocalPosition().y, popup.showingPosY + 50) << "it slides in anew";
    game.Run(1_s);
    SceneObject* button = game.Make(R"({ "size": [200, 100], "Image": {}, "Button": {} })");
    // A press elsewhere goes to that button and must not close the banner.
    game.TapAt(*button);
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("UIPopupFeedback"));
    EXPECT_EQ(hidden, 0);
    game.Tap("UIPopupFeedback/bannerRT");
    EXPECT_FALSE(game.IsShown("UIPopupFeedback"));
    EXPECT_EQ(hidden, 2);
}
