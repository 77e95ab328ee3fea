/*
 * Checks how a dialogue is found by its bare name, be it in the content folder, in a bundle or in
 * the scene itself, and how it gets into KD. KELD_Assign::AssignNew comes first, then
 * KD::FetchDiagByName, then KD::BeginDialogue with the same component. The first two answer
 * through callbacks, so the tests let the game run until the answer is there. LocalConfig and the
 * chapter manager's subChapterFileName steer the search and are shared, so they have to be set
 * before a name is assigned.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/config/LocalConfig.h"
#include "core/records/db/GameDB.h"
#include "core/util/Util.h"
#include "dialogue/runtime/KD.h"
#include "dialogue/runtime/LocalDialogues.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "support/SmallDialogue.h"

namespace {

// "assigned fetched begun", as far as it got
std::string Begin(TestGame& game, KELD_Assign& assign, const std::string& file) {
    std::string steps;
    // Empty means no answer yet, which differs from an answer of false. A step that fails or never
    // answers ends the run with the steps reached before it, so a name that cannot be assigned
    // gives "".
    std::optional<bool> result;
    Callback<bool> onResult([&](bool success) { result = success; });
    assign.AssignNew(file, onResult);
    if (!game.RunUntil([&] { return result.has_value(); }) || !*result) return steps;
    steps = "assigned";
    // Earlier dialogues are dropped so that the check for exactly one entry below holds, and the
    // old answer is cleared so that the next wait does not end on it.
    KD::ResetDiags();
    result.reset();
    KD::FetchDiagByName(file, onResult);
    if (!game.RunUntil([&] { return result.has_value(); }) || !*result) return steps;
    steps += " fetched";
    if (KD::diags.size() == 1 && KD::diags[0]->name == file && KD::BeginDialogue(&assign)) steps += " begun";
    // Also called when beginning failed. A dialogue left active would make KD refuse the next one.
    KD::EndDialogue();
    return steps;
}

}  // namespace

TEST(DialogueFetch, FindsFilesThatCameWithTheProgram) {
    TestGame game;
    LocalConfig& config = LocalConfig::Instance();
    config.GameSettingList[0].IsUsingOnlineDialogue = false;
    Folders::Content() = game.folder;
    std::string text = SmallDialogue("1 a > !2 \n !2 door.Call start=3 \n 3 b").Write();
    // The folders follow different patterns, and the lookups below pass only the last part of each
    // path.
    for (const char* path : {"Prologue/prologue-shard-1", "Shards-UMBRELLA/s01-umbrella-shard",
                             "VRQ-001-Cat/s01-Cat-02", "VRQ-001-plain/plain"})
        Files::Write(game.folder / "texts/Dialogues" / (std::string(path) + ".json"), text);
    KELD_Assign& assign = *SceneObject::Create("scene")->AddComponent<KELD_Assign>();
    KD::spriteDatabase = {std::make_shared<Sprite>()};
    for (const char* name : {"prologue-shard-1", "s01-umbrella-shard", "s01-Cat-02", "plain"})
        EXPECT_EQ(Begin(game, assign, name), "assigned fetched begun") << name;
    EXPECT_EQ(assign.GetAssigned(), "plain");

    game.ExpectError("Dialogue not found!");
    // Not even the first step succeeds, and the component keeps the dialogue it had before.
    EXPECT_EQ(Begin(game, assign, "nowhere"), "");
    EXPECT_EQ(assign.assignedDialogue, "plain");

    // The component already holds "plain", so assigning it again keeps 3. Only the change to
    // another dialogue sets the value back to -1.
    assign.overrideStartNode = 3;
    Begin(game, assign, "plain");
    EXPECT_EQ(assign.overrideStartNode, 3) << "holds for later plays of the same dialogue";
    Begin(game, assign, "s01-Cat-02");
    EXPECT_EQ(assign.overrideStartNode, -1);

    Files::Write(game.folder / "texts/tries/mine.json", text);
    // The entry is relative to the texts folder and has no extension, yet the dialogue is asked
    // for by its last part, "mine".
    config.GameSettingList[0].TestChapterPath = {"tries/mine"};
    EXPECT_EQ(Begin(game, assign, "mine"), "assigned fetched begun");
    G::Chapter().subChapterFileName = "mine";
    EXPECT_EQ(Begin(game, assign, "mine"), "assigned fetched begun");
    G::Chapter().subChapterFileName = "plain";
    EXPECT_EQ(Begin(game, assign, "plain"), "assigned fetched begun") << "it leads to another file";
}

TEST(DialogueFetch, FindsFilesOfTheChapterInBundles) {
    PlayerGame game;
    game.StartAll();
    LocalConfig::Instance().isUsingRemoteConfig = false;
    LocalConfig::Instance().GameSettingList[0].IsUsingOnlineDialogue = true;
    Chapter* chapter = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
    G::Chapter().SetCurrentChapter(chapter);
    KELD_Assign& assign = *SceneObject::Create("scene")->AddComponent<KELD_Assign>();
    std::string part = chapter->SubChapters()[0]->DialogueFile(),
                shard = chapter->ShardSubChapters[0]->DialogueFile();
    // Adding a bool counts only the successes. Both requests are started before the game runs on,
    // so the test waits for 2 without relying on which one answers first.
    int successes = 0;
    Callback<bool> onResult([&](bool success) { successes += success; });
    assign.AssignNew(part, onResult);
    KD::FetchDiagByName(part, onResult);
    EXPECT_TRUE(game.RunUntil([&] { return successes == 2; }));
    EXPECT_EQ(KD::diags.at(0)->name, part);

    game.ExpectError("Dialogue not found!");
    assign.AssignNew(shard, onResult);
    EXPECT_EQ(successes, 2) << "a side story is no part of the chapter";
    // Once the side story is named as the file to play, the same call that has just failed
    // succeeds.
    G::Chapter().subChapterFileName = shard;
    assign.AssignNew(shard, onResult);
    EXPECT_TRUE(game.RunUntil([&] { return successes == 3; }));
}

TEST(DialogueFetch, TheWholeStoryCanBeTakenAlong) {
    PlayerGame game;
    game.StartAtHome();
    game.Tap("contentsButton");
    ASSERT_TRUE(game.Opens("UIPopupContents"));
    game.Run(1_s);
    // This one file stands for the whole download. It is deleted first, so finding it later proves
    // that it was fetched anew.
    std::string portrait = Util::GetPersistentDataPathProjectResources() + "/wren-calm";
    Files::Delete(portrait);
    game.Tap("wholeStory/buttonDownload");
    EXPECT_TRUE(game.IsShown("wholeStory/download"));
    game.Run(0.4_s);
    game.Tap("wholeStory/download/buttonStop");
    EXPECT_FALSE(game.IsShown("wholeStory/download"));
    // Time for anything still under way to arrive, which must not happen after the stop.
    game.Run(1_s);
    EXPECT_FALSE(Files::Exists(portrait)) << "it was stopped";

    // A part whose file is missing must not hold it up, nor whoever closes the page.
    G::GameDB().DB->SubChapters[0]->DialogueFile = "lost";
    game.ExpectError("Resource 'lost' not found");
    game.Tap("wholeStory/buttonDownload");
    game.Tap("UIPopupContents/buttonClose");
    // The page is closed by now, so the banner is the sign that the download has finished. The
    // larger limit leaves room for the whole story.
    EXPECT_TRUE(game.RunUntil([&] { return game.IsShown("UIPopupNotificationBanner"); }, 100_s));
    EXPECT_TRUE(Files::Exists(portrait));
}

TEST(DialogueFetch, ASceneMayHoldADialogueItself) {
    TestGame game;
    LocalConfig::Instance().GameSettingList[0].IsUsingOnlineDialogue = false;
    Folders::Content() = game.folder;
    Files::Write(game.folder / "texts/Dialogues/own.json", "{}");
    // The file of that name holds only "{}", so the nodes have to come from the component. The
    // links are positions and not IDs: comment "a" leads to action 0, which leads to position 1,
    // the node with ID 2 and the text "b". One Next goes all the way.
    game.Make(R"({"name": "scene", "KELD_Assign": {"preload": true, "assignedDialogue": "own", "startp": 1,
        "playerDiags": [{"ID": 1, "isPlayer": false, "comment": [{"text": "a", "outActionIndex": 0}]},
                        {"ID": 2, "comment": [{"text": "b"}]}],
        "actionNodes": [{"ID": 3, "gameObjectName": "door", "methodName": "Open", "outPlayerIndex": 1}]}})");
    auto& assign = game.Get<KELD_Assign>("scene");
    assign.diags = {"own"};
    assign.assignedIndex = 0;
    ASSERT_TRUE(KD::BeginDialogue(&assign));
    KD::Next();
    EXPECT_EQ(KD::nodeData->comments[0], "b");
}
