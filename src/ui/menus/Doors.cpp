/*
 * Leads to the news, to a page of the home scene or to the ladder; the first two do nothing while
 * the menu they need is missing.
 */
#include "ui/menus/Doors.h"

#include "accounts/news/UIPanelNews.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/UIMenu.h"
#include "ui/menus/UIPanelFloatingMainMenu.h"
#include "ui/popups/UIPopupManager.h"

void OpenNews() {
    if (UIPanelFloatingMainMenu* floating = G::Popup()->floatingMainMenu) floating->panelNews->Show();
}

void GoToPage(PanelMenuType page) {
    if (UIMenu* menu = G::UI()->menu) menu->OnGotoPanel(page);
}

static void ShowLadder() {
    G::UI()->isStoryMode = false;
    GoToPage(PanelMenuType::miniGame);
}

void OpenLadder() {
    CoreEngineLoader& loader = *G::CoreEngineLoader();
    // Within a level the engine has to go first, so ShowLadder is handed to the unloading instead
    // of being called here.
    loader.loaderSceneActive ? loader.UnloadGameEngine(ShowLadder) : ShowLadder();
}
