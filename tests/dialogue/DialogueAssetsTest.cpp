/*
 * Checks which speakers, pictures, sounds and templates LoadingDataFromKELD gathers from a parsed
 * dialogue. Both tests feed it the same text; the second also varies the choice saved in the
 * current chapter, which the method reads besides its arguments.
 */
#include <gtest/gtest.h>

#include "dialogue/runtime/DialogueManager.h"
#include "support/StoryGame.h"

namespace {

const char* file = R"({
    "playerDiags": 2, "actionNodes": 5, "startPoint": 0,
    "pd_comSize_0": 1, "pd_pTag_0": "Wren-1", "pd_sprite_0": "Characters/Wren/wren-calm.png",
    "pd_0_com_0text": "Good evening", "pd_0_com_0sprite": "wren-calm.png", "pd_0_com_0audio": "Voices/evening.ogg",
    "pd_comSize_1": 0, "pd_pTag_1": "Narrative", "pd_vars1": 1, "pd_varKey_1_0": "background", "pd_var_1_0": "hall",
    "ac_meth_0": "UI_ChangeBackground", "ac_pString_0": "street",
    "ac_meth_1": "PlaySFX", "ac_pString_1": "page turn # 0.5",
    "ac_meth_2": "ShowPrefab", "ac_varKey_2_0": "name1", "ac_var_2_0": "Rain", "ac_varKey_2_1": "time", "ac_var_2_1": "3",
    "ac_meth_3": "Wait", "ac_pString_3": "nothing", "ac_pSprite_3": "ghost.png"
})";

}  // namespace

TEST(DialogueAssets, AreFoundWhereverAuthorsNameThem) {
    TestGame game;
    DialogueAssets assets = DialogueManager::LoadingDataFromKELD(Json::Parse(file));
    EXPECT_EQ(assets.speakers, std::vector<std::string>{"Wren-1"});
    // Pictures of the action nodes come before those of the spoken nodes. Folder and extension are
    // cut, so "Characters/Wren/wren-calm.png" and "wren-calm.png" count once.
    EXPECT_EQ(assets.pictures, (std::vector<std::string>{"street", "ghost", "wren-calm", "hall"}));
    EXPECT_EQ(assets.sounds, (std::vector<std::string>{"pageturn", "evening"}));
    EXPECT_EQ(assets.templates, std::vector<std::string>{"Rain"});
}

TEST(DialogueAssets, BringTheCharacterThatThePlayerChose) {
    StoryGame game;
    game.AddEpisode(10101, {StoryGame::First});
    game.Begin();
    G::Chapter().SetCurrentChapter(game.At(StoryGame::First));
    struct Case {
        const char* expression;
        int chosen;
        const char* portrait;  // that comes besides
    };
    // A portrait is added only if the number chosen belongs to the second name and the dialogue
    // shows one of the two. "Wren-1,Iris-5" with 5 swaps them, so Wren's calm picture brings
    // Iris's; with 1 nothing is swapped. Ansel does not occur in the file, and names without
    // numbers match nothing.
    for (const Case& c : {Case{"", 5, "hall"},
                          {"Wren-1,Iris-5", 5, "iris-calm"},
                          {"Iris-5,Wren-1", 1, "iris-calm"},
                          {"Wren-1,Iris-5", 1, "hall"},
                          {"Ansel-4,Iris-5", 5, "hall"},
                          {"Wren,Iris", 5, "hall"}}) {
        game.At(StoryGame::First)->Save().MirrorExpression = c.expression;
        game.At(StoryGame::First)->Save().CharacterOptionID = c.chosen;
        DialogueAssets assets = DialogueManager::LoadingDataFromKELD(Json::Parse(file));
        EXPECT_EQ(assets.pictures[3], c.portrait) << c.expression << " " << c.chosen;
        // With true as the second argument the saved choice has no effect, whatever the case.
        EXPECT_EQ(DialogueManager::LoadingDataFromKELD(Json::Parse(file), true).pictures[3], "hall");
    }
}
