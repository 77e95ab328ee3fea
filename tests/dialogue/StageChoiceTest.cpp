/*
 * Plays short scripted chapters through StageGame and checks what a choice does: which line
 * follows, what icon or price it carries, where its buttons lie and when a press counts. Each test
 * writes its script as part 1, opens the stage and then alternates input and running time with
 * checks. Rows that a script names, such as {1}, go into the database first, under the part number
 * First * 100 + 1. The PaidChoice tests share a fixture with one option at a price of 20.
 */
#include <gtest/gtest.h>

#include "core/config/OnlineConfig.h"
#include "dialogue/panels/RewardInventoryItem.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Screen.h"
#include "support/StageGame.h"

TEST(DialogueChoice, ShapesTheRestOfTheChapter) {
    StageGame game;
    const char* file = R"(
        1? (Wren-1 optionType=optionText action=narratorOption) Who tells it?|the cat-3 > 2|the porter-7 > 2
        2? (Narrative action=narratorCheck) x-3 > 3|x-7 > 4
        3 (Wren-1) as the cat
        4 (Wren-1) as the porter > 5
        5? (Wren-1 optionType=optionText action=characterOption mirrorExpression=Ansel-3,Iris-13) Whom?|Ansel-3 > 6|Iris-13 > 6
        6 (Ansel-3) hello > 7
        7 (Iris-13) hello > 8
        8 (Mira-1) hello > 9
        9 (Ansel) hello)";
    game.Write(1, file);
    UIDialogue& stage = game.Open();
    EXPECT_EQ(game.Choose(2), "as the porter");
    game.Next();
    game.Choose(2);
    struct Line {
        const char *speaker, *picture;
    };
    // All are drawn with Ansel, Iris's own by mistake.
    for (const Line& line : {Line{"Iris-13", "iris-calm"},
                             {"Ansel-3", "ansel-calm"},
                             {"Mira-1", "iris-calm"},
                             {"Iris", "iris-calm"}}) {
        const KD::NodeData& shown = *stage.currentDialoguePanel->dialogueData;
        EXPECT_EQ(shown.tag, line.speaker);
        EXPECT_EQ(shown.sprite->name, line.picture) << line.speaker;
        game.Next();
    }
}

// The option {1} of the first part brings an icon.
static void AddIcon(StageGame& game) {
    // InventoryId 3 ties the choice to the Feather, SubChapterId to the part that Write(1, ...)
    // fills. The quantity of 2 comes back as Kindness +2 on the button.
    G::SetOnlineConfig(OnlineConfig({.AffinityEnabled = true}));
    game.Add(game.db.Inventories, {.Id = 3, .Name = "Feather", .Type = "Kindness"});
    game.Add(
        game.db.ChapterChoices,
        {.ChoiceNumber = 1, .SubChapterId = StageGame::First * 100 + 1, .InventoryId = 3, .InventoryQty = 2});
}

TEST(DialogueChoice, ExplainsTheFirstIconThatItBrings) {
    StageGame game;
    AddIcon(game);
    game.Add(game.db.Tutorials, {.Id = 111,
                                 .Name = "TutorialDialogue_Icon",
                                 .Description = "Collect what is yours.",
                                 .IsEnabled = true});
    G::Tutorial().PreInit();
    game.Write(1, R"(1? (Wren-1 optionType=optionText) Well?|take {1} > 2
                     2? (Wren-1 optionType=optionText) More?|take {1} > 3
                     3 (Wren-1) taken)");
    RewardInventoryItem& icon = *game.Open().rewardInventoryItem;
    for (bool isFirst : {true, false}) {
        game.Settle();
        EXPECT_EQ(game.TextOf("Button Option 0/words/ContainerInventory/textInventory"), "Kindness +2");
        game.Choose(1);
        game.Run(3_s);
        EXPECT_TRUE(icon.isShown);
        EXPECT_EQ(icon.amountText->GetText(), "+2");
        EXPECT_EQ(icon.textMeaning->GetText(), "Kindness: Feather");
        EXPECT_EQ(game.IsShown("UIPopupTutorial"), isFirst);
        if (isFirst) game.Key("Escape");
        game.Run(1_s);
    }
}

