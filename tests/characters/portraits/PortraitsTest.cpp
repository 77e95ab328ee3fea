/*
 * Follows portraits through the places where they are shown, bought, worn and rated: the preview
 * in the story, the popup with all faces of a character, the avatar page of the inventory, the
 * rating, and the popup for new characters. Portraits is the common start, with the player at
 * home, Wren at hand, 200 in money and 1-1-1 as the avatar. A face has to be bought before it can
 * be worn, and most checks read the buttons or the player's state after each of these steps.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "characters/AvatarSelection.h"
#include "characters/CharacterManager.h"
#include "characters/inventory/UIPanelInventory.h"
#include "characters/inventory/avatars/PanelInventoryAvatar.h"
#include "characters/portraits/PreviewAvatarExpressionStory.h"
#include "characters/portraits/UICharacterCustomize.h"
#include "characters/portraits/UICharacterRate.h"
#include "characters/portraits/UIPopupUnlockedChar.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "support/PlayerGame.h"

namespace {

struct Portraits : testing::Test {
    Portraits() {
        game.StartAtHome();
        wren = G::Character().GetCharacter(1);
        // Covers one face at 150 but not two, on which several tests rely.
        G::Player().Save().Money = 200;
        G::Player().SetAvatar(Portrait("1-1-1"));
    }

    CharExpression* Portrait(const char* id) const { return G::Character().GetExpression(id); }
    double Money() const { return G::Player().Money(); }
    std::string Avatar() const { return G::Player().ExpressionID(); }
    // Lets a second pass after the tap. Tests call game.Tap directly where the next tap should
    // follow at once.
    void Tap(const char* name) {
        game.Tap(name);
        game.Run(1_s);
    }

    PlayerGame game;
    Character* wren = nullptr;
};

// Counts direct children only; IsActive adds 1 or 0.
int CountActive(const SceneObject* parent) {
    int count = 0;
    for (const SceneObject* child : parent->Children()) count += child->IsActive();
    return count;
}

}  // namespace

TEST_F(Portraits, AreBoughtAndMadeTheAvatarInTheStory) {
    SceneObject* preview = game.Load("Dialogue/PreviewAvatar");
    // The preview is given a picture, not an id, so the sprite is fetched first and frames run
    // until it has come.
    auto show = [&](const char* portrait) {
        std::shared_ptr<Sprite> picture;
        Portrait(portrait)->FetchSprite([&](std::shared_ptr<Sprite> fetched) { picture = fetched; });
        ASSERT_TRUE(game.RunUntil([&] { return picture != nullptr; }));
        preview->GetComponent<PreviewAvatarExpressionStory>()->Show(picture, 1);
        game.Run(1_s);
    };
    // The pair is buy, then set: (true, false) for a face still to be bought, (false, true) for
    // one that is owned, (false, false) for the present avatar.
    auto offers = [&] {
        return std::pair(game.IsShown("buttonCharacterBuy"), game.IsShown("buttonCharacterSet"));
    };
    show("1-1-1");
    EXPECT_EQ(offers(), std::pair(false, false)) << "it is the avatar already";

    show("1-1-2");
    EXPECT_EQ(game.TextOf("textPrice"), "x150");
    Tap("buttonCharacterBuy");
    EXPECT_EQ(Money(), 200) << "not before the answer";
    Tap("UIPopupConfirmation/buttonOK");
    // 200 less the price of 150, taken when the question is confirmed and not when the button is
    // pressed.
    EXPECT_EQ(Money(), 50);
    EXPECT_EQ(offers(), std::pair(false, true));
    EXPECT_EQ(Avatar(), "1-1-1");
    Tap("buttonCharacterSet");
    EXPECT_EQ(Avatar(), "1-1-2");
    EXPECT_EQ(offers(), std::pair(false, false));

    // The question is about the one that was pressed, whoever speaks by now.
    G::Player().Save().Money = 150;
    show("1-1-4");
    Tap("buttonCharacterBuy");
    // Another face is shown while the question about 1-1-4 is open. The answer must buy 1-1-4, and
    // the preview must go on offering 1-1-3 for sale.
    show("1-1-3");
    Tap("UIPopupConfirmation/buttonOK");
    EXPECT_TRUE(Portrait("1-1-4")->Bought());
    EXPECT_EQ(offers(), std::pair(true, false));

    // The money went on 1-1-4, so this confirmation buys nothing, and the buy button is still
    // offered once the popups are closed.
    Tap("buttonCharacterBuy");
    Tap("UIPopupConfirmation/buttonOK");
    EXPECT_FALSE(Portrait("1-1-3")->Bought()) << "for nothing";
    game.ClosePopups();
    EXPECT_EQ(offers(), std::pair(true, false));
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(preview->IsActive());
}

TEST_F(Portraits, TheLastChoiceIsTheAvatarHoweverSlowThePictures) {
    for (const char* id : {"1-1-2", "1-1-3"}) Portrait(id)->SetBought(true);
    bool isThere = false;
    // Loads the picture of the later choice in advance. The one chosen first may then arrive last,
    // and it must not replace the newer choice.
    Portrait("1-1-3")->FetchSprite([&](auto) { isThere = true; });
    ASSERT_TRUE(game.RunUntil([&] { return isThere; }));
    SelectAvatar(*Portrait("1-1-2"));
    SelectAvatar(*Portrait("1-1-3"));
    game.Run(3_s);
    EXPECT_EQ(Avatar(), "1-1-3");
}

TEST_F(Portraits, AreChosenFromAllThatSomebodyHas) {
    G::Popup()->ShowCharacterCustomize(wren);
    ASSERT_TRUE(game.Opens("UICharacterCustomize"));
    // Time for the faces to load before their labels are read.
    game.Run(3_s);
    auto label = [&](int place) {
        return game.TextOf("ButtonExpression " + std::to_string(place) + "/btnLabel");
    };
    EXPECT_EQ(label(0), "Chosen");
    EXPECT_EQ(label(1), "150");

    // Looking at one closes nothing.
    Tap("ButtonExpression 1/avatarBtn");
    EXPECT_TRUE(game.IsShown("preview/testBtn"));
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("preview/testBtn"));
    EXPECT_TRUE(game.IsShown("UICharacterCustomize"));

    // Two purchases right after each other: 200 pays for the first at 150, and the 50 left do not
    // pay for the second, whose label keeps its price.
    game.Tap("ButtonExpression 1/setBtn");
    Tap("ButtonExpression 2/setBtn");
    EXPECT_EQ(label(1), "Choose");
    EXPECT_EQ(label(2), "150") << "there was money for one";
    game.ClosePopups();
    G::Popup()->ShowCharacterCustomize(wren);
    ASSERT_TRUE(game.Opens("UICharacterCustomize"));
    game.Run(1_s);
    EXPECT_EQ(label(2), "150");
    // This face is owned by now, so the same button wears it instead of buying it, and that closes
    // the popup.
    Tap("ButtonExpression 1/setBtn");
    EXPECT_EQ(Avatar(), "1-1-2");
    EXPECT_FALSE(game.IsShown("UICharacterCustomize"));
}

TEST_F(Portraits, OfTheAvatarAreReachedFromFormerAvatars) {
    UIPanelInventory& inventory = *G::StatusBar()->panelInventory;
    // Without an avatar there is no character whose faces could be offered.
    G::Player().SetAvatar(nullptr);
    inventory.OpenInventoryTo(PanelInventoryType::Avatar);
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("buttonMoods")) << "there is none yet";
    inventory.Hide();
    game.Run(1_s);
    G::Player().ChangeAvatar(*Portrait("1-1-1"));
    inventory.OpenInventoryTo(PanelInventoryType::Avatar);
    game.Run(1_s);
    game.Tap("buttonMoods");
    ASSERT_TRUE(game.Opens("UICharacterCustomize"));
    game.Run(3_s);
    // The first tap buys the face, the second wears it; the inventory underneath stays open
    // throughout.
    Tap("ButtonExpression 1/setBtn");
    Tap("ButtonExpression 1/setBtn");
    EXPECT_EQ(Avatar(), "1-1-2");
    EXPECT_TRUE(game.IsShown("panelInventory"));
    EXPECT_EQ(inventory.avatars->avatarContainer->Count(), 3) << "both faces, and the way to others";
}

TEST_F(Portraits, GetStars) {
    std::vector<int> rated;
    auto open = [&] {
        G::Popup()->AddToPriorityPopup("UICharacterRate", {}, {Variant(wren)});
        ASSERT_TRUE(game.Opens("UICharacterRate"));
    };
    // Draws the row as text, a star for each lit button and a dot for each other one, told apart
    // by the name of the sprite.
    auto stars = [&] {
        std::string row;
        for (const Ref<Button>& star : G::Popup()->Popup<UICharacterRate>()->arrayButtonStar)
            row += star->GetComponent<Image>()->sprite->name == "icon_star_rate_max-1" ? '*' : '.';
        return row;
    };
    open();
    EXPECT_EQ(stars(), ".....");
    EXPECT_FALSE(game.IsShown("buttonSubmit"));
    // Subscribed once, during the first opening. Leaving with Escape reports nothing, and the
    // second opening reaches the same listener.
    G::Popup()->Popup<UICharacterRate>()->OnRate += [&](int stars) { rated.push_back(stars); };
    // Buttons count from 0, so star2 lights three stars and star3 below gives a rating of 4. A
    // lower choice puts out the stars above it.
    Tap("star2");
    EXPECT_EQ(stars(), "***..");
    Tap("star0");
    EXPECT_EQ(stars(), "*....");
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_TRUE(rated.empty());

    open();
    EXPECT_EQ(stars(), ".....");
    Tap("star3");
    // Submitting twice in quick succession must give one rating.
    game.Tap("buttonSubmit");
    Tap("buttonSubmit");
    EXPECT_EQ(rated, std::vector{4});
}

TEST_F(Portraits, OfNewFacesComeFiveAtATimeBeforeTheRewards) {
    for (auto& row : G::GameDB().DB->PopupPriorities) row->IsEnabled = true;
    RewardList rewards;
    // Four rewards, of which the page below shows two: the Exp ones do not appear as things of
    // their own.
    for (RewardType type : {RewardType::Exp, RewardType::Money, RewardType::Exp, RewardType::Key})
        rewards.push_back(RewardFactory::CreateReward(type, "150"));
    struct Case {
        int characters;
        RewardList rewards;
        std::vector<int> pages;  // how many things each shows
    };
    // Characters come first, five to a page, and the rewards have the last page: 7 make 5 and 2,
    // then the 2 rewards. Both kinds keep a page even when they have nothing to show, so no
    // characters and no rewards still give 0 and 0.
    const Case cases[] = {
        {7, rewards, {5, 2, 2}}, {12, {}, {5, 5, 2, 0}}, {0, rewards, {0, 2}}, {0, {}, {0, 0}}};
    for (const Case& c : cases) {
        // The same character is repeated, as only the number matters here.
        std::vector<Ref<Character>> characters(size_t(c.characters), Ref<Character>(wren));
        G::Popup()->ShowUnlockedChar(characters, 1010101, c.rewards);
        ASSERT_TRUE(game.Opens("UIPopupUnlockedChar"));
        std::vector<int> pages;
        while (game.IsShown("nextBtn")) {
            game.Run(3_s);
            pages.push_back(CountActive(game.Find("charItemParent")));
            game.Tap("nextBtn");
            game.Frame();
            // If the old things are still there a frame after the tap, a second tap comes while
            // the page is changing. It must not skip a page, or the list of counts would come out
            // too short.
            if (CountActive(game.Find("charItemParent")) > 0) game.Tap("nextBtn");  // too early
            game.Run(1_s);
        }
        EXPECT_EQ(pages, c.pages) << c.characters << " characters, " << c.rewards.size() << " rewards";
    }
}
