/*
 * Works through the older settings popup by tapping its controls and compares each with the
 * manager behind it. The volume is set before the popup is shown, so the slider has to pick it up;
 * later each switch is read both from its manager and from its pair of toggles.
 */
#include <gtest/gtest.h>

#include "accounts/settings/UIPanelSetting.h"
#include "audio/SoundManager.h"
#include "menus/UIManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/ui/Slider.h"
#include "platform/ui/Toggle.h"
#include "support/PlayerGame.h"
#include "support/TrackedEvents.h"

TEST(OldSettings, DoImmediatelyWhatTheySay) {
    PlayerGame game;
    game.StartAtHome();
    G::Sound()->SetBGMVolume(0.3f);
    auto popup = game.Load("Settings/OldPopup")->GetComponent<UIPanelSetting>();
    popup->Show();
    game.Run(1_s);
    EXPECT_FLOAT_EQ(game.Get<Slider>("bgmSlider").Value(), 0.3f);
    game.Get<Slider>("bgmSlider").SetValue(0.5f);
    EXPECT_FLOAT_EQ(G::Sound()->BGMVolume(), 0.5f);

    struct Case {
        const char *tab, *on, *off;
        std::function<bool()> isOn;
    };
    const Case cases[] = {
        {"toggleAudio", "toggleVibrate_On", "toggleVibrate_Off", [] { return G::UI()->isVibrateActive(); }},
        {"toggleAudio", "toggleHD_On", "toggleHD_Off", [] { return G::UI()->isUsingHD(); }},
        {"toggleTutorial", "toggleTutorialOn", "toggleTutorialOff",
         [] { return G::Tutorial().isTutorialEnabled(); }},
    };
    for (const Case& c : cases) {
        game.Tap(c.tab);
        // The third tap presses the toggle that was pressed just before. A setting that starts as
        // true goes false, true, false, true and so ends as it began.
        for (const char* pressed : {c.on, c.off, c.off, c.on}) {  // whichever: it changes
            bool before = c.isOn();
            game.Tap(pressed);
            EXPECT_EQ(c.isOn(), !before) << pressed;
            EXPECT_EQ(game.Get<Toggle>(c.on).IsOn(), !before) << pressed;
            EXPECT_EQ(game.Get<Toggle>(c.off).IsOn(), before) << pressed;
        }
    }

    // Reading the events also empties the list, so the search at the end cannot find one from the
    // earlier taps on this tab.
    TrackedEvents();
    popup->OpenAccountPage();
    EXPECT_TRUE(game.IsShown("buttonCopy"));
    EXPECT_FALSE(game.IsShown("toggleTutorialOn"));
    game.Tap("toggleAudio");
    EXPECT_NE(TrackedEvents().find("AudioSettingTapped"), std::string::npos);
}
