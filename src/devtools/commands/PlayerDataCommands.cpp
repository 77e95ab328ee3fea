#include "backend/FirebaseManager.h"
#include "characters/Character.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "devtools/DebugConsole.h"
#include "devtools/commands/Commands.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "story/managers/ChapterManager.h"

using enum BoosterType;

// ---- What the commands do, to be named in the table

template <CurrencyType type, int value>
static void Add() {
    G::Player().AddCurrencyValue(type, value);
}

template <CurrencyType type>
static void Empty() {
    G::Player().AddCurrencyValue(type, -G::Player().GetCurrencyValue(type));
}

template <BoosterType type, int value>
static void AddBooster() {
    Booster& booster = *G::BoosterManager().GetBooster(type);
    booster.SetAmount(std::max(booster.amount() + value, 0));
    G::StatusBar()->UpdateUI();
}

template <BoosterType type>
static void ResetBooster() {
    G::BoosterManager().GetBooster(type)->SetAmount(0);
    G::StatusBar()->UpdateUI();
}

template <BoosterType type, int seconds>
static void GiveUnlimited() {
    RewardFactory::CreateReward(RewardType::UnlimitedBooster, EnumName(type), seconds)->FetchReward();
    G::Popup()->ShowUnlimitedRewardTimer();
}

static void CheckStatus() {
    const Chapter* chapter = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
    if (!chapter) return;
    CDebug::LogNotice("Characters : ", chapter->Characters.size());
    for (const Character* character : chapter->Characters)
        CDebug::LogNotice("Char : ", character->Name(), ", JustUnlocked : ", character->JustUnlocked);
}

static std::string NameCheckStatus() {
    const Chapter* chapter = G::Chapter().GetChapter(2010101);
    return "Check Status (" + (chapter ? CDebug::Join("FirstLoad : ", chapter->FirstLoad()) : "NULL") + ")";
}

// ---- The commands

void AddPlayerDataCommands(DebugConsole& console) {
    using enum CurrencyType;
    constexpr DebugCategory player = DebugCategory::PlayerData, tools = DebugCategory::Utility;
    constexpr int all = DebugConsole::BasicAndAdvanced, advanced = DebugConsole::OnlyAdvanced;
    const DebugCommand commands[] = {
        {"Reset Cash", player, all, Empty<Money>},
        {"Reset Vivuziv", player, all, Empty<Vivuziv>},
        {"Reset Key", player, all, Empty<Key>},
        {"Reset Free Key", player, all, Empty<FreeKey>},
        {"add key +1", player, all, Add<Key, 1>},
        {"sub key -1", player, all, Add<Key, -1>},
        {"add free key +1", player, all, Add<FreeKey, 1>},
        {"sub free key -1", player, all, Add<FreeKey, -1>},
        {"CheckLevel", player, advanced, [] { G::Player().CheckLevel(); }},
        {"Check Status", player, advanced, CheckStatus},
        {"Sub 5 Cash", player, all, Add<Money, -5>},
        {"Add 3 Cash", player, all, Add<Money, 3>},
        {"Add 50 Cash", player, all, Add<Money, 50>},
        {"Add 500 Cash", player, all, Add<Money, 500>},
        {"Add 10000 Cash", player, all, Add<Money, 10000>},
        {"reset key", player, advanced, Empty<Key>},
        {"add key +5", player, all, Add<Key, 5>},
        {"Add 50 Vivuziv", player, all, Add<Vivuziv, 50>},
        {"Add 100 Exp", player, advanced, Add<Exp, 100>},
        {"Add 500 Exp", player, advanced, Add<Exp, 500>},
        {"Add 34000 Exp", player, advanced, Add<Exp, 34000>},
        {"Add 1000000 Exp", player, advanced, Add<Exp, 1000000>},
        {"add BoosterType.hintSuperGoggle +1", player, all, AddBooster<hintSuperGoggle, 1>},
        {"add BoosterType.hintSuperGoggle -1", player, all, AddBooster<hintSuperGoggle, -1>},
        {"add BoosterType.objectProcessingSpeedUp +1", player, all, AddBooster<objectProcessingSpeedUp, 1>},
        {"add BoosterType.objectProcessingSpeedUp -1", player, all, AddBooster<objectProcessingSpeedUp, -1>},
        {"add BoosterType.doubleCash +1", player, all, AddBooster<doubleCash, 1>},
        {"add BoosterType.doubleCash -1", player, all, AddBooster<doubleCash, -1>},
        {"Quit Application", tools, advanced, [] { G::Engine()->Quit("Test Quit"); }},
        {"Restart Application", tools, advanced, [] { G::Engine()->Restart("Test Restart"); }},
        {"Test Subscriber", tools, advanced,
         [] { G::EventQueue().CallEvent(FirebaseManager::StaticClass(), "Test Subscribe"); }},
        {"Add Vivuziv +1", player, advanced, Add<Vivuziv, 1>},
        {"Add Vivuziv 10", player, advanced, Add<Vivuziv, 10>},
        {"Add Vivuziv 100", player, all, Add<Vivuziv, 100>},
        {"Add Life 1", player, all, AddBooster<lifes, 1>},
        {"Reset Life", player, all, ResetBooster<lifes>},
        {"Give Unlimited Life 10mins", player, all, GiveUnlimited<lifes, 600>},
        {"Reset Unlimited Life", player, all, GiveUnlimited<lifes, 0>},
        {"Add Hint 1", player, all, AddBooster<hintTorchlight, 1>},
        {"Reset Hint", player, all, ResetBooster<hintTorchlight>},
        {"Give Unlimited Hint 10mins", player, all, GiveUnlimited<hintTorchlight, 600>},
        {"Reset Unlimited Hint", player, all, GiveUnlimited<hintTorchlight, 0>},
        {"Give Unlimited SuperGoggle 30secs", player, all, GiveUnlimited<hintSuperGoggle, 30>},
        {"Give Unlimited ProcessingSpeedUp 30secs", player, all, GiveUnlimited<objectProcessingSpeedUp, 30>},
        {"Give Unlimited doubleCash 30secs", player, all, GiveUnlimited<doubleCash, 30>},
        {"Sub Vivuziv -10", player, advanced, Add<Vivuziv, -10>},
        {"Add 3 FreeVivUziv", player, advanced, Add<FreeVivuziv, 3>},
        {"Subs 2 FreeVivUziv", player, advanced, Add<FreeVivuziv, -2>},
        {"Firebase Delete Account", player, advanced, [] { G::Firebase().DeleteAccount(); }},
    };
    console.AddCommands(commands);
    console.SetUpdateLabel("Check Status", player, NameCheckStatus);
}
