/*
 * Puts the popup queue under a long random load and then checks its bookkeeping. A simulated
 * player takes one random step after another, lets a few frames pass in between, and at last
 * closes whatever is left. Each request gets a number whose counter goes up when its callback
 * runs, and the texts of the confirmation are noted as they appear. The test at the end compares
 * both records with what was asked: one callback per request, and the notices in the order of
 * their requests.
 */
#include <optional>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupConfirmation.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Random.h"
#include "support/RunningTutorial.h"
#include "support/TestGame.h"

namespace {

// One that waits for a free screen at home.
class PopupAtHome : public UIPopup {
public:
    CLASS(PopupAtHome, UIPopup)
};
REGISTER_CLASS(PopupAtHome)

// Somebody who presses, asks and closes everything as fast as possible.
class ImpatientPlayer {
public:
    ImpatientPlayer() {
        PopupPrioritiesDB row{.Id = "PopupAtHome",
                              .Priority = 5,
                              .BlockPopupsFor = 1,
                              .Reoccurring = -1,
                              .IsEnabled = true,
                              .ShownInStateMenu = "home"};
        G::GameDB().DB = std::make_shared<GameDB>();
        G::GameDB().DB->PopupPriorities.push_back(std::make_shared<PopupPrioritiesDB>(row));
        // The member keeps the template alive, because the prefab list gets a component that
        // belongs to it.
        atHome = Template::Read(R"({ "template": "popup", "PopupAtHome": {} })", "PopupAtHome");
        G::Popup()->Queue().popupPrefabs.push_back(atHome->Root()->GetComponent<UIPopup>());
    }

    // Ten steps stand for a second: a step passes 1 to 11 frames, 6 on average, which is 0.1 s at
    // 60 frames a second. So 600 seconds make 6000 steps.
    void Play(int seconds) {
        for (int i = 0; i < seconds * 10; ++i) {
            Act(random.Range(0, 18));
            Pass(random.Range(1, 12));
        }
        tutorial.reset();
        G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
        const char* buttons[] = {"buttonOK", "PopupAtHome/buttonClose", "UIPopupFeedback/bannerRT"};
        // The limit keeps a popup that never closes from hanging the test; IsSomethingLeft() then
        // still reports it. Accepting a notice here may ask for another, so the loop goes on until
        // such chains end.
        for (int i = 0; i < 100'000 && IsSomethingLeft(); ++i) {
            Press(buttons[i % 3]);
            Pass(6);
        }
    }
    // Needs an instance of each of the four popups, since it is used without a null check.
    bool IsSomethingLeft() const {
        PopupQueue& queue = G::Popup()->Queue();
        return queue.IsPopupActive() ||
               std::any_of(std::begin(popups), std::end(popups), [&](const char* name) {
                   return queue.GetPopupInstance(name)->object->IsActive();
               });
    }

    const char* popups[4] = {"UIPopupConfirmation", "UIPopupFeedback", "UIPopupNotificationBanner",
                             "PopupAtHome"};
    TestGame game;
    std::vector<int> closed;  // how often, by the number of the request
    std::vector<std::string> notices, seenNotices;

private:
    void Pass(int frames) {
        DeviceClock::Advance(TimeSpan::FromSeconds(frames / 60.0));
        game.Frames(frames);
        LookAtNotice();
    }

    void Act(int what) {
        switch (what) {
            case 0:
            case 1: return AskNotice();
            case 2: return Ask("UIPopupNotificationBanner", {"news", random.Range(0.0f, 2.0f)});
            case 3: return Ask("UIPopupFeedback", {"well done", random.Range(-2.0f, 2.0f)});
            case 4: return ChangeState();
            // emplace() returns a reference, so the cast gives both branches the type void.
            case 5: return tutorial.has_value() ? tutorial.reset() : void(tutorial.emplace());
            case 6: return ForAPopup(&UIPopup::Hide);
            case 7: return ForAPopup(&UIPopup::ForceHide);
            case 8: return ForAPopup(&UIPopup::HideAfterCheckingBlock);
            case 9: return Press("UIPopupFeedback/bannerRT");
            case 10: return Press("buttonCancel");
            case 11:
            case 12: return game.Key("Escape");
            case 13: return Ask("PopupAtHome", {});
            case 14: return Press("PopupAtHome/buttonClose");
            default: return Press("buttonOK");
        }
    }

    void Ask(const char* popup, Variants args) {
        int number = int(closed.size());
        closed.push_back(0);
        // Compares addresses, not text: AskNotice() passes popups[0] itself. One in four of the
        // others asks again from its callback, under a new number.
        bool asksAgain = popup != popups[0] && random.Range(0, 4) == 0;
        G::Popup()->AddToPriorityPopup(
            popup,
            [=, this] {
                ++closed[number];
                if (asksAgain) Ask(popup, args);
            },
            args);
    }
    void AskNotice() {
        PopupData data;
        data.type = PopupType::Confirmation;
        // The running number makes each text unique, so LookAtNotice() can tell a new notice from
        // one it has already noted.
        data.sDescription = "notice " + std::to_string(notices.size());
        data.sOptionYES = "TextYes";
        data.sOptionNO = "TextNo";
        if (random.Range(0, 3) == 0) data.callbackAccept = {[this] { AskNotice(); }};
        notices.push_back(data.sDescription);
        Ask(popups[0], {data});
    }
    void ChangeState() {
        UIManager& manager = *G::UI();
        manager.currentStateMenu = manager.targetStateMenu =
            random.Range(0, 2) ? StateMenu::home : StateMenu::storyMenu;
        G::Popup()->Queue().OnChangeStateFinished(manager.currentStateMenu);
    }
    void ForAPopup(void (UIPopup::*call)()) {
        UIPopup* popup = G::Popup()->Queue().GetPopupInstance(popups[random.Range(0, 4)]);
        if (popup && popup->object->IsActive()) (popup->*call)();
    }
    void Press(const char* name) {
        if (game.IsShown(name)) game.TapAt(*game.Find(name));
    }
    void LookAtNotice() {
        UIPopup* popup = G::Popup()->Queue().GetPopupInstance("UIPopupConfirmation");
        std::string text = popup ? static_cast<UIPopupConfirmation*>(popup)->Data().sDescription : "";
        if (!text.empty() && (seenNotices.empty() || seenNotices.back() != text)) seenNotices.push_back(text);
    }

    std::shared_ptr<Template> atHome;
    // The fixed seed gives the same steps in each run, so a failure can be repeated.
    Random random{20240510};
    std::optional<RunningTutorial> tutorial;
};

}  // namespace

TEST(Popups, SurviveAnImpatientPlayer) {
    ImpatientPlayer player;
    player.Play(600);

    // Two of 18 actions ask for a notice, about 667 in 6000 steps, not counting those asked for by
    // callbacks. The bound makes sure that the comparison below has many to compare.
    EXPECT_GT(player.notices.size(), 500u);
    EXPECT_EQ(player.seenNotices, player.notices) << "each once, in its order";
    EXPECT_EQ(player.closed, std::vector<int>(player.closed.size(), 1));
    EXPECT_FALSE(player.IsSomethingLeft());
}
