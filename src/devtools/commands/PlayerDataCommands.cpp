/*
 * Gives the console its buttons for currencies, boosters, lives, hints and a few checks on the
 * player. The commands are rows of one table, each with a name, a category, a mode and a function
 * without arguments. To fit that last column, the templates take the currency or booster and the
 * amount as template arguments, so every row can name a ready-made function. Currencies change
 * through AddCurrencyValue, booster amounts through SetAmount, and unlimited boosters through a
 * reward that is fetched at once.
 */
#include "backend/FirebaseManager.h"
#include "characters/Character.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "devtools/commands/Commands.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/ChapterManager.h"

using enum BoosterType;

// ---- What the commands do, to be named in the table

template <CurrencyType type, int value>
static void Add() {
    // The value is passed on unchanged, so a negative one subtracts: Add<Money, -5> takes away
    // five.
    G::Player().AddCurrencyValue(type, value);
}

template <CurrencyType type>
static void Empty() {
    // Empties the balance by adding its own negative, so 120 gets -120 and ends at 0. The reset
    // thus takes the same path as any other change of currency.
    G::Player().AddCurrencyValue(type, -G::Player().GetCurrencyValue(type));
}

template <BoosterType type, int value>
static void AddBooster() {
    Booster& booster = *G::BoosterManager().GetBooster(type);
    // Stops at zero: with 3 left, -1 gives 2, and with none left, max(-1, 0) keeps it at 0.
    booster.SetAmount(std::max(booster.amount() + value, 0));
}

// The status bar shows lives and torches.
template <BoosterType type>
static void AddStock() {
    AddBooster<type, 1>();
    // Comes after the change, so that the panel is redrawn with the new amount.
    G::UI()->UpdatePanelStatusPlayer();
}

template <BoosterType type>
static void ResetStock() {
    G::BoosterManager().GetBooster(type)->SetAmount(0);
    G::UI()->UpdatePanelStatusPlayer();
}

template <BoosterType type, int seconds>
static void GiveUnlimited() {
    // The reward takes the booster as text, so renaming an enumerator changes what is passed here.
    // The "Reset Unlimited" rows use this same function with 0 seconds, and the ten-minute rows
    // with 600.
    RewardFactory::CreateReward(RewardType::UnlimitedBooster, EnumName(type), seconds)->FetchReward();
    G::Popup()->ShowUnlimitedRewardTimer();
}

static void CheckStatus() {
    const Chapter* chapter = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
    // Without the chapter there are no characters to list, so nothing is logged.
    if (!chapter) return;
    CDebug::LogNotice("Characters : ", chapter->Characters.size());
    for (const Character* character : chapter->Characters)
        CDebug::LogNotice("Char : ", character->Name(), ", JustUnlocked : ", character->JustUnlocked);
}

static std::string NameCheckStatus() {
    // Supplies the text of the Check Status button, looking the chapter up each time it is called.
    // If the chapter is not found, the label reads "Check Status (NULL)".
    const Chapter* chapter = G::Chapter().GetChapter(2010101);
    return "Check Status (" + (chapter ? CDebug::Join("FirstLoad : ", chapter->FirstLoad()) : "NULL") + ")";
}

// ---- The commands