TEST(DialogueChoice, BringsItsIconIntoTheBoxOfTheNextLine) {
    for (const std::string line : {"(Wren-1)", "(Narrative)", "(Narrative showCharacter=Wren-1)"}) {
        StageGame game;
        AddIcon(game);
        game.Write(1, "1? (Wren-1 optionType=optionText) Well?|take {1} > 2 \n 2 " + line + " taken");
        RewardInventoryItem& item = *game.Open().rewardInventoryItem;
        game.Choose(1);
        // Put in after the choice and before the time that follows, so that the box is measured
        // with a text far longer than Kindness: Feather.
        item.textMeaning->SetText("Neugier! Tipp auf dein Porträt: 5 Zeichen ergeben einen Platinschlüssel.");
        game.Run(3_s);
        Rect box = TestGame::PlaceOf(*item.object->Parent()->Parent());
        for (const SceneObject* part : {item.inventoryImage->object, item.textMeaning->object}) {
            Rect place = TestGame::PlaceOf(*part);
            EXPECT_TRUE(box.Contains({place.x, place.y}) &&
                        box.Contains({place.x + place.width, place.y + place.height}))
                << part->name << " in " << line;
        }
        Rect icon = TestGame::PlaceOf(*item.inventoryImage->object);
        SceneObject* face = game.Find("panelCharacterCircle");
        EXPECT_FALSE(face->IsActive() && icon.Intersects(TestGame::PlaceOf(*face))) << line;
    }
}

// They appear under a finger that is on its way.
TEST(DialogueChoice, IsNotMadeByWhoTapsToReadOn) {
    struct Case {
        const char *question, *option;
    };
    const Case cases[] = {{"(Wren-1 optionType=optionText) Well?|take > 2", "Button Option 0"},
                          {"(Narrative optionType=optionText) Well?|pay {1} > 2", "Button Option 0"},
                          {"(Narrative optionType=optionImage) Well?|take > 2", "Button Image 0"}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.question);
        StageGame game;
        game.Add(game.db.ChapterChoices, {1, StageGame::First * 100 + 1, 20, CurrencyType::Vivuziv});
        game.Write(1, "1 (Wren-1) Hello. > 12 \n 12? " + std::string(c.question) + " \n 2 (Wren-1) taken");
        UIDialogue& stage = game.Open();
        int taken = 0;
        // Which side Wren-1 takes is left open, so both character panels are counted with the
        // narrative one; a press must count once over all three.
        for (auto& panel : {stage.characterDialogueLeft.Get(), stage.characterDialogueRight.Get()})
            panel->OnEventDialogueOptionChoosed += [&](UIDialoguePanel&, int) { ++taken; };
        stage.dialogueNarative->OnEventDialogueOptionChoosed += [&](UIDialoguePanel&, int) { ++taken; };
        game.Tap();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown(c.option); }));
        // A tap 0.4 s after the option appears is still ignored, and one about 0.3 s later counts.
        // A change of the delay must stay between the two.
        game.Run(0.4_s);
        game.TapAt(*game.Find(c.option));
        EXPECT_EQ(taken, 0) << "nobody has read it yet";
        game.Run(0.3_s);
        game.TapAt(*game.Find(c.option));
        EXPECT_EQ(taken, 1);
    }
}

// A reader taps on the line, and does not look where.
TEST(DialogueChoice, LiesBesideThePlaceWhereLinesAre) {
    for (const std::string type : {"normal", "thinkingBox", "phoneChat"}) {
        StageGame game;
        game.Write(1, "1? (Wren-1 optionType=optionText type=" + type +
                          ") Well?|yes > 2|no > 2 \n 2 (Wren-1) taken");
        game.Open();
        // Noted before Choose, because they are compared with the text of the line that follows
        // the question.
        std::vector<Rect> options;
        for (const char* option : {"Button Option 0", "Button Option 1"})
            options.push_back(TestGame::PlaceOf(*game.Find(option)));
        if (type == "phoneChat") {
            Rect telephone = TestGame::PlaceOf(*game.Find("phoneChat"));
            for (const Rect& option : options) EXPECT_FALSE(option.Intersects(telephone));
        }
        game.Choose(1);
        Vector2 line = TestGame::MiddleOf(*game.Find("textDialogue"));
        for (const Rect& option : options) EXPECT_FALSE(option.Contains(line)) << type;
    }
}

