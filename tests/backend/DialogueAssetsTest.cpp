/*
 * Feeds one dialogue in its flat key format through the loader and checks which speakers,
 * pictures, sounds and templates are collected from it.
 */
#include <gtest/gtest.h>

#include "dialogue/runtime/DialogueManager.h"

TEST(DialogueAssets, AreFoundWhereverAuthorsNameThem) {
    DialogueAssets assets = DialogueManager::LoadingDataFromKELD(Json::Parse(R"({
        "playerDiags": 2,
        "pd_pTag_0": "Wren-1", "pd_sprite_0": "Characters/Wren/wren-calm.png",
        "pd_0_com_0text": "Good evening", "pd_0_com_0sprite": "wren-calm.png", "pd_0_com_0audio": "Voices/evening.ogg",
        "pd_pTag_1": "Narrative", "pd_vars1": 1, "pd_varKey_1_0": "background", "pd_var_1_0": "hall",
        "ac_meth_0": "UI_ChangeBackground", "ac_pString_0": "street",
        "ac_meth_1": "PlaySFX", "ac_pString_1": "page turn # 0.5",
        "ac_meth_2": "ShowPrefab", "ac_varKey_2_0": "name", "ac_var_2_0": "Rain", "ac_varKey_2_1": "time", "ac_var_2_1": "3",
        "ac_meth_3": "Wait", "ac_pString_3": "nothing", "ac_pSprite_3": "ghost.png", "ac_meth_4": 5
    })"));
    EXPECT_EQ(assets.speakers, std::vector<std::string>{"Wren-1"});
    // "wren-calm" is named twice, once with a folder, and listed once. "hall" comes from a
    // variable, "street" from an action's string and "ghost" from the sprite of an action that
    // shows no picture by its name.
    EXPECT_EQ(assets.pictures, (std::vector<std::string>{"wren-calm", "hall", "street", "ghost"}));
    // Spaces and the part from "#" on are dropped: "page turn # 0.5" gives "pageturn".
    EXPECT_EQ(assets.sounds, (std::vector<std::string>{"evening", "pageturn"}));
    EXPECT_EQ(assets.templates, std::vector<std::string>{"Rain"});
}
