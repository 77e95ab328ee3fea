/*
 * Plays tiny dialogues, written in a short notation, through KD and compares what is met on the
 * way with an expected string. Begin starts a file, Next moves it on, and an action calls its
 * method on the objects of the given name, which may themselves move, end or replace the dialogue
 * during that call. KD, HookLog and Taker keep static state, so the tests end dialogues and empty
 * these lists between their steps.
 */
#include <gtest/gtest.h>

#include "support/DialogueGame.h"
#include "support/HookLog.h"

TEST(Dialogue, GoesWhereItsFileLeads) {
    DialogueGame game;
    struct Case {
        const char* file;
        const char* taps;
        const char* met;
    };
    // In a file, ! marks an action, ? a question, | splits lines or options, and > names the
    // successor. In the taps a dot goes on and a digit picks an option: "1." answers cat, reads
    // miaow and ends. An action goes on by itself unless it says wait, and goto wins over the
    // successor.
    const Case cases[] = {
        {"1 one|two > 2 \n 2 three", "...", "one two three end"},
        {"1? who|cat > 2|dog > !3 \n 2 miaow \n !3 door.Call > 4 \n 4 woof", "1.", "who miaow end"},
        {"1? who|cat > 2|dog > !3 \n 2 miaow \n !3 door.Call > 4 \n 4 woof", "2.", "who !3 woof end"},
        {"!1 door.Call > !2 \n !2 door.Call > 3 \n 3 hello", ".", "!1 !2 hello end"},
        {"!1 door.Call wait > 2 \n 2 hello", "..", "!1 hello end"},
        {"!1 door.Call goto=3 > 2 \n 2 no \n 3 yes", "", "!1 yes"},
        {"!1 door.Call wait goto=3 > 2 \n 2 no \n 3 yes", ".", "!1 yes"},
        {"1 one > !2 \n !2 door.Call", ".", "one !2 end"},
        {"1 one > !2 \n !2 door.Call goto=3 \n !3 door.Call wait > 4 \n 4 two", "..", "one !2 !3 two"},
        {"7 line \n !7 door.Call > 8 \n 8 next", "", "!7 next"},  // an action of the same ID begins
    };
    for (const Case& c : cases) EXPECT_EQ(game.Play(c.file, c.taps), c.met) << c.file;
    EXPECT_EQ(game.assign.interactionCount, int(std::size(cases)));
}

TEST(Dialogue, FollowsReceiversThatMoveIt) {
    DialogueGame game;
    auto receiver = [](const char* name) { SceneObject::Create(name)->AddComponent<HookLog>(); };
    receiver("door");
    receiver("door");
    struct Case {
        const char* rule;
        const char* file;
        std::function<void()> act;  // of both doors
        const char* met;
    };
    // Both doors answer to the same call, so a move by the first can come before the second's
    // turn. In the second case a call to the second door would go on once more and meet b; the
    // expected "!1 a" rules that out.
    const Case cases[] = {
        {"both are called", "!1 door.Call > 2 \n 2 a", [&] { game.Write("knock"); }, "!1 knock knock a"},
        {"only the first one is, once it has gone on", "!1 door.Call wait > 2 \n 2 a > 3 \n 3 b", KD::Next,
         "!1 a"},
        {"nothing is left out when the next is an action",
         "!1 door.Call > !2 \n !2 bell.Call wait > 3 \n 3 a", KD::Next, "!1 !2"},
        {"a jump is not lost", "!1 door.Call wait goto=3 > 2 \n 2 a \n 3 b", KD::Next, "!1 b"},
        {"jumps of its own", "!1 door.Call > 2 \n 2 a \n 3 b", [] { KD::SetNode(3); }, "!1 b"},
        {"the end", "!1 door.Call > 2 \n 2 a", KD::EndDialogue, "!1"},
        {"an end is told once", "!1 door.Call", KD::Next, "!1 end"},
        {"a level opens", "!1 door.Call > 2 \n 2 a", [] { KD::isPopupOn = true; }, "!1"},
        {"another file", "!1 door.Call > 2 \n 2 a",
         [&] {
             KD::EndDialogue();
             game.Begin("1 other");
         },
         "!1 other"},
    };
    for (const Case& c : cases) {
        HookLog::actions["door.Call"] = c.act;
        game.Begin(c.file);
        // Compared before the cleanup, so that an end told by EndDialogue below does not get into
        // the result.
        EXPECT_EQ(game.Take(), c.met) << c.rule;
        KD::isPopupOn = false;
        KD::EndDialogue();
    }
    HookLog::actions.clear();
}

TEST(Dialogue, EndsCirclesThatNeverShowALine) {
    DialogueGame game;
    SceneObject::Create("door")->AddComponent<HookLog>();
    int broken = 0;
    KD::OnError += [&] { ++broken; };

    game.ExpectError("circles");
    game.Begin("!1 bell.Call > !2 \n !2 bell.Call > !1");
    KD::EndDialogue();

    game.ExpectError("circles");
    // Here the receiver goes on from inside its own call, so the circle closes although both
    // actions say wait.
    HookLog::actions["door.Call"] = KD::Next;
    game.Begin("!1 door.Call wait > !2 \n !2 door.Call wait > !1");
    KD::EndDialogue();
    HookLog::actions.clear();

    game.ExpectError("circles");
    // Kept in a variable because the same Action has to be removed again below.
    Action goOn(&game, KD::Next);  // as automatic choices do
    KD::OnNodeChange += goOn;
    game.Begin("1 a > 2 \n 2 b > 1");
    KD::OnNodeChange -= goOn;
    KD::EndDialogue();

    game.ExpectError("Could not find a Node with ID 9");
    game.Begin("!1 bell.Call goto=9 > 2 \n 2 a");
    EXPECT_EQ(broken, 4);
}