TEST(DialogueChoice, ShowsOnAPictureWhatItBringsAndWhatItCosts) {
    StageGame game;
    AddIcon(game);
    // AddIcon has just added its row, so back() is the one for {1}. It now has a price as well as
    // an icon, which puts all five parts on the first picture.
    game.db.ChapterChoices.back()->Price = 20;
    game.db.ChapterChoices.back()->CurrencyType = CurrencyType::Vivuziv;
    game.Write(1,
               "1? (Narrative optionType=optionImage) Which?|the left one {1} > 2|the right one > 2 \n 2 "
               "(Wren-1) taken");
    game.Open();
    game.Settle();
    std::vector<Rect> parts;
    for (const char* part :
         {"textButton", "textCurrency", "imageCurrency", "imageInventory", "textInventory"}) {
        SceneObject* object = game.Find(std::string("Button Image 0/") + part);
        EXPECT_TRUE(object->IsActive()) << part;
        parts.push_back(TestGame::PlaceOf(*object));
        // Compares the part just added with those before it and stops short of itself, so five
        // parts give ten pairs.
        for (size_t other = 0; other + 1 < parts.size(); ++other)
            EXPECT_FALSE(parts.back().Intersects(parts[other])) << part << " lies over part " << other;
    }
}

TEST(DialogueChoice, LeavesTheFacesFree) {
    for (auto [width, height] : {std::pair{1280, 720}, {2340, 1080}, {1024, 768}})
        for (const char* side : {"left", "right"}) {
            StageGame game;
            Screen::SetSize(width, height);
            game.Write(1, "1? (Wren-1 optionType=optionText position=" + std::string(side) +
                              ") Well?|a > 2|b > 2|c > 2|d > 2 \n 2 (Wren-1) taken");
            UIDialogue& stage = game.Open();
            game.Run(1_s);  // who speaks comes nearer
            bool isLeft = stage.currentDialoguePanel == stage.characterDialogueLeft;
            auto& speaker = isLeft ? stage.characterDialogueLeft : stage.characterDialogueRight;
            Rect person = TestGame::PlaceOf(*speaker->panelImageCharacter);
            float shareOfHead = 0.36f;  // of a portrait's width, with hair and whichever way it looks
            // A strip around the middle of the portrait over its full height: a portrait 500 wide
            // at x 100 has its middle at 350, so the strip runs from 260 to 440.
            Rect head = {person.Center().x - person.width * shareOfHead / 2, person.y,
                         person.width * shareOfHead, person.height};
            for (int option = 0; option < 4; ++option)
                EXPECT_FALSE(
                    head.Intersects(TestGame::PlaceOf(*game.Find("Button Option " + std::to_string(option)))))
                    << width << "x" << height << ", " << side << ", option " << option;
        }
}

TEST(DialogueChoice, DecidesHowThisPlayEndsHoweverOftenItWasMade) {
    StageGame game;
    G::SetOnlineConfig(OnlineConfig({}));
    constexpr int part = StageGame::First * 100 + 1;
    for (int icon : {1, 2}) {
        game.Add(game.db.Inventories,
                 {.Id = icon, .Name = "icon", .Type = icon == 1 ? "courage" : "kindness"});
        game.Add(game.db.ChapterChoices, {.ChoiceNumber = icon, .SubChapterId = part, .InventoryId = icon});
    }
    game.Write(1, R"(1? (Wren-1 optionType=optionText) How?|take them {1} > 2|hold his hand {2} > 2
                     2? (Narrative action=endingCheck) courage > 3|kindness > 4|none > 5
                     3 (Wren-1) taken
                     4 (Wren-1) held
                     5 (Wren-1) nothing)");
    for (const char* play : {"first", "second"}) {
        UIDialogue& stage = game.Open();
        // The order shows that a choice taken back no longer counts: if the first round were kept,
        // the second would stand at one courage to one kindness, and held would not be certain.
        for (int option : {1, 2, 1}) {
            EXPECT_EQ(game.Choose(option), option == 1 ? "taken" : "held") << play;
            stage.ButtonPressedSubChapterPrev();  // travelling in time
            game.Settle();
        }
        stage.object->Destroy();
        game.At(StageGame::First)->Reset();
    }
}

