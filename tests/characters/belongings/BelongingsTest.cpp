/*
 * Tests the inventory pages that count what the player owns, and the conversion of icons into
 * platinum keys. Hold and Held write and read the amounts straight in the inventory, so a test can
 * set up a state and compare what a page shows or leaves behind. A page that is already open does
 * not hear of such a change by itself here: the tests call UpdateUI or hide the page and show it
 * again.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "characters/inventory/belongings/PanelInventoryPlatinumKeys.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "menus/popups/UIPopupManager.h"
#include "support/CastGame.h"
#include "support/FindDeep.h"

namespace {

using Amounts = std::vector<double>;

// Sets the first icons in their order and leaves the others as they are. There must be at least as
// many icons as amounts.
void Hold(const Amounts& amounts) {
    for (size_t i = 0; i < amounts.size(); ++i) G::Inventory().Inventories[i]->SetValue(amounts[i]);
}

Amounts Held() {
    Amounts amounts;
    for (const auto& icon : G::Inventory().Inventories) amounts.push_back(icon->Value());
    return amounts;
}

}  // namespace

TEST(Belongings, AreCountedAnewWheneverTheirPageAppears) {
    struct Case {
        const char *page, *amounts;  // of the first tile
        Action change;
    };
    // All three changes lead to "13", but by different ways. A key amount of 12.6 is shown as 13,
    // while the icons are rounded down one by one before they are added: 10.9 and 3.2 give 10 + 3,
    // though their sum is 14.1.
    const Case cases[] = {
        {"Inventory/Items", "itemContainer", [] { G::Player().Save().Key = 12.6; }},
        {"Inventory/AffinityIcons", "container", [] { Hold({13}); }},
        {"Inventory/PlatinumKeys", "totalCollectedAmount",
         [] {
             Hold({10.9, 3.2, 0, 0});
         }},
    };
    CastGame game;
    Hold({1, 2, 3, 4});
    G::Player().Save().Key = 3;
    for (const Case& c : cases) {
        SceneObject* page = game.Load(c.page);
        // Searches anew at each call, since a page may replace its tiles when it reappears. The
        // text is in a child called "amount" or, where there is none, in the found object itself.
        auto shown = [&] {
            SceneObject* place = FindDeep(*page, c.amounts);
            SceneObject* amount = FindDeep(*place, "amount");
            return (amount ? amount : place)->GetComponent<Text>()->GetText();
        };
        std::string former = shown();
        c.change();
        page->SetActive(false);
        page->SetActive(true);
        EXPECT_NE(shown(), former) << c.page;
        EXPECT_EQ(shown(), "13") << c.page;
        page->Destroy();
    }
}

TEST(PlatinumKeys, AreMadeOfAsManyIconsAsTheyNeed) {
    struct Case {
        int required;
        Amounts held;
        int total, keys;
        Amounts left;
    };
    // Only whole icons count, and they are taken from the first icon onwards. With 3 and 4 held
    // and 5 required, all 3 and then 2 of the 4 go. Of 2.7, 2.7 and 9, the total is 2 + 2 + 9 =
    // 13; two keys take 2, 2 and 6, and the fractions stay. Twice 2.7 is 5.4 but counts as 4, too
    // little for a key. A requirement of 0 yields no keys, and a negative amount counts as nothing
    // and ends at 0.
    const Case cases[] = {
        {5, {3, 4, 0, 0}, 7, 1, {0, 2, 0, 0}},         {5, {2.7, 2.7, 0, 9}, 13, 2, {0.7, 0.7, 0, 3}},
        {5, {2.7, 2.7, 0, 0}, 4, 0, {2.7, 2.7, 0, 0}}, {0, {3, 4, 0, 0}, 7, 0, {3, 4, 0, 0}},
        {5, {-3, 6, 0, 0}, 6, 1, {0, 1, 0, 0}},
    };
    CastGame game;
    auto& page = *game.Load("Inventory/PlatinumKeys")->GetComponent<PanelInventoryPlatinumKeys>();
    for (const Case& c : cases) {
        SCOPED_TRACE(CDebug::Join(c.total, " icons, ", c.required, " for a key"));
        G::GameDB().DB->Player.InventoryToPlatinumKeyRequired = c.required;
        G::Player().Save().PlatinumKey = 0;
        Hold(c.held);
        page.UpdateUI();
        EXPECT_EQ(page.totalCollectedAmount->GetText(), std::to_string(c.total));
        EXPECT_EQ(page.platinumAmount->GetText(), std::to_string(c.keys));
        page.ProceedToConvert();
        // After the first call fewer icons are left than a key needs, so the second must neither
        // add keys nor take icons.
        page.ProceedToConvert();  // two questions were open
        EXPECT_EQ(G::Player().PlatinumKey(), c.keys);
        for (size_t i = 0; i < c.left.size(); ++i) EXPECT_NEAR(Held()[i], c.left[i], 1e-9) << "icon " << i;
    }
}

TEST(PlatinumKeys, AreOfferedWithAQuestion) {
    PlayerGame game;
    game.StartAtHome();
    game.Load("Inventory/PlatinumKeys");
    double keys = G::Player().PlatinumKey();

    game.Tap("convert");  // with nothing to give
    ASSERT_TRUE(game.Opens("UIPopupConfirmation"));
    game.ClosePopups();

    Hold({3, 4, 0, 0});
    // The amounts changed behind the open page, so it is told to count again before the button is
    // pressed.
    game.Find("PlatinumKeys")->GetComponent<PanelInventoryPlatinumKeys>()->UpdateUI();
    game.Tap("convert");
    ASSERT_TRUE(game.Opens("UIPopupConfirmation"));
    // An open question must not convert anything yet; only the OK below does. Then 7 icons become
    // one key and 2 icons.
    game.Run(1_s);
    EXPECT_EQ(G::Player().PlatinumKey(), keys);
    game.Tap("UIPopupConfirmation/buttonOK");
    game.Run(1_s);
    EXPECT_EQ(G::Player().PlatinumKey(), keys + 1);
    EXPECT_EQ(game.TextOf("totalCollectedAmount"), "2");
}
