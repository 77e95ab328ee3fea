/*
 * Shows single dialogue panels nodes built by hand and reads back what the player would see:
 * texts, box sizes, pictures, states and reported options. The usual path is Load for a panel,
 * Node for its data and ShowWhole to reach the end of its text; then a test taps buttons or
 * changes something and lets game time pass. As no scene listens, a test answers a press itself
 * with OptionSelected. A panel goes through animatingText to idle or showOption, and tests wait
 * for such states before they compare.
 */
#include <gtest/gtest.h>

#include "characters/CharacterManager.h"
#include "dialogue/panels/UIDialogueCharacter.h"
#include "dialogue/panels/UIDialogueNarative.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/data/Locales.h"
#include "platform/draw/Texture.h"
#include "support/CastGame.h"
#include "ui/localization/TableLocalizationManager.h"

namespace {

using enum DialoguePanelStateEnum;

// The panels alone: the test takes the part of the scene and of the dialogue.
struct DialoguePanels : testing::Test {
    CastGame game;
    std::vector<int> pressed;  // options

    DialoguePanels() {
        G::TableLocalization();
        G::Tutorial().isTutorialEnabled(false);
    }

    template <class Panel>
    Panel& Load(const std::string& name) {
        Panel& panel = *game.Load("Dialogue/" + name)->GetComponent<Panel>();
        panel.OnEventDialogueOptionChoosed +=
            [this](UIDialoguePanel&, int option) { pressed.push_back(option); };
        return panel;
    }
    static KD::NodeDataPtr Node(const std::string& tag, std::vector<std::string> comments,
                                std::map<std::string, Variant> variables = {}) {
        auto node = std::make_shared<KD::NodeData>();
        node->tag = tag;
        node->sprite = Picture("wren-calm");
        // Both lists run parallel to the comments, so sprites[1] belongs to comments[1]. They are
        // sized before the move below, after which the size of comments could no longer be relied
        // on.
        node->extraData.resize(comments.size());
        node->sprites.resize(comments.size());
        node->comments = std::move(comments);
        node->extraVars = std::move(variables);
        return node;
    }
    static std::shared_ptr<Sprite> Picture(const std::string& name) {
        return Sprite::FromTexture(std::make_shared<Texture>(Pixels{1, 1, {0, 0, 0, 0}}), name);
    }
    // The state is awaited because a panel may first have to hide or to open its box. A failed
    // ASSERT leaves just this helper, not the calling test. The half second lets sizes, fades and
    // buttons settle.
    void ShowWhole(UIDialoguePanel& panel, KD::NodeDataPtr node) {
        panel.Show(std::move(node));
        ASSERT_TRUE(game.RunUntil([&] { return panel.panelState == animatingText; }));
        panel.AnimateTextFinish();
        game.Run(0.5_s);
    }
};

}  // namespace

TEST_F(DialoguePanels, WriteALineInEvenSteps) {
    auto& panel = Load<UIDialogueCharacter>("CharacterPanel");
    // Four letters a step: the nine letters of LifeBuoys appear as 4, 8 and 9. The first step
    // spells a word that German turns into Leben, so a half-written text must not be translated.
    panel.textSpeed = 4;
    Locales::Select("de");
    panel.Show(Node("Wren-1", {"LifeBuoys"}));  // "Life" alone is a key of the string tables
    ASSERT_TRUE(game.RunUntil([&] { return panel.panelState == animatingText; }));

    std::vector<std::string> seen;
    while (panel.panelState == animatingText) {
        std::string text = panel.textDialogue->GetText();
        if (seen.empty() || seen.back() != text) seen.push_back(text);
        game.Frame();
    }
    EXPECT_EQ(seen, (std::vector<std::string>{"Life", "LifeBuoy", "LifeBuoys"}));
    EXPECT_EQ(panel.panelState, idle);
}

