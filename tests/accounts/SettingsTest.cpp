/*
 * Drives the settings screen as a player would and checks both what it shows and what the managers
 * hold afterwards. The fixture starts a game at home with its popups closed; Open goes through the
 * menu to a page and empties the recorded events, so a test reads what it caused itself. Restart
 * passes the save folder on to a new game, which tells a choice that was saved from one that was
 * merely in memory. Account tests answer the confirmation popups in turn and then wait for the
 * sign-out to come through.
 */
#include <gtest/gtest.h>

#include <optional>

#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "accounts/settings/SettingActions.h"
#include "audio/SoundManager.h"
#include "core/engine/EventQueueEngine.h"
#include "core/records/save/DeviceData.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/app/Device.h"
#include "platform/data/Locales.h"
#include "platform/services/FakeService.h"
#include "platform/services/Services.h"
#include "platform/ui/Slider.h"
#include "saves/DataManager.h"
#include "support/PlayerGame.h"
#include "support/RunningTutorial.h"
#include "support/TrackedEvents.h"

namespace {

struct Settings : testing::Test {
    Settings() { Begin({}); }

    // An empty folder stands for a fresh test; Restart passes the folder of the game before, so
    // its saves are found again.
    void Begin(const std::filesystem::path& folder) {
        game.emplace(TestGame::Options{.folder = folder});
        game->StartAtHome();
        game->ClosePopups();
    }
    void Restart() {
        game->Run(4_s);  // saves are written every 3 s
        // The folder has to be taken from the old game before reset destroys it.
        auto folder = game->LeaveFolder();
        game.reset();
        Begin(folder);
    }

    void Open(const char* page) {
        game->Tap("extraButton");
        game->Run(0.5_s);
        game->Tap("settingButton");
        game->Run(1_s);
        game->Tap(page);
        game->Frame();
        // Drops whatever was recorded on the way here; drag and the cases for the links compare
        // the events as a whole and would fail on leftovers.
        TrackedEvents();
    }
    // The first wait lets the question appear, the second lets it close or be followed by the next
    // one, so IsAsked can be read straight after.
    void Answer(const char* button) {
        game->Run(1.5_s);
        game->Tap(button);
        game->Run(1.5_s);
    }
    bool IsAsked() { return game->IsShown("UIPopupConfirmation"); }

    // Optional, because Restart has to destroy the game and build another one within the same
    // test.
    std::optional<PlayerGame> game;
};

// Where the handle stands at a step.
Vector2 StepOf(const Slider& slider, float step) {
    // The parent of the handle gives the horizontal range and the slider itself the height. With a
    // width of 200 and a maximum of 4, step 1 lies 50 from the left edge.
    Rect place = TestGame::PlaceOf(*slider.handle->Parent());
    return {place.x + place.width * step / slider.maximum, TestGame::MiddleOf(*slider.object).y};
}

}  // namespace

TEST_F(Settings, AreThereAfterARestart) {
    Open("generalButton");
    game->Tap("vibrationButtonOff");
    game->Tap("tutorialButtonOff");
    // In the first round Escape closes the list, and the second round can open it again only if
    // the page beneath has stayed. The list is then left open for the choice of language.
    for (int times = 0; times < 2; ++times) {
        game->Tap("OpenLanguageButton");
        game->Run(0.5_s);
        if (!times) game->Key("Escape");  // closes the list alone
    }
    game->Tap("de");
    game->Tap("LanguagePopup/doneButton");
    game->Frame();
    EXPECT_EQ(game->TextOf("languageTitle"), "Deutsch");
    EXPECT_EQ(game->TextOf("generalButton"), "Allgemein") << "at once";
    game->Tap("audioButton");
    game->Frame();
    // Step 1 sets a volume of 0.25 and step 0 silences the effects. Neither is checked against a
    // default, so the restart has to bring back just these values.
    game->TapAt(StepOf(game->Get<Slider>("bgmSlider"), 1));
    game->TapAt(StepOf(game->Get<Slider>("sfxSlider"), 0));
    EXPECT_EQ(G::Sound()->BGMVolume(), 0.25f);

    Restart();
    EXPECT_FALSE(G::UI()->isVibrateActive());
    EXPECT_EQ(Locales::Selected().code, "de");
    EXPECT_EQ(G::Sound()->BGMVolume(), 0.25f);
    EXPECT_EQ(G::Sound()->SFXVolume(), 0);
    // The managers were read first; now the page has to show the same choices, and switching one
    // back must take effect at once.
    Open("generalButton");
    EXPECT_TRUE(game->IsShown("vibrationButtonOffSelected"));
    EXPECT_TRUE(game->IsShown("tutorialButtonOffSelected"));
    game->Tap("vibrationButtonOn");
    EXPECT_TRUE(G::UI()->isVibrateActive());
    EXPECT_TRUE(game->IsShown("vibrationButtonOnSelected"));
    EXPECT_FALSE(game->IsShown("vibrationButtonOffSelected"));
}

