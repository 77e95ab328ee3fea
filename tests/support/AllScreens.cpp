/*
 * Builds a table of the ways to open screens: a name, an action and, in some rows, the object
 * whose texts can be read. Nothing opens while the table is built, since each action is a closure
 * that waits for its call. The actions take the game to be at home already. Those of the dialogue
 * and the level also drive the game through a reference, so the game has to outlive the table.
 */
#include "support/AllScreens.h"

#include "characters/CharacterManager.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "story/screens/UITimeTravel.h"

std::vector<GameScreen> AllScreens(PlayerGame& game) {
    // The outer lambda runs while the table is built, the inner one when the screen is opened:
    // popup("UIPanelMap") only returns a closure, and its call adds the popup. Only the pointer to
    // the name is kept, which suits string literals because they last as long as the program.
    auto popup = [](const char* name) { return [name] { G::Popup()->AddToPriorityPopup(name); }; };
    // The inner lambda copies its argument. A reference would dangle as soon as the helper had
    // returned.
    auto state = [](StateMenu state) { return [state] { G::UI()->ChangeState(state); }; };
    auto page = [](PanelMenuType page) { return [page] { GoToPage(page); }; };
    return {
        {"home", [] {}},
        {"extra menu", [] { G::StatusBar()->extraButton->OnClick(); }},
        {"jukebox", [] { G::StatusBar()->UI_PressedMusic(); }, "panelMusic"},
        {"settings", [] { G::StatusBar()->UI_PressedSetting(); }},
        {"account", [] { G::Popup()->ShowAccountPage(); }, "uiSetting"},
        {"shop", [] { G::StatusBar()->UI_PressedVivuziv(); }},
        {"old shop", [] { G::Popup()->ShowPanelGameShop(RewardType::Key); }},
        {"old shop for coins", [] { G::Popup()->ShowPanelGameShop(RewardType::Money); }, "UIPanelGameShop"},
        {"news", [] { OpenNews(); }},
        {"inventory", popup("UIPanelInventoryNew"), "UIPanelInventoryNew"},
        {"workshop", popup("UIPanelTechUpgrade"), "UIPanelTechUpgrade"},
        {"map", popup("UIPanelMap"), "UIPanelMap"},
        {"contents", popup("UIPopupContents")},
        {"boosters", [] { G::Popup()->ShowVivuzivShopPopup(); }, "UIPopupVivuzivShop"},
        {"time travel", [] { G::Popup()->floatingMainMenu->timeTravel->ShowPopup(); }},
        {"chapter", [] { G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr); },
         "UIPopupChapterMenuSwitch"},
        {"games", [] { G::Popup()->ShowPopupChapterMenuSwitch(false, nullptr); }},
        {"shards", [] { G::Popup()->ShowChapterShardsPopup(); }, "UIPopupChapterShards"},
        {"portraits", [] { G::Popup()->ShowCharacterCustomize(G::Character().GetCharacter(1)); }},
        {"card", [] { G::Popup()->ShowCharacterCardNew(G::Character().GetCharacter(1)); }},
        {"friends", [] { G::Popup()->ShowInviteAffiliatePopup(); }},
        {"golden ticket", [] { G::Popup()->ShowGoldenTicketPopup(); }, "UIPopupGoldenTicket"},
        {"episodes", page(PanelMenuType::episode)},
        {"chapters", page(PanelMenuType::chapter), "pageChapter"},
        {"quiz", page(PanelMenuType::quiz)},
        {"ladder", [] { OpenLadder(); }, "pageMiniGame"},
        {"stories", state(StateMenu::storyMenu)},
        {"backstory", state(StateMenu::storyBackground)},
        {"gallery", state(StateMenu::characterGallery)},
        {"awards", state(StateMenu::characterAward)},
        {"dialogue",
         [&game] {
             // The change of state leads to a loading screen first, so the button has to be shown
             // before it can be tapped.
             G::UI()->ChangeState(StateMenu::loadDialogue);
             game.RunUntil([&] { return game.IsShown("loadingDialogue/buttonPlay"); });
             game.Tap("loadingDialogue/buttonPlay");
             // Time passes between the two taps, so that the second one meets the running dialogue
             // and not its loading screen.
             game.Run(5_s);
             game.Tap("extraButton");
         }},
        {"level",
         [&game] {
             // The tap has to come after the wait: the call to load does not by itself mean that
             // the button is there.
             game.LoadLevel(1);
             game.WaitForLevel();
             game.Tap("StartButton");
         }},
    };
}
