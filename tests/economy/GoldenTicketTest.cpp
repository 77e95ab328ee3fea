/*
 * Checks the golden ticket popup and the items in its list. The first test opens and closes the
 * popup several times to see what it remembers. The second compares the pictures and amounts of
 * each free lane with the rewards of the player level it names. The third drives a single item
 * through its states and reads both lanes back as text.
 */
#include <gtest/gtest.h>

#include <set>

#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardLook.h"
#include "economy/rewards/UIPopupGoldenTicket.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "support/PlayerGame.h"
#include "ui/localization/TableLocalizationManager.h"

TEST(GoldenTicket, KeepsItsPageOpenUntilTheNextTime) {
    TestGame game;
    // Both states are set by hand, so the popup finds itself at home without the home menu being
    // loaded.
    G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
    for (bool isFirst : {true, false}) {
        G::Popup()->ShowGoldenTicketPopup();
        game.Run(1_s);
        // Only the first round opens the panel. The second must find it open, since the back key
        // closed the popup and not the panel.
        if (isFirst) game.Tap("activateButton");
        game.Run(0.5_s);
        EXPECT_TRUE(game.IsShown("activatePanel"));
        G::Popup()->Popup<UIPopupGoldenTicket>()->OnBackKey();
        game.Run(1_s);
        EXPECT_FALSE(game.IsShown("UIPopupGoldenTicket"));
    }
    G::Popup()->ShowGoldenTicketPopup();
    game.Run(1_s);
    // The panel has its own close button, which comes before that of the popup around it.
    game.Tap("activateCloseButton");
    game.Tap("frame/buttonClose");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupGoldenTicket"));
}

TEST(GoldenTicket, ShowsWhatEachRankBringsEverybody) {
    PlayerGame game;
    game.Start();
    game.Load("Popups/UIPopupGoldenTicket");
    for (const SceneObject* place : game.Find("mainRewardContainer")->Children()) {
        const auto& item = *place->GetComponent<GoldenRewardItem>();
        std::set<std::string> pictures;
        std::string amounts, brought;
        for (const Image* image : item.freeClaimButton->object->GetComponentsInChildren<Image>())
            if (image->sprite) pictures.insert(image->sprite->name);
        for (const Text* text : item.freeClaimButton->object->GetComponentsInChildren<Text>())
            amounts += text->GetText() + ";";
        // The level number is read from the label on the item, so a wrong label fails here too.
        for (const auto& reward : G::Player().GetLevel(std::stoi(item.levelText->GetText()))->Rewards) {
            brought += ShownAmountText(*reward) + ";";
            EXPECT_TRUE(pictures.contains(ShownPicture(*reward)->name)) << place->name;
        }
        // The leading semicolon stands for the title, a text that has to be empty. Rewards shown
        // as 200 and 3 would give ";200;3;".
        EXPECT_EQ(amounts, ";" + brought) << place->name << ", without a title";
    }
}

TEST(GoldenTicket, MarksEachLaneByItself) {
    TestGame game;
    auto& level = *game.Load("GoldenRewardItem")->GetComponent<GoldenRewardItem>();
    // Writes the golden lane before the bar and the free lane after it. A lane with two marks at
    // once would show both words, so the comparisons also catch a mark left over from the previous
    // state.
    auto look = [&] {
        auto lane = [](const Button& button, const SceneObject& lock, const SceneObject& claimed) {
            return std::string(button.interactable ? "open " : "") + (lock.IsActive() ? "locked " : "") +
                   (claimed.IsActive() ? "claimed " : "");
        };
        return lane(*level.goldenClaimButton, *level.goldenLockIcon, *level.goldenClaimedIcon) + "| " +
               lane(*level.freeClaimButton, *level.freeLockIcon, *level.freeClaimedIcon);
    };
    EXPECT_EQ(look(), "locked | locked ");
    level.SetFreeAsClaimable();
    EXPECT_EQ(look(), "locked | open ");
    // Both lanes change before the next look, to different states, so neither setter may touch the
    // other lane.
    level.SetFreeAsClaimed(), level.SetGoldenAsClaimable();
    EXPECT_EQ(look(), "open | claimed ");
    level.SetFreeAsLocked(), level.SetGoldenAsClaimed();
    EXPECT_EQ(look(), "claimed | locked ");
}
