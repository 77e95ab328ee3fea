/*
 * Throws random popup requests, closings, state changes and presses at the popup queue, and checks
 * that nothing is lost, doubled or out of order. Requests are numbered, and their callbacks count
 * at that number in a list. The texts of notices are written down once when asked for and once
 * when seen on the popup. After the random part the player answers until no popup is active, and
 * then the test compares the records.
 */
#include <optional>

#include "platform/text/Random.h"
#include "support/RunningTutorial.h"
#include "support/TestGame.h"
#include "ui/framework/UIManager.h"
#include "ui/popups/UIPopupConfirmation.h"
#include "ui/popups/UIPopupManager.h"

namespace {

// Somebody who presses, asks and closes everything as fast as possible.
class ImpatientPlayer {
public:
    void Play(int seconds) {
        // Ten actions per second asked for, with 1 to 11 frames after each: 600 seconds make 6000
        // actions.
        for (int i = 0; i < seconds * 10; ++i) {
            // Numbers 0 to 15. The cases name 0 to 12, so 13, 14 and 15 press OK, three times in
            // sixteen.
            Act(random.Range(0, 16));
            game.Frames(random.Range(1, 12));
            LookAtNotice();
        }
        tutorial.reset();
        // Accepting a notice may ask for another, so the number of answers is not known
        // beforehand. The bound keeps a stuck queue from hanging the test.
        for (int i = 0; i < 100'000 && G::Popup()->IsPopupActive(); ++i) {
            Press("buttonOK");
            game.Frames(6);
            LookAtNotice();
        }
        game.Run(5_s);  // banners need no answer
    }

    TestGame game;
    std::vector<int> closed;  // how often, by the number of the request
    std::vector<std::string> notices, seenNotices;

private:
    void Act(int what) {
        switch (what) {
            case 0:
            case 1: return AskNotice();
            case 2: return Ask("UIPopupNotificationBanner", {"news", random.Range(0.0f, 2.0f)});
            case 3: return Ask("UIPopupFeedback", {"well done", random.Range(0.0f, 2.0f)});
            case 4: return ChangeState();
            // Starts a tutorial or ends the running one. The cast gives both branches the type
            // void, as emplace returns a reference.
            case 5: return tutorial.has_value() ? tutorial.reset() : void(tutorial.emplace());
            case 6: return ForAPopup(&UIPopup::Hide);
            case 7: return ForAPopup(&UIPopup::ForceHide);
            case 8: return ForAPopup(&UIPopup::HideAfterCheckingBlock);
            case 9: return Press("bannerRT");
            case 10: return Press("buttonCancel");
            case 11:
            case 12: return game.Key("Escape");
            default: return Press("buttonOK");
        }
    }

    void Ask(const char* popup, Variants args) {
        int number = int(closed.size());
        // The callback keeps the number and not a reference to the counter, because the list moves
        // in memory as it grows.
        closed.push_back(0);
        G::Popup()->AddToPriorityPopup(popup, [this, number] { ++closed[number]; }, std::move(args));
    }
    void AskNotice() {
        PopupData data;
        data.type = PopupType::Confirmation;
        data.sDescription = "notice " + std::to_string(notices.size());
        data.sOptionYES = "TextYes";
        data.sOptionNO = "TextNo";
        // One notice in three asks for the next when it is accepted, so requests also arrive while
        // the queue is closing a popup.
        if (random.Range(0, 3) == 0) data.callbackAccept = {[this] { AskNotice(); }};
        // Written down before the request goes out, so the list has the order of asking. The
        // number in the text makes each notice unlike the others.
        notices.push_back(data.sDescription);
        Ask("UIPopupConfirmation", {data});
    }
    void ChangeState() {
        UIManager& manager = *G::UI();
        // Sets both states by hand and tells the queue at once, so the change takes no time and
        // may fall between two frames of a popup.
        manager.currentStateMenu = manager.targetStateMenu =
            random.Range(0, 2) ? StateMenu::home : StateMenu::storyMenu;
        G::Popup()->Queue().OnChangeStateFinished(manager.currentStateMenu);
    }
    void ForAPopup(void (UIPopup::*call)()) {
        const char* names[] = {"UIPopupConfirmation", "UIPopupFeedback", "UIPopupNotificationBanner"};
        UIPopup* popup = G::Popup()->Queue().GetPopupInstance(names[random.Range(0, 3)]);
        if (popup && popup->object->IsActive()) (popup->*call)();
    }
    void Press(const char* name) {
        if (game.IsShown(name)) game.TapAt(Vector2(game.Find(name)->Position()));
    }
    void LookAtNotice() {
        UIPopup* popup = G::Popup()->Queue().GetPopupInstance("UIPopupConfirmation");
        // A popup keeps showing the same text over many looks, so a text equal to the last one is
        // not added again. A notice that came back after another one would be added twice and fail
        // the comparison. The reference is bound to a new string here and keeps it alive.
        const std::string& text = popup ? static_cast<UIPopupConfirmation*>(popup)->Data().sDescription : "";
        if (!text.empty() && (seenNotices.empty() || seenNotices.back() != text)) seenNotices.push_back(text);
    }

    Random random{20240510};
    std::optional<RunningTutorial> tutorial;
};

}  // namespace

TEST(Popups, SurviveAnImpatientPlayer) {
    ImpatientPlayer player;
    player.Play(600);

    // Two actions in sixteen ask for a notice, about 750 in 6000, and the chained ones come on
    // top.
    EXPECT_GT(player.notices.size(), 500u);
    EXPECT_EQ(player.seenNotices, player.notices) << "each once, in its order";
    // A 0 in the list is a callback that never ran, a 2 one that ran twice. Its place is the
    // number of the request.
    EXPECT_EQ(player.closed, std::vector<int>(player.closed.size(), 1));
    EXPECT_FALSE(G::Popup()->IsPopupActive());
    for (const char* name : {"UIPopupConfirmation", "UIPopupFeedback", "UIPopupNotificationBanner"})
        EXPECT_FALSE(player.game.Find(name)->IsActive()) << name;
}
