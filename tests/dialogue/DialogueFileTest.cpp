/*
 * Checks how the flat JSON of a dialogue becomes nodes: what omitted keys default to, how texts
 * and variables are read, and how damage is refused. Most tests build a small file with
 * SmallDialogue, alter single keys, pass it to Begin, and then look at KD::nodeData or step on
 * with KD::Next and compare the lines from Take. KD plays one dialogue at a time, so a running one
 * has to be ended before another can begin.
 */
#include <gtest/gtest.h>

#include "platform/base/Log.h"
#include "platform/text/Random.h"
#include "support/DialogueGame.h"
#include "support/HookLog.h"

TEST(DialogueFile, LeavesOutWhatIsUsual) {
    DialogueGame game;
    // The start point is the ID of a node, here 4, and not its position, which is 0. A link of -1
    // is accepted.
    ASSERT_TRUE(game.Begin(Json::Parse(R"({"playerDiags": 1, "startPoint": 4, "pd_ID_0": 4, "pd_comSize_0": 1,
        "pd_0_com_0iSet": 0, "pd_0_com_0oAns": -1})")));
    EXPECT_TRUE(KD::nodeData->isPlayer);
    EXPECT_EQ(KD::nodeData->comments, std::vector<std::string>{""});
    EXPECT_EQ(KD::nodeData->tag, "");
}

TEST(DialogueFile, MayHoldNarrationsOfSeveralLines) {
    DialogueGame game;
    Json file = SmallDialogue("1? who|a|b \n 2 c");
    file.Set("npcDiags", 2);
    for (const char* number : {"0", "1"}) file.Set(std::string("nd_ID_") + number, 5);
    file.Set("nd_text_0", " as it is ");
    // The tag splits the text into two comments, each of which takes a Next of its own.
    file.Set("nd_text_1", "one <br> two");
    file.Set("nd_oSet_1", 1);
    file.Set("pd_0_com_1oAns", 1);  // the second narration: the first two positions are passed over
    ASSERT_TRUE(game.Begin(file));
    EXPECT_EQ(KD::GetNodeData(5)->comments[0], "one") << "the last one of an ID counts";
    // Comment 0 is the question "who", so 1 picks "a". The three steps then give "one", "two" and,
    // through nd_oSet_1, the node at position 1 with "c".
    KD::nodeData->commentIndex = 1;
    for (int i = 0; i < 3; ++i) KD::Next();
    EXPECT_EQ(game.Take(), "who one two c");
}

TEST(DialogueFile, VariablesHaveTheTypeTheyLookLike) {
    DialogueGame game;
    Json file = SmallDialogue("1 a");
    // "notfalse" is read as a bool and gives false, and blanks around a whole number do no harm.
    // From "-1.5" on the entries stay text, although "3.5" becomes a float.
    const char* texts[] = {"true", "notfalse", "12", " -3 ", "3.5", "-1.5", "1e5", "", ".", "name"};
    file.Set("pd_vars0", int(std::size(texts)) + 1);
    // Runs one step past the table on purpose. That extra step writes key0 a second time with
    // "last", which is why pd_vars0 is one more than the number of texts.
    for (size_t i = 0; i <= std::size(texts); ++i) {
        bool isRepeated = i == std::size(texts);
        std::string suffix = "_0_" + std::to_string(i);
        file.Set("pd_varKey" + suffix, isRepeated ? "key0" : "key" + std::to_string(i));
        file.Set("pd_var" + suffix, isRepeated ? "last" : texts[i]);
    }
    ASSERT_TRUE(game.Begin(file));
    auto& found = KD::nodeData->extraVars;
    // The later entry replaces the bool that "true" had given. Here and below each fallback
    // differs from the expected value, so a variable of the wrong type fails the check.
    EXPECT_EQ(found["key0"].GetOr(std::string()), "last");
    EXPECT_EQ(found["key1"].GetOr(true), false);
    EXPECT_EQ(found["key2"].GetOr(0), 12);
    EXPECT_EQ(found["key3"].GetOr(0), -3);
    EXPECT_EQ(found["key4"].GetOr(0.f), 3.5f);
    for (int i = 5; i < 10; ++i)
        EXPECT_EQ(found["key" + std::to_string(i)].GetOr(std::string("?")), texts[i]) << texts[i];
}

TEST(DialogueFile, HiddenOptionsAreNotCounted) {
    DialogueGame game;
    Json file = SmallDialogue("1? who|a > 2|b > 3 \n 2 A \n 3 B");
    file.Set("pd_0_com_1visible", false);
    game.Begin(file);
    // Comment 0 is the question, 1 is the hidden "a" and 2 is "b". Index 1 counts visible options
    // only and so means "b", which leads to node 3.
    KD::nodeData->commentIndex = 1;
    EXPECT_EQ(KD::GetNext(false, false)->nodeID, 3);
    KD::Next();
    EXPECT_EQ(game.Take(), "who B");
    KD::EndDialogue();

    file.Set("pd_0_com_0visible", false);
    file.Set("pd_0_com_2visible", false);
    // Gives the question itself a way to position 1, which is node 2.
    file.Set("pd_0_com_0oAns", 1);
    game.Begin(file);
    KD::Next();
    EXPECT_EQ(game.Take(), "- A") << "all hidden: the first one's way";
}

TEST(DialogueFile, DamagedOnesAreRefused) {
    DialogueGame game;
    struct Case {
        const char* key;
        Json value;
        const char* problem;
    };
    // The file below has two spoken nodes at positions 0 and 1 and one action, so 2 is the first
    // invalid position for pd_0_com_0oAns and 1 for pd_0_com_0oAct. 9000000000000 does not fit
    // into 32 bits and must still be refused as a count.
    const Case cases[] = {
        {"playerDiags", "2", "another type"},
        {"playerDiags", 2000000000, "counts more"},
        {"playerDiags", -1, "counts more"},
        {"playerDiags", 3, "'pd_ID_2' is missing"},
        {"actionNodes", 9000000000000, "counts more"},
        {"pd_comSize_0", 5000, "counts more"},
        {"pd_comSize_1", 2, "'pd_1_com_1iSet' is missing"},
        {"pd_vars1", 1, "'pd_varKey_1_0' is missing"},
        {"pd_ID_0", Json(), "'pd_ID_0' is missing"},
        {"pd_isp_0", 1, "another type"},
        {"pd_0_com_0oAns", 2, "position 2 of 2"},
        {"pd_0_com_0oAns", -7, "position -7 of 2"},
        {"pd_0_com_0oAct", 1, "position 1 of 1"},
        {"pd_0_com_0iSet", 8, "position 8 of 2"},
        {"ac_oSet_0", 99, "position 99 of 2"},
        {"ac_pFloat_0", true, "another type"},
    };
    for (const Case& c : cases) {
        // A fresh file for each case, so that each has exactly one damage and can report only
        // that.
        Json file = SmallDialogue("1 a > 2 \n 2 b > !3 \n !3 door.Call");
        file.Set(c.key, c.value);
        game.ExpectError(c.problem);
        game.ExpectError("Failed to load 'small'");
        EXPECT_FALSE(game.Begin(file)) << c.key;
        EXPECT_FALSE(KD::isActive) << c.key;
    }
    game.ExpectError("not a dialogue");
    game.ExpectError("Failed to load 'small'");
    EXPECT_FALSE(game.Begin(Json(Json::List{})));
    game.ExpectError("Start point not found");
    Json file = SmallDialogue("1 a");
    file.Set("startPoint", 2);
    EXPECT_FALSE(game.Begin(file));
    EXPECT_TRUE(game.Begin("1 a")) << "none of them stands in the way";

    // The dialogue begun just above is still active, so this refusal has nothing to do with the
    // file.
    game.ExpectError("You forgot to call 'EndDialogue()'");
    EXPECT_FALSE(game.Begin("1 b"));
    EXPECT_TRUE(KD::isActive) << "the former one goes on";
}

// A fuzz test.
TEST(DialogueFile, NoDamageCrashesOrHangsTheGame) {
    DialogueGame game;
    SceneObject::Create("door")->AddComponent<HookLog>();
    // The action steps on while it is itself being carried out, so nested calls of KD::Next are
    // tried as well.
    HookLog::actions["door.Call"] = KD::Next;
    // The nodes form loops, such as 1, 2, 3, 4 and back to 1, so an undamaged file need not come
    // to an end by itself.
    const Json whole = SmallDialogue(R"(1 one|two > !2
        !2 door.Call wait goto=4 > 3
        3? who|cat > 4|dog > !5|nobody
        4 miaow > 1
        !5 door.Call > !6
        !6 bell.Call > 3)");
    const Json numbers[] = {-2, -1, 0, 1, 2, 3, 5, 2000000000};
    const Json others[] = {1.5, true, false, "", "door", Json(), Json::List{}};
    // A fixed seed gives the same files on every run, so a failure can be repeated.
    Random::Seed(7);
    Random& random = Random::Shared();
    int begun = 0;
    for (int i = 0; i < 3000; ++i) {
        Json file = whole;
        for (int change = random.Range(1, 5); change > 0; --change) {
            // Key and value are picked from the undamaged file, so a second change to a key still
            // goes by its original type. Whole numbers are replaced by another number from the
            // list, while other values change only one time in five.
            const auto& [key, value] =
                (*whole.AsObject())[size_t(random.Range(0, int(whole.AsObject()->size())))];
            if (value.AsInt())
                file.Set(key, numbers[random.Range(0, int(std::size(numbers)))]);
            else if (random.Range(0, 5) == 0)
                file.Set(key, others[random.Range(0, int(std::size(others)))]);
        }
        begun += game.Begin(file);
        // The limit ends files that loop. The index may be -1 or lie beyond the options, since a
        // wrong choice must not crash either.
        for (int step = 0; step < 12 && KD::isActive; ++step) {
            KD::nodeData->commentIndex = random.Range(-1, 4);
            KD::GetNext(true, false);
            KD::Next();
        }
        KD::EndDialogue();
        Log::Clear();  // what is wrong with each does not matter here
    }
    // The actions are shared by all HookLog objects and would otherwise stay in place for later
    // tests.
    HookLog::actions.clear();
    // Out of 3000 files more than a tenth must begin and more than a tenth must be refused.
    // Otherwise the damage would be too heavy to test playing or too light to test refusal.
    EXPECT_GT(begun, 300);
    EXPECT_LT(begun, 2700);
}
