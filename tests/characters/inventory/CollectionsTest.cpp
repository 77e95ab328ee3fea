/*
 * Loads single inventory pages without the panel around them and checks what they list. Drones are
 * searched by approximate and translated names, commanders are locked by chapter and then
 * assigned, and characters appear once they are unlocked. The tests change the managers behind G
 * directly, then use Reopen so that the page shows the new state.
 */
#include <gtest/gtest.h>

#include "characters/CharacterManager.h"
#include "characters/inventory/collections/PanelInventoryCollectionCommanders.h"
#include "characters/inventory/collections/PanelInventoryCollectionDrones.h"
#include "core/records/save/UserData.h"
#include "hidden_object/meta/CommanderManager.h"
#include "platform/data/Locales.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

// The pages of the inventory with what the player collects, each by itself.
struct Collections : testing::Test {
    Collections() { game.StartAtHome(); }

    // The names on cards, in their order; the assigned one in brackets.
    std::string Cards(const PanelInventoryCollectionCards& page) {
        std::string names;
        // Cards that are hidden stay in listItems, so each one is asked whether it is active.
        for (CollectionCommanderDroneItem* card : page.listItems)
            if (card->object->IsActive())
                names += (page.selectedItem == card ? "[" + card->Name() + "]" : card->Name()) + ", ";
        return names;
    }
    // Switching the page off and on makes it fill itself again; the half second lets that finish
    // before anything is compared.
    void Reopen(SceneObject* page) {
        page->SetActive(false);
        page->SetActive(true);
        game.Run(0.5_s);
    }

    PlayerGame game;
};

}  // namespace

TEST_F(Collections, FindNamesWithALetterMistyped) {
    auto& page = *game.Load("Inventory/Drones")->GetComponent<PanelInventoryCollectionDrones>();
    struct Case {
        const char *typed, *found;
    };
    // "imk ow" has one wrong letter and "pepar sw" two exchanged vowels, yet both match part of a
    // name. "quartz" is too far from either name and empties the list.
    const Case cases[] = {{"", "[Paper Swallow], Ink Owl, "},
                          {"SWALL", "[Paper Swallow], "},
                          {"pepar sw", "[Paper Swallow], "},
                          {"imk ow", "Ink Owl, "},
                          {"quartz", ""}};
    for (const Case& c : cases) {
        page.inputTextFind->SetText(c.typed);
        EXPECT_EQ(Cards(page), c.found) << c.typed;
        // !*c.found is true for an empty expectation, so the notice has to show exactly when no
        // card does.
        EXPECT_EQ(game.IsShown("noResultText"), !*c.found) << c.typed;
    }

    // The language changes while the page stays open; the next search must already compare with
    // the translated name.
    Locales::Select("de");
    page.inputTextFind->SetText("papier");
    EXPECT_EQ(Cards(page), "[Papierschwalbe], ") << "by the name that is read";
}

TEST_F(Collections, CommanderWaitsForTheirChapterThenCanBeAssigned) {
    SceneObject* root = game.Load("Inventory/Commanders");
    auto& page = *root->GetComponent<PanelInventoryCollectionCommanders>();
    game.Run(0.5_s);
    EXPECT_EQ(Cards(page), "[Wren Alder], Ottilie Fenn, ");
    EXPECT_EQ(game.TextOf("unavailableDescText"), "Available after completing Episode 1 Chapter 3");
    EXPECT_FALSE(page.listItems[1]->assignButton->IsInteractable());

    G::Chapter().GetChapter(1010103)->Save().Completed = true;
    Reopen(root);
    EXPECT_FALSE(game.IsShown("assignButton")) << "the chapter would keep its own";
    // The button is hidden, so a tap could not stand for this; OnClick is called directly to see
    // what assigning writes. The id goes into the current chapter's save, and no drone comes with
    // it.
    page.listItems[1]->assignButton->OnClick();
    const ChapterSave& save = G::Chapter().CurrentChapter()->Save();
    EXPECT_EQ(save.CurrentCommanderId, 2);
    EXPECT_EQ(save.CurrentDroneId, 0);
    EXPECT_EQ(Cards(page), "Wren Alder, [Ottilie Fenn], ");
    // The chapter's commander and the general selection are kept apart: the save above now holds 2
    // while this one is still 1.
    EXPECT_EQ(G::CommanderManager().GetSelectedCommander()->ID(), 1);
}

TEST_F(Collections, ShowWhomTheStoryHasBroughtMeanwhile) {
    SceneObject* root = game.Load("Inventory/Characters");
    game.Run(0.5_s);
    EXPECT_TRUE(game.IsShown("noResultText"));

    // Id 3 is unlocked before id 1, and the tiles below show Colophon before Wren, so they do not
    // simply follow the ids.
    for (int id : {3, 1}) G::Character().GetCharacter(id)->Unlock(ChapterManager::ChapterOneID);
    Reopen(root);
    EXPECT_FALSE(game.IsShown("noResultText"));
    std::vector<std::string> names;
    for (SceneObject* tile : game.Find("container")->Children()) names.push_back(game.TextOf(tile->name));
    EXPECT_EQ(names, (std::vector<std::string>{"Colophon ", "Wren Alder"}));
    EXPECT_TRUE(game.IsShown("CharacterTile 0/panelTeamBannerGO")) << "the cat is a Voly";
    EXPECT_FALSE(game.IsShown("CharacterTile 1/panelTeamBannerGO")) << "Wren has no team";
}