TEST_F(DialoguePanels, WriteAsFastOnPhonesWithFewerFrames) {
    constexpr int letters = 120, lettersPerSecond = 60;
    for (std::string name : {"CharacterPanel", "NarrativePanel"})
        for (int framesPerSecond : {30, 60}) {
            UIDialoguePanel& panel = Load<UIDialoguePanel>(name);
            panel.Show(Node(name[0] == 'C' ? "Wren-1" : "Narrative", {std::string(letters, 'm')}));
            ASSERT_TRUE(game.RunUntil([&] { return panel.panelState == animatingText; }));
            int frames = 0;
            // 120 letters at 60 a second take 2 seconds, which is about 60 frames at the slower
            // rate and 120 at the faster. Writing a fixed number of letters per frame would miss
            // one of them.
            for (; panel.panelState == animatingText; ++frames) game.Frame(1.0 / framesPerSecond);
            EXPECT_NEAR(double(frames) / framesPerSecond, double(letters) / lettersPerSecond, 0.1)
                << name << " at " << framesPerSecond << " frames a second";
            panel.object->Destroy();
        }
}

TEST_F(DialoguePanels, FollowTheLanguage) {
    auto& panel = Load<UIDialogueCharacter>("CharacterPanel");
    ShowWhole(panel, Node("Wren-1", {"Life"}));
    Locales::Select("de");
    EXPECT_EQ(panel.textDialogue->GetText(), "Leben");
    panel.Hide(Action());
    game.Run(1_s);
    // After Hide the panel must have forgotten its line, or this change would write it back into
    // the box.
    Locales::Select("en");
    EXPECT_EQ(panel.textDialogue->GetText(), "") << "nobody speaks";
}

TEST_F(DialoguePanels, BoxesGrowWithTheirTextWithinLimits) {
    struct Case {
        const char* type;
        int words;
        float lowest, highest;
    };
    // Equal limits pin a height exactly. A normal box goes from 205 to 450 and a thinkingBox from
    // 225 to 700; 30 words must land between the normal limits, and an unknown type counts as
    // normal.
    const Case cases[] = {{"normal", 1, 205, 205},        {"normal", 30, 206, 449},
                          {"normal", 900, 450, 450},      {"thinkingBox", 1, 225, 225},
                          {"thinkingBox", 900, 700, 700}, {"misspelt", 1, 205, 205}};
    auto& panel = Load<UIDialogueCharacter>("CharacterPanel");
    for (const Case& c : cases) {
        std::string text;
        for (int i = 0; i < c.words; ++i) text += "lamplight ";
        ShowWhole(panel, Node("Wren-1", {text}, {{"type", std::string(c.type)}}));
        bool isThought = std::string(c.type) == "thinkingBox";
        float height = (isThought ? panel.panelTextDialogueRectCloud : panel.panelTextDialogueRect)->Size().y;
        EXPECT_GE(height, c.lowest) << c.type << " " << c.words;
        EXPECT_LE(height, c.highest) << c.type << " " << c.words;
    }
}

TEST_F(DialoguePanels, SendOnePressAndTakeAnotherAfterARefusal) {
    auto& panel = Load<UIDialogueCharacter>("CharacterPanel");
    // Options count from 1, because comment 0 is the question, while buttons count from 0. So
    // disableButton3 switches off Button Option 2, and Button Option 1 reports 2.
    KD::NodeDataPtr node = Node("Wren-1", {"Well?", "Ask", "Wait", "Run"},
                                {{"optionType", std::string("optionText")}, {"disableButton3", true}});
    ShowWhole(panel, node);
    EXPECT_EQ(panel.panelState, showOption);
    game.Run(0.5_s);

    // One of these three taps counts: the first meets a disabled button, and the last comes while
    // option 2 still waits for its answer. The refusal below opens the buttons again, so Button
    // Option 0 can then report 1.
    game.Tap("Button Option 2");  // disabled
    game.Tap("Button Option 1");
    game.Tap("Button Option 0");
    EXPECT_EQ(pressed, std::vector<int>{2});
    panel.OptionSelected(2, false);
    game.Tap("Button Option 0");
    EXPECT_EQ(pressed, (std::vector<int>{2, 1}));

    panel.OptionSelected(1, true);
    EXPECT_EQ(node->commentIndex, 1);
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("Button Option 0"));
}