TEST(Dialogue, TapsCountWheneverALineIsShown) {
    DialogueGame game;
    game.Begin("1 a > !2 \n !2 bell.Call wait > 3 \n 3 b > !4 \n !4 x.UI_GotoDialogueNode wait goto=1");
    EXPECT_TRUE(KD::canGoNextNode) << "begun";
    KD::Next();
    EXPECT_FALSE(KD::canGoNextNode) << "an action has its time";
    KD::SetNode(3);
    EXPECT_TRUE(KD::canGoNextNode) << "jumped";
    KD::Next();
    EXPECT_FALSE(KD::canGoNextNode);
    // Next moves on although canGoNextNode is false here: the flag tells whether a tap counts and
    // does not hold back a direct call. An open level, however, makes Next itself refuse.
    KD::Next();
    EXPECT_TRUE(KD::canGoNextNode);

    KD::nextCalled = false;
    KD::isPopupOn = true;
    EXPECT_FALSE(KD::Next());
    EXPECT_TRUE(KD::canGoNextNode && !KD::nextCalled) << "a level is open";
}

TEST(Dialogue, LinesShareOneRecord) {
    DialogueGame game;
    std::vector<KD::NodeDataPtr> records;
    KD::OnNodeChange += [&](KD::NodeDataPtr data) { records.push_back(data); };
    game.Begin("1 a|b > 2 \n 2 c");
    EXPECT_EQ(KD::GetNext(true, false)->commentIndex, 1);
    EXPECT_EQ(KD::GetNext(false, false)->nodeID, 2) << "passes lines over";
    EXPECT_EQ(KD::GetNodeData(2)->comments[0], "c");
    EXPECT_EQ(KD::nodeData, records[0]) << "looking moves nothing";
    // Node 1 is reported twice, for a and for b, with the same record; node 2 brings another. The
    // pointers collected here keep a record usable after ResetDiags.
    KD::Next();
    KD::Next();
    ASSERT_EQ(records.size(), 3u);
    EXPECT_EQ(records[0], records[1]);
    EXPECT_NE(records[1], records[2]);

    KD::EndDialogue();
    KD::ResetDiags();
    EXPECT_EQ(records[0]->creferences[1]->text, "b") << "a panel may still show it";
    KD::LoadLocalized(true);
    EXPECT_FALSE(KD::Load("small")) << "nothing has begun";
}

namespace {

struct Taker : Component {
    CLASS(Taker, Component)
    static void DescribeMethods(MethodList& list) {
        // Two methods share one name, and the argument decides between them: type 0 has none and
        // reaches TakeNone, which leaves a null entry.
        list.Add("Take", With<>(&Taker::TakeNone));
        list.Add("Take", With<Variant>(&Taker::Take));
    }
    void TakeNone() { taken.emplace_back(); }
    void Take(Variant argument) { taken.push_back(argument); }
    static Variants taken;
};
REGISTER_CLASS(Taker)
Variants Taker::taken;

}  // namespace

TEST(Dialogue, GivesActionsTheirArgument) {
    DialogueGame game;
    SceneObject::Create("door")->AddComponent<Taker>();
    std::string file;
    for (int type = 0; type <= 11; ++type)
        file += "!" + std::to_string(type) + " door.Take type=" + std::to_string(type) +
                (type < 11 ? " > !" + std::to_string(type + 1) : "") + "\n";
    Json json = SmallDialogue(file);
    // The first number in these keys is the ID of the action, and each ID equals its type. The
    // sprite is found by the name Key although the file gives a path with an ending.
    json.Set("ac_vars5", 1);
    json.Set("ac_varKey_5_0", "cat");
    json.Set("ac_var_5_0", "+1");
    auto picture = std::make_shared<Sprite>();
    picture->name = "Key";
    KD::spriteDatabase = {picture};
    json.Set("ac_pSprite_10", "Pictures/Key.png");
    game.Begin(json);

    Variants taken = std::exchange(Taker::taken, {});
    // Four types leave no entry, so position and type part after 5: taken[6] comes from action 7
    // and taken[7] from action 10.
    ASSERT_EQ(taken.size(), 8u) << "6, 8, 9 and 11 are no arguments";
    EXPECT_TRUE(taken[0].IsNull());
    EXPECT_EQ(taken[1].GetOr(false), true);
    EXPECT_EQ(taken[2].GetOr(std::string()), "text");
    EXPECT_EQ(taken[3].GetOr(0), 3);
    EXPECT_EQ(taken[4].GetOr(0.f), 2.f);
    using Pairs = std::map<std::string, std::string>;
    EXPECT_EQ(taken[5].GetOr(Pairs()), (Pairs{{"cat", "+1"}}));
    ASSERT_TRUE(taken[6].GetRef<KELD_Data::ActionNode>());
    EXPECT_EQ(taken[6].GetRef<KELD_Data::ActionNode>()->ID, 7);
    EXPECT_EQ(taken[7].GetOr(std::shared_ptr<Sprite>()), picture);
}