void AddPlayerDataCommands(DebugConsole& console) {
    using enum CurrencyType;
    // Short names for the two categories, so that each row of the table stays on one line where it
    // can.
    constexpr DebugCategory player = DebugCategory::PlayerData, tools = DebugCategory::Utility;
    // Template instances and lambdas without captures can both stand in the last column. A new
    // amount needs only a new row, such as Add<Key, 10>, and no new function. Pass a negative
    // amount to AddBooster or Add to take away; AddStock always adds one.
    const DebugCommand commands[] = {
        {"Reset Cash", player, All, Empty<Money>},
        {"Reset Vivuziv", player, All, Empty<Vivuziv>},
        {"Reset Key", player, All, Empty<Key>},
        {"Reset Free Key", player, All, Empty<FreeKey>},
        {"add key +1", player, All, Add<Key, 1>},
        {"sub key -1", player, All, Add<Key, -1>},
        {"add free key +1", player, All, Add<FreeKey, 1>},
        {"sub free key -1", player, All, Add<FreeKey, -1>},
        {"CheckLevel", player, Advanced, [] { G::Player().CheckLevel(); }},
        {"Check Status", player, Advanced, CheckStatus},
        {"Sub 5 Cash", player, All, Add<Money, -5>},
        {"Add 3 Cash", player, All, Add<Money, 3>},
        {"Add 50 Cash", player, All, Add<Money, 50>},
        {"Add 500 Cash", player, All, Add<Money, 500>},
        {"Add 10000 Cash", player, All, Add<Money, 10000>},
        {"reset key", player, Advanced, Empty<Key>},
        {"add key +5", player, All, Add<Key, 5>},
        {"Add 50 Vivuziv", player, All, Add<Vivuziv, 50>},
        {"Add 100 Exp", player, Advanced, Add<Exp, 100>},
        {"Add 500 Exp", player, Advanced, Add<Exp, 500>},
        {"Add 34000 Exp", player, Advanced, Add<Exp, 34000>},
        {"Add 1000000 Exp", player, Advanced, Add<Exp, 1000000>},
        {"add BoosterType.hintSuperGoggle +1", player, All, AddBooster<hintSuperGoggle, 1>},
        {"add BoosterType.hintSuperGoggle -1", player, All, AddBooster<hintSuperGoggle, -1>},
        {"add BoosterType.objectProcessingSpeedUp +1", player, All, AddBooster<objectProcessingSpeedUp, 1>},
        {"add BoosterType.objectProcessingSpeedUp -1", player, All, AddBooster<objectProcessingSpeedUp, -1>},
        {"add BoosterType.doubleCash +1", player, All, AddBooster<doubleCash, 1>},
        {"add BoosterType.doubleCash -1", player, All, AddBooster<doubleCash, -1>},
        {"Quit Application", tools, Advanced, [] { G::Engine()->Quit("Test Quit"); }},
        {"Restart Application", tools, Advanced, [] { G::Engine()->Restart("Test Restart"); }},
        {"Test Subscriber", tools, Advanced,
         [] { G::EventQueue().CallEvent(FirebaseManager::StaticClass(), "Test Subscribe"); }},
        {"Add Vivuziv +1", player, Advanced, Add<Vivuziv, 1>},
        {"Add Vivuziv 10", player, Advanced, Add<Vivuziv, 10>},
        {"Add Vivuziv 100", player, All, Add<Vivuziv, 100>},
        {"Add Life 1", player, All, AddStock<lifes>},
        {"Reset Life", player, All, ResetStock<lifes>},
        {"Give Unlimited Life 10mins", player, All, GiveUnlimited<lifes, 600>},
        {"Reset Unlimited Life", player, All, GiveUnlimited<lifes, 0>},
        {"Add Hint 1", player, All, AddStock<hintTorchlight>},
        {"Reset Hint", player, All, ResetStock<hintTorchlight>},
        {"Give Unlimited Hint 10mins", player, All, GiveUnlimited<hintTorchlight, 600>},
        {"Reset Unlimited Hint", player, All, GiveUnlimited<hintTorchlight, 0>},
        {"Give Unlimited SuperGoggle 30secs", player, All, GiveUnlimited<hintSuperGoggle, 30>},
        {"Give Unlimited ProcessingSpeedUp 30secs", player, All, GiveUnlimited<objectProcessingSpeedUp, 30>},
        {"Give Unlimited doubleCash 30secs", player, All, GiveUnlimited<doubleCash, 30>},
        {"Sub Vivuziv -10", player, Advanced, Add<Vivuziv, -10>},
        {"Add 3 FreeVivUziv", player, Advanced, Add<FreeVivuziv, 3>},
        {"Subs 2 FreeVivUziv", player, Advanced, Add<FreeVivuziv, -2>},
        {"Firebase Delete Account", player, Advanced, [] { G::Firebase().DeleteAccount(); }},
    };
    console.AddCommands(commands);
    // Name and category repeat those of the row in the table, so a change to either there has to
    // be made here too. It follows AddCommands so that the button it relabels already exists.
    console.SetUpdateLabel("Check Status", player, NameCheckStatus);
}
