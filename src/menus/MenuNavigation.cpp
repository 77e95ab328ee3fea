/*
 * Short ways to a panel, a page of the home scene or a popup. Without a floating menu or a home
 * menu, the calls that need one do nothing.
 */
#include "menus/MenuNavigation.h"

#include "accounts/news/UIPanelNews.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/ChapterManager.h"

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
    // A level has to go first, so ShowLadder is handed to the unloading as its callback.
    loader.loaderSceneActive ? loader.UnloadGameEngine(ShowLadder) : ShowLadder();
}

void OpenCurrentChapter() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Without a chapter, or with one that is not available, the popup is asked for the levels.
    bool showStory = chapter && chapter->IsStoryModeSelected() && chapter->IsAvailable();
    // The levels' lesson may still wait: it would come first, and this one unasked after it.
    G::Popup()->Queue().Withdraw("UIPopupChapterMenuSwitch");
    G::Popup()->ShowPopupChapterMenuSwitch(showStory, nullptr);
}