// The next part of a chapter closes them, whatever is open in them.
TEST_F(Settings, OpenWithoutTheListOfLanguages) {
    Open("generalButton");
    game->Tap("OpenLanguageButton");
    // The list is still open here. After the reset the same way through the menu has to work again
    // and lead to the page without the list.
    G::StatusBar()->Reset();
    Open("generalButton");
    EXPECT_FALSE(game->IsShown("LanguagePopup"));
}

TEST_F(Settings, HideWhatLiesBehind) {
    game->Tap("extraButton");
    game->Run(0.5_s);
    game->Tap("settingButton");
    // Short enough to catch the layer while it is still fading in, with an alpha below 1; a second
    // later it must be fully opaque.
    game->Run(0.2_s);
    const Image& layer = game->Get<Image>("uiSetting/layerOpacity");
    EXPECT_LT(layer.color.a, 1);
    game->Run(1_s);
    EXPECT_EQ(layer.color, Color::White);
    EXPECT_TRUE(layer.sprite);
}

TEST_F(Settings, ShowAVolumeBetweenTwoStepsAndLeaveIt) {
    // Steps are a quarter apart, so 0.8 lies between step 3 (0.75) and step 4 (1). The page shows
    // the step below, but opening it must not round the volume itself.
    G::Sound()->SetBGMVolume(0.8f);
    Open("audioButton");
    EXPECT_EQ(game->TextOf("musicName"), "HIGH");
    EXPECT_EQ(G::Sound()->BGMVolume(), 0.8f);

    Slider& slider = game->Get<Slider>("bgmSlider");
    // Presses at the present value, gives each movement a frame of its own so the slider notices
    // it, and returns the events recorded since the last reading.
    auto drag = [&](std::initializer_list<float> steps) {
        game->PressAt(StepOf(slider, slider.Value()));
        for (float step : steps) game->MovePointer(StepOf(slider, step)), game->Frame();
        game->Release();
        game->Frame();
        return TrackedEvents();
    };
    // The handle starts at step 3. Going to 4 and back to 3 reports nothing, while 4 and then 2
    // reports the 2 alone: the event belongs to the release, not to the steps passed on the way.
    EXPECT_EQ(drag({4, 3}), "") << "it ends where it began";
    EXPECT_EQ(drag({4, 2}), "MusicVolumeChanged Value=2\n");
    EXPECT_EQ(game->TextOf("musicName"), "NORMAL");
    EXPECT_EQ(G::Sound()->BGMVolume(), 0.5f);
}

TEST_F(Settings, LeadToWhatThereIsToRead) {
    Open("aboutButton");
    struct Case {
        const char *button, *address, *event;
    };
    const Case cases[] = {
        {"termButton", "https://mirevale.example/terms", ""},
        {"privacyButton", "https://mirevale.example/privacy", "PrivacyTapped\n"},
        {"creditsButton", "https://mirevale.example", "AboutTapped\n"},
        {"supportButton", "mailto:support@mirevale.example?subject=Issue%20", "ContactUsTapped\n"}};
    for (const Case& c : cases) {
        game->Tap(c.button);
        ASSERT_FALSE(game->openedLinks.empty()) << c.button;
        // Compares only the beginning, since the support address goes on after the start of its
        // subject.
        EXPECT_TRUE(game->openedLinks.back().starts_with(c.address)) << game->openedLinks.back();
        EXPECT_EQ(TrackedEvents(), c.event) << c.button;
    }
    // Lasts until the end of the test. The four cases have opened four links, and the tap must not
    // add a fifth.
    RunningTutorial tutorial;
    game->Tap("termButton");
    EXPECT_EQ(game->openedLinks.size(), std::size(cases)) << "not during a tutorial";
}

