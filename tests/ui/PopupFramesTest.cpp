/*
 * Opens one screen after another on a very long display and checks that titles and close buttons
 * do not stick out at the top. Between screens the popups are closed and the status bar and menu
 * go back to home, so that a leftover is not measured with the next screen.
 */
#include <gtest/gtest.h>

#include "core/records/save/UserData.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/base/Screen.h"
#include "platform/object/Scenes.h"
#include "saves/DataManager.h"
#include "support/AllScreens.h"

// Walks through the scenes themselves instead of asking a popup queue. Popups without an active
// frame are left out.
static std::vector<SceneObject*> ShownFrames() {
    std::vector<SceneObject*> frames;
    for (Scene* scene : Scenes::All())
        for (SceneObject* root : scene->Roots())
            for (UIPopup* popup : root->GetComponentsInChildren<UIPopup>())
                if (SceneObject* frame = popup->object->Find("frame"); frame && frame->IsActive())
                    frames.push_back(frame);
    return frames;
}

// The longer a telephone is, the less height there is for them.
TEST(PopupFrames, KeepTheirTitlesOnTheLongestScreens) {
    PlayerGame game({.width = 2520, .height = 1080});
    game.StartAtHome();
    G::Data().UserData->GetShardSave(2)->Collected = true;  // one more line in the contents
    int count = 0;
    for (const GameScreen& screen : AllScreens(game)) {
        screen.open();
        game.Run(3_s);
        for (SceneObject* frame : ShownFrames())
            for (const char* part : {"textTitle", "buttonClose"}) {
                SceneObject* shown = frame->Find(part);
                // A frame may lack either part or hide it. The count at the end keeps the test
                // from passing because nothing was found.
                if (!shown || !shown->IsActive()) continue;
                ++count;
                Rect rect = TestGame::PlaceOf(*shown);
                EXPECT_LE(rect.y + rect.height, Screen::Height()) << screen.name << ": " << part;
            }
        game.ClosePopups();
        G::StatusBar()->Reset();
        G::StatusBar()->CloseAllPanels();
        G::UI()->ChangeState(StateMenu::home);
        game.Run(3_s);
    }
    EXPECT_GT(count, 30);
}