namespace {

struct PaidChoice : testing::Test {
    static constexpr int Part = StageGame::First * 100 + 1;
    std::optional<StageGame> game{std::in_place};

    void Open(double purse) {
        game->Add(game->db.ChapterChoices, {1, Part, 20, CurrencyType::Vivuziv});
        game->Write(1,
                    R"(12? (Wren-1 optionType=optionText timer=9 defaultChoice=2) Well?|pay {1} > 13|go > 14
                          13 (Wren-1) paid
                          14 (Wren-1) gone)");
        game->Open();
        Purse() = purse;
    }
    // Fetched anew for each use, because the user data can be replaced, as the last test does; a
    // kept reference would belong to the old data.
    double& Purse() { return game->User().Player.VivUziv; }
    void Answer(const char* button) {
        game->Run(1_s);
        game->Tap(button);
        game->Run(3_s);
    }
};

}  // namespace

// Two presses may raise only one question. Cancel and Escape leave the choice open and cost
// nothing; OK takes 20 once, so 50 becomes 30.
TEST_F(PaidChoice, AsksFirstAndChargesOnce) {
    Open(50);
    game->Choose(1);
    game->Choose(1);
    game->Run(1_s);
    EXPECT_EQ(Purse(), 50) << "not before the player has agreed";
    Answer("buttonCancel");
    EXPECT_EQ(game->Shown(), "Well?");
    game->Choose(1);
    game->Key("Escape");  // says no, too
    game->Run(1_s);
    game->Choose(1);
    Answer("buttonOK");
    EXPECT_EQ(game->Shown(), "paid");
    EXPECT_EQ(Purse(), 30);
    EXPECT_FALSE(game->IsShown("UIPopupConfirmation")) << "one press, one question";
}

// A notification does not stop the clock: within 12 seconds the timer of 9 runs out beneath it and
// the default, go > 14, is taken.
TEST_F(PaidChoice, HasNoMoreTimeWhileSomethingLiesOverIt) {
    Open(50);
    G::Popup()->AddPopup({.type = PopupType::Notification, .sDescription = "News", .sOptionYES = "OK"});
    game->Run(12_s);
    EXPECT_EQ(game->Shown(), "gone");
}

// 10 is less than the price of 20, so even OK leaves purse and question as they were, and the free
// option can still be taken.
TEST_F(PaidChoice, StaysOpenWithoutTheMoney) {
    Open(10);
    game->Choose(1);
    Answer("buttonOK");
    EXPECT_EQ(game->Shown(), "Well?");
    EXPECT_EQ(Purse(), 10);
    EXPECT_EQ(game->Choose(2), "gone");
}

TEST_F(PaidChoice, IsPaidForGoodAlsoWhenTheGameIsKilled) {
    Open(50);
    std::string saved;
    // Keeps the state of the very moment the currency changes, as if the game ended there. The
    // option must by then be noted as paid; noted later, the loaded game would ask the price again
    // with 20 already gone.
    G::Player().OnCurrencyAdded += [&] { saved = WriteJson(game->User()); };
    game->Choose(1);
    Answer("buttonOK");
    game->Stage().object->Destroy();

    G::Data().UserData = std::make_shared<UserData>(ReadJson<UserData>(saved));
    game->Begin();
    // The Open of StageGame, not of the fixture, which would add the row again and set the purse,
    // hiding what was loaded.
    game->Open();
    EXPECT_EQ(Purse(), 30);
    EXPECT_EQ(game->Shown(), "Well?") << "the part begins again";
    game->Run(1_s);
    EXPECT_FALSE(game->IsShown("Button Option 0/textCurrency")) << "without a price";
    EXPECT_EQ(game->Choose(1), "paid") << "without a question";
    EXPECT_EQ(Purse(), 30);
}
