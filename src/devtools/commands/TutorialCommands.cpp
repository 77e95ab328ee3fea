/*
 * Fills the debug console with two groups of entries: commands that bring up rare popups or undo
 * the saved state that holds them back, and buttons that make tutorials appear again.
 * AddTestingCommands hands its whole table to the console in one call, while AddTutorialCommands
 * walks the static tutorialCommands table and adds a button for each row. A tutorial row joins a
 * label and a list of types with the function that handles them. The work is done on the live
 * managers and save data reached through G, at the moment an entry is used.
 */
#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ODateTime.h"
#include "devtools/commands/Commands.h"
#include "economy/missions/PlayerMissionManager.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "story/managers/ChapterManager.h"

// ---- Popups that come rarely, and what keeps them from coming

static void ResetDailyLogin() {
    // Two separate places remember the daily login: this flag in the player's save and the
    // progress of the mission. Both are put back here, but no popup is opened; "Show daily login"
    // does that.
    G::Player().Save().IsFirstDailyLogin = true;
    G::PlayerMission().ResetMissions(G::PlayerMission().GetDailyLoginMission());
}

static void CompleteLevel() {
    // Acts on the chapter that the UI holds as current and marks a single level, the one that
    // GetLatestLevel returns. The result is used without a check, so the command is meant for a
    // moment when such a chapter is open.
    G::Data().UserData->GetLatestLevel(G::UI()->currentChapterID)->ChallengeCompleted = true;
}

static void AskToLeave() {
    PopupData popup;
    popup.type = PopupType::Confirmation;
    popup.sDescription = "UIDialogue_Exit_Desc";
    popup.sOptionYES = "UIDialogue_Exit_Yes";
    popup.sOptionNO = "UIDialogue_Exit_No";
    // Both answers only write a log line, so the question can be tried without anything being
    // closed.
    popup.callbackAccept = [] { Log::Info("Accept"); };
    popup.callbackCancel = [] { Log::Info("Cancel"); };
    G::Popup()->AddPopup(popup);
}

static void ResetOneTimeOffers() {
    // Goes by the currency type alone: items paid for in another way keep their state, and without
    // a matching item the loop does nothing.
    for (GameItem* item : G::GameItem().GetGameItemByCurrencyType(CurrencyType::OneTimeOffer)) item->Reset();
}

static void ShowFirstShard() {
    const auto& shards = G::GameDB().DB->Shards;
    // Calling front() on an empty vector is undefined, so a database without shards shows nothing.
    // Otherwise it is the first shard in the list, whether or not the player has it.
    if (!shards.empty()) G::Popup()->ShowPlayShardPopup(shards.front());
}

void AddTestingCommands(DebugConsole& console) {
    using enum DebugCategory;
    // None of the functions in this table captures anything. Each looks up its manager through G
    // when the command is run, so the table can be registered before there is a save to change or
    // a popup manager to ask.
    const DebugCommand commands[] = {
        {"NFT wallet connect", Testing, All, [] { G::User().Save().NFTWalletConnected = true; }},
        {"NFT wallet disconnect", Testing, All, [] { G::User().Save().NFTWalletConnected = false; }},
        {"Reset HO Result Double Cash", Testing, All,
         [] { G::Player().Save().ChallengeDoubleCashReadyAt = ODateTime::Epoch.ticks; }},
        {"Reset all daily login", Testing, All, ResetDailyLogin},
        {"Show daily login", Testing, All, [] { G::Popup()->ShowDailyLoginPopup({}); }},
        {"Game Hidden Object complete level", Testing, All, CompleteLevel},
        {"Show Popup Notification Banner", Testing, All,
         [] {
             G::Popup()->ShowNotificationBanner("String-UI-Popup", "UIPopupNotificationBanner_GetInventory",
                                                {5, "icon", "s"});
         }},
        {"Show Popup Not Enough Currency", Testing, All,
         [] { G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Vivuziv); }},
        {"Show Popup Confirmation Vivuziv", Testing, All, AskToLeave},
        {"Reset UserName", Testing, All, [] { G::User().Save().DisplayName.clear(); }},
        {"Reset One Time Offer", Testing, All, ResetOneTimeOffers},
        {"Show Shard Popup", Testing, All, ShowFirstShard},
    };
    console.AddCommands(commands);
}

// ---- Tutorials that shall be shown again

using enum TutorialType;
using TutorialTypes = std::vector<TutorialType>;