TEST_F(Settings, OpenOnTheAccountPageForOthers) {
    // Goes round the menu and straight to the account page, which is also the page the menu has to
    // show when it opens the settings afterwards.
    G::Popup()->ShowAccountPage();
    game->Run(1_s);
    EXPECT_TRUE(game->IsShown("textUserID"));
    EXPECT_FALSE(game->IsShown("vibrationButtonOn"));
    EXPECT_EQ(game->TextOf("textUserID"), G::User().UserID());
    game->Tap("buttonCopy");
    EXPECT_EQ(Device::CopiedText(), G::User().UserID());
    game->Key("Escape");
    game->Run(1_s);
    EXPECT_FALSE(game->IsShown("textUserID"));

    game->Tap("extraButton");
    game->Tap("settingButton");
    game->Run(1_s);
    EXPECT_TRUE(game->IsShown("textUserID")) << "the page that was open last";
    game->Tap("doneButton");
    game->Run(1_s);
    EXPECT_FALSE(game->IsShown("textUserID"));
}

TEST_F(Settings, AskAGuestTwiceBeforeSigningOut) {
    Open("accountButton");
    game->Tap("logoutButton");
    // Cancelling ends the matter, so the next tap starts again with the first question. Accepting
    // that one only brings up the second, and the guest stays signed on until it is accepted too.
    Answer("buttonCancel");
    EXPECT_FALSE(IsAsked());
    game->Tap("logoutButton");
    Answer("buttonOK");
    ASSERT_TRUE(IsAsked());
    EXPECT_TRUE(G::User().IsLoggedOn());
    Answer("buttonOK");
    EXPECT_TRUE(game->RunUntil([&] { return !G::User().IsLoggedOn(); }));
}

TEST_F(Settings, AskOthersOnceBeforeSigningOut) {
    Open("accountButton");
    // With the guest mark gone, a single accepted question is enough.
    G::User().Save().IsGuestUser = false;
    game->Tap("logoutButton");
    Answer("buttonOK");
    EXPECT_TRUE(game->RunUntil([&] { return !G::User().IsLoggedOn(); }));
}

TEST_F(Settings, DeleteTheAccountAfterTwoQuestions) {
    Open("accountButton");
    // Each round cancels the first question, asks again and gets as far as the second. The first
    // round cancels there, so the account must still exist for the second round, which accepts.
    for (const char* last : {"buttonCancel", "buttonOK"}) {
        game->Tap("buttonDeleteAccount");
        Answer("buttonCancel");
        EXPECT_FALSE(IsAsked());
        game->Tap("buttonDeleteAccount");
        Answer("buttonOK");
        ASSERT_TRUE(IsAsked());
        EXPECT_TRUE(Services::SignIn().CurrentUser());
        Answer(last);
    }
    EXPECT_TRUE(game->RunUntil([&] { return !G::User().IsLoggedOn(); }));
}

TEST_F(Settings, ShowWhichAccountsAreConnected) {
    Open("accountButton");
    SocialAccountSave account{.AccountId = "ann-there", .Email = "ann@example.org"};
    account.Token = "the-token";
    for (const char* text : {"Google is connected", "Connect Google"}) {
        // A button that cannot be pressed means the account is linked. The first round therefore
        // connects Google and the second disconnects it, while the text for Facebook has to stay
        // the same in both.
        bool isLinked = !game->Get<Button>("googleSignInBtn").interactable;
        G::Player().SetGoogleLoggedOn(!isLinked);
        G::EventQueue().CallEvent(isLinked ? "OnGoogleLoggedOut" : "OnGoogleLoggedOn", {account}, false);
        game->Run(6_s);
        EXPECT_EQ(game->TextOf("googleSignInBtn"), text);
        EXPECT_EQ(game->TextOf("fbLoginBtn"), "Connect Facebook");
    }
}

TEST_F(Settings, AskANetworkOnceHoweverOftenThePlayerTaps) {
    Open("accountButton");
    // The taps come 0.1 s apart, the last one on another network. Only the first may reach a
    // service, so Google is asked once and Facebook not at all.
    for (const char* button : {"googleSignInBtn", "googleSignInBtn", "fbLoginBtn"}) {
        game->TapAt(*game->Find(button));
        game->Run(0.1_s);
    }
    game->Run(4_s);
    EXPECT_EQ(FakeService::Of(Services::Google()).Count("SignIn"), 1);
    EXPECT_EQ(FakeService::Of(Services::Facebook()).Count("SignIn"), 0);
}

TEST_F(Settings, CanMakeTheDeviceForgetEverything) {
    // Saved to disk before everything is forgotten. The restart uses the same folder, so having
    // less than 5000 afterwards shows that the save itself has gone; a new player may still own
    // some money.
    G::Player().AddCurrencyValue(CurrencyType::Money, 5000);
    G::Data().Save();
    ForgetEverything();
    game->Frames(3);
    EXPECT_EQ(game->ended, EndKind::Quit);

    Restart();
    EXPECT_LT(G::Player().Money(), 5000);
}