TEST_F(DialoguePanels, TakeTheDefaultWhenTheTimeIsOver) {
    struct Case {
        std::map<std::string, Variant> variables;
        std::vector<int> pressed;
    };
    // The time may be an int, a float or a string. Without a default, or with one beyond the two
    // options such as 9, it runs out and nothing is pressed.
    const Case cases[] = {{{{"timer", 2}, {"defaultChoice", 2}}, {2}},
                          {{{"timer", 2.0f}}, {}},
                          {{{"timer", std::string("2.0")}, {"defaultChoice", 9}}, {}}};  // there is none
    auto& panel = Load<UIDialogueNarative>("NarrativePanel");
    for (Case c : cases) {
        pressed.clear();
        c.variables["optionType"] = std::string("optionText");
        ShowWhole(panel, Node("Narrative", {"Well?", "Ask", "Wait"}, c.variables));
        game.Run(1_s);
        // Between 1 and 1.5 of the 2 seconds are over, depending on when the clock began during
        // ShowWhole, so 0.5 to 0.25 of the bar is left.
        EXPECT_NEAR(panel.progressTimeRemaining->fillAmount, 0.35f, 0.15f);
        EXPECT_TRUE(pressed.empty());
        game.Run(2_s);
        EXPECT_EQ(pressed, c.pressed);
        EXPECT_FALSE(panel.panelTimeRemaining->object->IsActive());
        EXPECT_TRUE(game.IsShown("Button Option 0"));
        panel.OptionSelected(1, true);
    }
}

TEST_F(DialoguePanels, HideBeforeAnotherSpeakerTakesTheSide) {
    auto& panel = Load<UIDialogueCharacter>("CharacterPanel");
    ShowWhole(panel, Node("Wren-1", {"Hello."}));
    EXPECT_EQ(panel.textName->GetText(), "Wren");
    panel.Show(Node("Ottilie-2", {"You are late."}));
    EXPECT_EQ(panel.textName->GetText(), "Wren");
    game.RunUntil([&] { return panel.panelState == animatingText; });
    EXPECT_EQ(panel.textName->GetText(), "Ottilie");

    int callbacks = 0;
    // The second call arrives while the panel is already hiding; its callback must run too, and
    // neither may run twice.
    for (int i = 0; i < 2; ++i) panel.Hide([&] { ++callbacks; });
    game.Run(1_s);
    EXPECT_EQ(callbacks, 2);
    EXPECT_FALSE(panel.object->IsActive());
}

TEST_F(DialoguePanels, GiveTheStageBackWhenTheyHideWhileABoxOpens) {
    SceneObject* object = SceneObject::Create("stage");
    object->SetActive(false);
    auto stage = object->AddComponent<UIDialogue>();
    auto& panel = Load<UIDialogueNarative>("NarrativePanel");
    panel.dialogue = stage;
    panel.Show(Node("Narrative", {"The doors locked themselves."}));
    // Three frames are few enough to catch the box while it opens and holds the stage's flag. Hide
    // has to release the flag at once, and the interrupted opening must not set it again within
    // the next second.
    game.Frames(3);
    EXPECT_TRUE(stage->isAnimating);
    panel.Hide(Action());
    EXPECT_FALSE(stage->isAnimating);
    game.Run(1_s);
    EXPECT_EQ(panel.panelState, idle);
    EXPECT_FALSE(stage->isAnimating);
}