static void Reset(const TutorialTypes& types) {
    // A type for which the manager returns null is passed over, and the rest of the list is still
    // reset. A row may therefore name types that have no tutorial at present.
    for (TutorialType type : types)
        if (Tutorial* tutorial = G::Tutorial().GetTutorial(type)) tutorial->Reset();
}

static void Show(const TutorialTypes& types) {
    // Resets the whole list but opens only its first type. The reset goes first, so that what an
    // earlier showing left behind is cleared when the tutorial opens. The list must not be empty
    // because of front(); the rows that use this name one type each.
    Reset(types);
    G::Popup()->ShowTutorial(types.front());
}

// Beyond resetting the tutorials, it changes the player's progress: one more of both keys, and
// chapter one locked again. Rows whose tutorials do not depend on that state should keep the plain
// Reset.
static void ResetWayToGames(const TutorialTypes& types) {
    // The keys are added to what the player has, not set to a number: starting from 0, three
    // presses leave 3 of each.
    ++G::Player().Save().PlatinumKey;
    ++G::Player().Save().Key;
    Reset(types);
    // Both flags are cleared together, so the story part and the HO part of the chapter are locked
    // alike. Without a save for chapter one only this step is skipped; the keys and the resets
    // above have already taken effect.
    if (auto chapter = G::Chapter().GetChapterSave(ChapterManager::ChapterOneID))
        chapter->Unlocked = chapter->HOUnlocked = false;
}