TEST_F(DialoguePanels, ShakeAtTheLinesThatTheirFileNames) {
    struct Case {
        const char* lines;
        bool shakes;  // at line 2
    };
    const Case cases[] = {{"-1", true},   {"2", true},   {"0,2", true},
                          {"0,1", false}, {"12", false}, {"", false}};
    auto& panel = Load<UIDialogueCharacter>("CharacterPanel");
    DialogBoxShake& shake = *panel.characterCircleShake;
    shake.duration = 0.1f;
    for (const Case& c : cases) {
        shake.commentID = c.lines;
        // A shake clears this flag and leaves it cleared after its 0.1 seconds, so it is set again
        // for each case.
        shake.isReady = true;
        KD::NodeDataPtr node = Node("Wren-1", {"Who", "is", "there?"});
        node->commentIndex = 2;
        ShowWhole(panel, node);
        EXPECT_EQ(!shake.isReady, c.shakes) << c.lines;
    }
}

TEST_F(DialoguePanels, MakeTheSpeakerTheLargestOnTheTelephone) {
    auto& panel = Load<UIDialogueCharacter>("CharacterPanel");
    KD::NodeDataPtr node =
        Node("Ottilie-2", {"Is anybody bitten?", "", ""}, {{"type", std::string("phoneCall")}});
    // The tag Ottilie-2 fits the second picture, so the second place becomes the large one, 197 by
    // 190 against 115 by 117. A place without a sprite is switched off.
    node->sprites = {Picture("wren-glad"), Picture("ottilie-calm"), nullptr};
    ShowWhole(panel, node);
    EXPECT_EQ(panel.callCharRTs[0]->Size(), (Vector2{115, 117}));
    EXPECT_EQ(panel.callCharRTs[1]->Size(), (Vector2{197, 190}));
    EXPECT_FALSE(panel.callCharRTs[2]->IsActive());
    EXPECT_EQ(node->commentIndex, 2);  // the next tap leaves the node
}

TEST_F(DialoguePanels, IntroduceCharactersAsPicturesThatLetTapsThrough) {
    auto& panel = Load<UIDialogueNarative>("NarrativePanel");
    KD::NodeDataPtr node = Node("Narrative", {"The night staff:", "Colophon-3", "Ottilie-2"},
                                {{"action", std::string("introduceCharacter")}});
    node->sprites = {nullptr, Picture("colophon-asleep"), Picture("ottilie-calm")};
    ShowWhole(panel, node);
    EXPECT_FALSE(G::Character().GetExpressionByAssetName("colophon-asleep")->IsFound()) << "not met yet";
    EXPECT_EQ(game.TextOf("Button Image 0"), "Colophon");
    EXPECT_EQ(game.TextOf("Button Image 1"), "Ottilie");
    // The tags count as read together with the line, so the index already stands at the last
    // comment. The pictures are no options, hence idle and not showOption.
    EXPECT_EQ(node->commentIndex, 2);
    game.TapAt(*game.Find("Button Image 0"));
    EXPECT_TRUE(pressed.empty());
    EXPECT_EQ(panel.panelState, idle);
}

TEST_F(DialoguePanels, MoveTheNarratorsBoxOnlyWhileNobodySeesIt) {
    auto& panel = Load<UIDialogueNarative>("NarrativePanel");
    const CanvasGroup& box = *panel.panelTextDialogueWithoutCharacter;
    auto isSeen = [&] { return panel.canvasGroup->alpha > 0 && box.alpha > 0 && box.object->IsActive(); };
    auto place = [&] { return TestGame::MiddleOf(*box.object).y; };
    ShowWhole(panel,
              Node("Narrative", {"The staff:", "Wren-1", "Pip-6"}, {{"action", "introduceCharacter"}}));
    for (const char* position : {"bottom", "middle", "top", "bottom"}) {
        float start = place(), former = start;
        bool wasSeen = isSeen();
        EXPECT_TRUE(wasSeen);
        panel.Show(Node("Narrative", {"So"}, {{"position", position}}));
        // The first pass looks before a frame has run, so a jump inside Show is noticed too. A
        // move is allowed when the box was unseen in at least one of the two compared frames.
        for (int i = 0; i < 90; ++i, game.Frame()) {
            float now = place();
            EXPECT_TRUE(!wasSeen || !isSeen() || std::abs(now - former) < 1) << position << ", frame " << i;
            former = now;
            wasSeen = isSeen();
        }
        EXPECT_NE(former, start) << position;
    }
}

TEST_F(DialoguePanels, OfferPicturesAsTheyAreOrInTheCircleOfATeam) {
    auto& picture = *game.Load("Dialogue/OptionPicture")->GetComponent<UIDialogueButtonImage>();
    KD::NodeDataPtr node = Node("Narrative", {"Whom do you ask?", "Colophon-3"});
    node->sprites[1] = Picture("colophon-asleep");
    // The same object serves both rounds, so the second also checks that the circle is put away.
    // Index 1 selects comment and sprite and is what the callback receives.
    for (bool isCircle : {true, false}) {
        pressed.clear();
        picture.InitButtonImage(
            node, 1, [this](int option) { pressed.push_back(option); }, isCircle, false);
        game.Run(0.4_s);
        Image& shown = isCircle ? *picture.imageCharacter : *picture.imageNoMask;
        EXPECT_EQ(shown.sprite, node->sprites[1]);
        EXPECT_EQ(game.IsShown("imageCircle"), isCircle);
        EXPECT_EQ(game.IsShown("imageNoMask"), !isCircle);
        EXPECT_EQ(picture.textButton->GetText(), "Colophon");
        game.Tap(isCircle ? "buttonCharacterCircle" : "buttonNoMask");
        EXPECT_EQ(pressed, std::vector<int>{1}) << isCircle;
    }
}

TEST_F(DialoguePanels, ShowTheLatestFaceHoweverFastThePlayerTaps) {
    auto& panel = Load<UIDialogueCharacter>("CharacterPanel");
    ShowWhole(panel, Node("Wren-1", {"Hello."}));
    // The second face comes 0.2 seconds after the first, when that change may still be running. At
    // the end the first image must hold the latest face alone.
    for (const char* face : {"wren-startled", "wren-glad"}) {
        KD::NodeDataPtr node = Node("Wren-1", {"Hello."});
        node->sprite = Picture(face);
        panel.Show(node);
        game.Run(0.2_s);
    }
    game.Run(1_s);
    EXPECT_EQ(panel.imageCharacter->sprite->name, "wren-glad");
    EXPECT_EQ(panel.imageCharacter->color.a, 1);
    EXPECT_EQ(panel.imageCharacter2->color.a, 0);
}

TEST_F(DialoguePanels, ShowWhoComesBackAlsoToWhoTapsAtOnce) {
    auto& panel = Load<UIDialogueCharacter>("CharacterPanel");
    std::shared_ptr<Sprite> glad = Picture("wren-glad");
    auto say = [&](const char* line) {
        KD::NodeDataPtr node = Node("Wren-1", {line});
        node->sprite = glad;
        return node;
    };
    ShowWhole(panel, Node("Wren-1", {"Hello?"}));
    ShowWhole(panel, say("Hello!"));
    panel.Hide(Action());
    game.Run(1_s);
    // Three calls without a frame between them, all with the same sprite. Either image may end up
    // carrying it, hence the larger alpha.
    for (const char* line : {"It", "is", "me."}) panel.Show(say(line));
    game.Run(1_s);
    EXPECT_EQ(std::max(panel.imageCharacter->color.a, panel.imageCharacter2->color.a), 1);
}

TEST_F(DialoguePanels, GoOnWhenThereIsNothingToChoose) {
    auto& panel = Load<UIDialogueCharacter>("CharacterPanel");
    // Options are announced, but the question is the sole comment. In showOption the panel would
    // wait for a button that does not exist.
    ShowWhole(panel, Node("Wren-1", {"Well?"}, {{"optionType", std::string("optionText")}}));
    EXPECT_EQ(panel.panelState, idle);
}