// A row may stop after its types, in which case act keeps its default, Reset. A third entry such
// as Show or ResetWayToGames replaces it, so a new kind of button needs only a function with the
// same signature.
static const struct {
    const char* label;
    // Handed to act as a whole. The order matters only for Show, which opens the first one.
    TutorialTypes types;
    void (*act)(const TutorialTypes&) = Reset;
} tutorialCommands[] = {
    {"Reset Tutorial No Hint", {Tutorial_HO_No_Hint}},
    {"Reset Tutorial No Lives", {Tutorial_HOPopup_No_Lives}},
    {"Reset Tutorial Chest Reward Introduction", {Tutorial_ChestReward_Introduction}},
    {"Reset Tutorial Chest Reward Collect Key",
     {Tutorial_ChestReward_Collect_Key, Tutorial_ChestReward_Show_Key, Tutorial_ChestReward_Show_Shard_1,
      Tutorial_ChestReward_Show_Shard_2}},
    {"Reset Tutorial Chapter Menu", {Tutorial_MainMenu_ChapterMenu}},
    {"Reset Tutorial Main Menu Mirevale Popup",
     {Tutorial_MainMenu_StoryPopup_1, Tutorial_MainMenu_StoryPopup_2, Tutorial_MainMenu_StoryPopup_3,
      Tutorial_MainMenu_GamesPopup_1, Tutorial_MainMenu_GamesPopup_2, Tutorial_MainMenu_GamesPopup_3,
      Tutorial_MainMenu_GamesPopup_4},
     ResetWayToGames},
    {"Reset Tutorial_Complete_PreviousChapter",
     {Tutorial_Complete_PreviousChapter_1, Tutorial_Complete_PreviousChapter_2}},
    {"Reset Tutorial Main Menu Introduction", {Tutorial_MainMenu_Introduction}},
    {"Reset Tutorial Tech Upgrade Introduction",
     {Tutorial_TechUpgrade_Introduction, TutorialHO_4, TutorialHO_5, TutorialHO_6}},
    {"Reset Tutorial Tech Upgrade Drone",
     {Tutorial_HO_Result_DronesUpgrade, Tutorial_TechUpgrade_Drone_Introduction, Tutorial_TechUpgrade_Drone,
      Tutorial_TechUpgrade_Drone_Completed}},
    {"Reset Tutorial Tech Upgrade Abilities",
     {Tutorial_HO_Result_AbilitiesUpgrade, Tutorial_TechUpgrade_Commander_Introduction,
      Tutorial_TechUpgrade_Ability_ExtraTime, Tutorial_TechUpgrade_Ability_ExtraTime_Completed}},
    {"Reset Tutorial HO Introduction",
     {Tutorial_HO_Introduction_1, Tutorial_HO_Introduction_2, Tutorial_HO_Introduction_3,
      Tutorial_HO_Introduction_4, Tutorial_HO_Introduction_5, Tutorial_HO_Introduction_6}},
    {"Reset Tutorial Booster Popup Minigame Super Goggle",
     {Tutorial_HOPopup_Boost_SuperGoggle, Tutorial_HOPopup_Boost_SuperGoggle_1}},
    {"Reset Tutorial Booster Popup Minigame Processing Speed",
     {Tutorial_HOPopup_Boost_ProcessingSpeed, Tutorial_HOPopup_Boost_ProcessingSpeed_1}},
    {"Reset Tutorial Booster Popup Minigame Double Cash",
     {Tutorial_HOPopup_Boost_DoubleCash, Tutorial_HOPopup_Boost_DoubleCash_1}},
    {"Reset Tutorial Booster in HO Game Super Goggle", {Tutorial_HO_Boost_SuperGoggle}},
    {"Reset Tutorial Booster in HO Game Processing Speed", {Tutorial_HO_Boost_ProcessingSpeed}},
    {"Reset Tutorial Booster in HO Game Double Cash", {Tutorial_HO_Boost_DoubleCash}},
    {"Reset Tutorial Booster in HO Game Instant Processing",
     {Tutorial_HO_Boost_Instant_Processing, Tutorial_HO_Boost_Instant_Processing_1,
      Tutorial_HO_Boost_Instant_Processing_2}},
    {"Reset Tutorial Booster in HO Game Reset Conveyorbelt Timer",
     {Tutorial_HO_Boost_Reset_Conveyorbelt_Timer, Tutorial_HO_Boost_Reset_Conveyorbelt_Timer_1,
      Tutorial_HO_Boost_Reset_Conveyorbelt_Timer_2}},
    {"Reset Tutorial Booster in HO Game Time Freeze",
     {Tutorial_HO_Boost_Time_Freeze, Tutorial_HO_Boost_Time_Freeze_1, Tutorial_HO_Boost_Time_Freeze_2}},
    {"Reset Tutorial Drone in HO Game",
     {Tutorial_HO_Drone_1_1, Tutorial_HO_Drone_1_2, Tutorial_HO_Drone_1_2_1, Tutorial_HO_Drone_1_3,
      Tutorial_HO_Drone_1_3_1, Tutorial_HO_Drone_1_4, Tutorial_HO_Drone_1_5, Tutorial_HO_Drone_1_6,
      Tutorial_HO_Drone_1_7}},
    {"Reset Tutorial Drone 2 in HO Game",
     {Tutorial_HO_Drone_2_1, Tutorial_HO_Drone_2_2, Tutorial_HO_Drone_2_3, Tutorial_HO_Drone_2_4}},
    {"Reset Tutorial Drone 3 in HO Game",
     {Tutorial_HO_Drone_3_1, Tutorial_HO_Drone_3_2, Tutorial_HO_Drone_3_3, Tutorial_HO_Drone_3_4}},
    {"Reset Tutorial HO Result",
     {Tutorial_HOResult_LevelMenu, Tutorial_HOResult_ButtonReplay, Tutorial_HOResult_NextLevel}},
    {"Show Tutorial TutorialStory_PreStoryRate", {TutorialStory_PreStoryRate}, Show},
    {"Show Tutorial TutorialMain_PreAvatar", {TutorialMain_PreAvatar}, Show},
    {"Reset Tutorial Play Hidden Object", {Tutorial_MainMenu_PlayHiddenObject}},
    {"Reset Tutorial Dialogue Show Menu", {TutorialDialogue_ShowMenu}},
    {"Reset Tutorial Dialogue Chapter haven't unlocked", {Tutorial_MainMenu_NeedPlayPreviousChapter}},
    {"Reset Tutorial Dialogue Choice Timer", {TutorialDialogue_ChoiceTimer}},
    {"Reset Tutorial HOPopup Objective",
     {Tutorial_HOPopup_Objective_1_1, Tutorial_HOPopup_Objective_1_2, Tutorial_HOPopup_Objective_1_3}},
    {"Reset Tutorial Popup Collect Shard", {Tutorial_Popup_Collect_Shard}},
    {"Reset Tutorial Play Shard Notification", {Tutorial_MainMenu_PlayShardNotification}},
};

void AddTutorialCommands(DebugConsole& console) {
    // Each lambda keeps a reference to its row instead of a copy. This works because
    // tutorialCommands has static storage and is still there when a button is pressed much later;
    // with a table local to this function the references would dangle.
    for (const auto& command : tutorialCommands)
        console.AddButton(
            command.label, [&command] { command.act(command.types); }, DebugCategory::Tutorial, All);
}
