/*
 * Gives the console its buttons for saves, outside services, notifications, the story, the jukebox
 * and general tools. A press runs from a table row to a small function here, to a Tester method or
 * straight to a manager, and answers go to the log. AddToolCommands adds a first table, ten
 * inventory buttons made in a loop and a second table, then sets the labels that change. The
 * helpers that need a current chapter, episode, story or album do nothing when there is none. The
 * thread job and the network mode keep their state from one press to the next.
 */
#include "accounts/InboxManager.h"
#include "accounts/NotificationManager.h"
#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "accounts/invites/InviteManager.h"
#include "audio/SoundManager.h"
#include "audio/jukebox/MusicManager.h"
#include "backend/AssetBundleManager.h"
#include "backend/FirebaseManager.h"
#include "backend/NetworkManager.h"
#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "core/config/LocalConfig.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "core/engine/MainThread.h"
#include "core/engine/MainThreadJob.h"
#include "core/records/save/ConfigData.h"
#include "core/util/Util.h"
#include "devtools/ConsoleSettings.h"
#include "devtools/Tester.h"
#include "devtools/commands/Commands.h"
#include "economy/shop/UIPanelGameItemBundle.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/data/Preferences.h"
#include "platform/object/Lifecycle.h"
#include "platform/services/Services.h"
#include "saves/SaveDataManager.h"
#include "story/features/QuestionManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"
#include "ui/localization/LocalizationManager.h"

// ---- The game

static void ResetBundleOffers() {
    // Packs and single bundles are kept in separate lists, so both have to be walked for all
    // offers to be reset.
    for (const auto& pack : G::Data().UserData->GameItemBundlePacks) pack->Reset();
    for (const auto& bundle : G::Data().UserData->GameItemBundle) bundle->Reset();
}

static void LetBundleOfferReturn() {
    // The mark is held in two places, a flag on the panel and an integer in the save. Both are
    // cleared together, so that neither is left set when the other is not.
    G::Popup()->panelGameItemBundle()->isDisplayedOnce = false;
    G::Save().SetInteger("disable_game_item_bundle_panel_", 0);
}

static void GoToMainMenu() {
    // There may be no status bar at the moment of the press, in which case there are no panels of
    // its own to close.
    if (UIStatus* status = G::StatusBar()) status->CloseAllPanels();
    // When the target state is the core game, the way out is UnloadGameEngine, and the state
    // change below is skipped.
    if (G::UI()->targetStateMenu == StateMenu::CoreGameEngine)
        return G::CoreEngineLoader()->UnloadGameEngine();
    // The target must be set before ChangeState, which is given no argument to say where to go.
    G::UI()->targetStateMenu = StateMenu::home;
    G::UI()->ChangeState();
}

static void RestartWithOtherSave(bool isFound) {
    // Serves both ways of getting a save back: LoadFromCloud calls it with its outcome, and the
    // Restore row passes it the result directly. If no save was found, the game carries on without
    // a restart.
    if (isFound) G::Engine()->Restart(G::Localization().GetValue("UIPopupRestart_SaveDataFound"));
}

static void Crash() {
    // Reported before the throw, because nothing after the throw in this function would run.
    Services::Crashes().Report("Test Exception");
    throw std::runtime_error("test exception please ignore");
}

// ---- Services

static auto LogResponse(const char* title) {
    // The handler keeps only the pointer to the title, and the response may come after the caller
    // has returned. Pass a string literal or other text that lives long enough, not the buffer of
    // a temporary string.
    return [title](bool success, const APIResult& response) {
        CDebug::LogNotice(title, success, ", ", response.ResponseDesc);
    };
}

static void LoginAffiliate() {
    // The address is read from the console's settings on each press, so it can differ between
    // presses without a change to the code.
    G::User().LoginAffiliate(ConsoleSettings::Instance().AffiliateLoginEmail,
                             LogResponse("LOGIN SUCCESS : "));
}

static void RegisterAffiliate() {
    G::User().RegisterAffiliate("Test", "Tapfiliate", ConsoleSettings::Instance().AffiliateRegisterEmail,
                                LogResponse("SUCCESS : "));
}

static void ReceiveReferrer() {
    // The text is already percent-encoded, with %3D for = and %26 for &. A source of "abc" gives
    // utm_source%3Dabc%26utm_medium%3Dtapfiliate, which decodes to
    // utm_source=abc&utm_medium=tapfiliate. The source itself is inserted as it stands, so any
    // special characters in it must be encoded beforehand.
    G::EventQueue().CallEvent(
        "OnReceiveReferrer",
        {"utm_source%3D" + ConsoleSettings::Instance().ReferrerSource + "%26utm_medium%3Dtapfiliate"});
}

static void InviteFriends() {
    G::Invite().Invite(SocialAccountType::Facebook,
                       {"app004", "app005", "app006", "app007", "app08", "app09", "app10"});
}

static void CrashNative() {
    // Logged beforehand, since no line after the crash can be counted on. This button shares the
    // name "Test Crash" with the one that runs Crash; the category tells them apart, ThirdParty
    // here and None there.
    CDebug::LogNotice("Test Crash...");
    G::ThirdParty()->Native.TestCrash();
}

static void NotifySoon() {
    // The same number is used as the id and in both texts, so a notification seen on the device
    // can be matched to its request. An id of 42 has the title "title notification #42".
    int id = Util::Random(20, 100);
    G::Notification()->AddLocalNotification("title notification #" + ToString(id),
                                            "body notification " + ToString(id), 3_s, id);
    G::Notification()->GenerateLocalNotification();
}

static void NotifyTwice() {
    // Three requests share the id 99 and differ only in their delays of 10, 15 and 20 seconds.
    // They are all added before the single GenerateLocalNotification call, so the outcome shows
    // how requests with equal ids are treated.
    for (Seconds delay : {10_s, 15_s, 20_s})
        G::Notification()->AddLocalNotification("Notification #99", "Test Duplicate Local Notification...",
                                                delay, 99);
    G::Notification()->GenerateLocalNotification();
}

static void ShowRewardedAd() {
    G::ThirdParty()->Ads.ShowAdmobRewardedAd(
        [](AdsStatus status) { CDebug::LogNotice("[UIPopupNotEnoughCurrency].Ads Shown : ", status); });
}

// ---- The story

static void FinishEpisode() {
    // Calling front on an empty container is undefined, so the check has to come first.
    if (G::Episode().Episodes.empty()) return;
    // Takes the first episode in the list, whichever one is current. Each chapter is reset only
    // after TestCompleteChapter has finished it and logged its statistics, so the log still shows
    // the finished state.
    for (Chapter* chapter : G::Episode().Episodes.front()->Chapters()) {
        Tester::TestCompleteChapter(chapter->ID());
        chapter->Reset();
    }
}

static void CompleteChapter() {
    if (const Chapter* chapter = G::Chapter().CurrentChapter()) Tester::TestCompleteChapter(chapter->ID());
}

static void UnlockNextEpisode() {
    // Goes by ID, so from episode 1 it tries 2, and from 2 it tries 3, whatever number the button
    // shows. If no episode has the next ID, TestUnlockEpisode stops at its Exists check.
    if (const Episode* episode = G::Episode().CurrentEpisode()) Tester::TestUnlockEpisode(episode->ID() + 1);
}

static void StartNextStory() {
    // Adds one to the current story's ID in the same way, and TestStartStory checks that such a
    // story exists.
    if (const Story* story = G::Story().CurrentStory()) Tester::TestStartStory(story->ID() + 1);
}

static void UseHelp(const char* name, HelpItemType type) {
    // The help item is used while the arguments of the log call are worked out, so removing this
    // log line would remove the action as well.
    CDebug::LogNotice("Use ", name, " HelpItem : ", G::Question().UseHelpItem(type));
}

// ---- Tools

// Plays being offline, then being online, and so on.
static void SwitchNetwork() {
    // A reference, so the assignment below writes into the manager's own field. Any value other
    // than 1 becomes 1: starting from 0, presses give 1, 2, 1, 2.
    int& status = G::Network()->DebugStatus;
    status = status == 1 ? 2 : 1;
}

static void RunThreadJob() {
    // One job serves every press: it is created on the first one, and the static reference keeps
    // it for later ones.
    static Ref<MainThreadJob> runner;
    if (!runner) runner = MainThreadJob::CreateJob("TestJob", 3, false);
    runner->ExecuteAsync([](Action done) {
        // The log runs three seconds later, when the outer lambda has long returned, so done is
        // captured by value; a reference to it would dangle. Calling done at the end, not on
        // return from the outer lambda, is what signals that the work is over.
        auto log = [done] {
            CDebug::LogNotice("TESTING ThreadJob ................................");
            done();
        };
        MainThread::Instance()->ExecuteAsync(Action(log), 3_s);
    });
}

static void PlayMusic() {
    // The jukebox is halted before the sound manager starts its own track, so that the two do not
    // play over each other.
    G::Music().Pause();
    G::Music().Stop();
    G::Sound()->PlayBGM("deepanddark");
}

static void SwitchLanguage() {
    // Logged before the change, so the names appear in the language that is being left. Press
    // again to see them in the other one.
    CDebug::LogNotice("SubChapter_5_Name : ", G::Localization().GetValue("SubChapter_5_Name"), ", ",
                      G::Localization().GetValue("SubChapter_6_Name"));
    // Only EN leads to ID; any other setting leads back to EN. Repeated presses therefore settle
    // into switching between these two, whatever the language was at first.
    G::Localization().ChangeLanguage(G::Data().ConfigData->Lang == "EN" ? "ID" : "EN");
}

template <TutorialType type>
static void RepeatTutorial() {
    // The reset comes before the tutorial is shown, so that one already completed can be run
    // again. The type is a template argument because a row in the table needs a function without
    // parameters.
    if (Tutorial* tutorial = G::Tutorial().GetTutorial(type)) tutorial->Reset();
    G::Popup()->ShowTutorial(type, {}, [] { Log::Info("tutorial tested"); });
}

static void FetchNewsPicture() {
    CDebug::LogNotice("Fetch dedov");
    // The sprite arrives in the callback and may be null, in which case an empty name is logged.
    G::AssetBundle()->FetchSpriteAsync("newschar_dedov", [](std::shared_ptr<Sprite> sprite) {
        CDebug::LogNotice("Dedov Asset : ", sprite ? sprite->name : "");
    });
}

static void AddBoosters() {
    for (const auto& [type, booster] : G::BoosterManager().GetAllBooster()) {
        // Logs the amount from before the change: a booster logged with 4 holds 5 afterwards.
        CDebug::Log("BoosterManager ", type, " amount ", booster->amount());
        booster->SetAmount(booster->amount() + 1);
    }
}

static std::string NameRemoteConfig() {
    // Names what the next press will do, not the present state: while remote config is in use, the
    // label offers to disable it. The row flips the flag with ^= true, so the two texts alternate.
    return LocalConfig::Instance().isUsingRemoteConfig ? "Disable Remote Config" : "Enable Remote Config";
}

// ---- The jukebox

static void BuyAlbum() {
    MusicAlbum* album = G::Music().CurrentAlbum();
    if (!album) return;
    CDebug::LogNotice("Buy album : ", album->Name());
    // The purchase is made inside the log call, so this line is the action as well as its report.
    CDebug::LogNotice("result : ", G::Music().Buy(*album, false));
}

static void DescribeTrack() {
    const MusicAlbum* album = G::Music().CurrentAlbum();
    if (album)
        CDebug::LogNotice("Current Album : ", album->Name(), "[", album->Count(), ", ", album->Bought(),
                          "]\nCurrent Track : ", MusicAlbum::GenerateString(album->Current));
}

// Logs the command and returns the manager, so a row can do both in one expression. In the track
// rows the comma operator makes sure that the track has changed before Play is called; the album
// rows change the album without calling Play.
static MusicManager& Jukebox(const char* command) {
    CDebug::LogNotice(command);
    return G::Music();
}

// ---- All of them

void AddToolCommands(DebugConsole& console) {
    using enum DebugCategory;
    const DebugCommand first[] = {
        {"Test EasterEgg", None, Advanced, [] {}},
        {"Display ItemBundle", None, Advanced, [] { G::Popup()->panelGameItemBundle()->Show(); }},
        {"Reset ItemBundle", None, Advanced, ResetBundleOffers},
        {"Reset ItemBundle toggle", None, Advanced, LetBundleOfferReturn},
        {"Back To Main Menu", None, All, GoToMainMenu},
        {"Logout firebase", ThirdParty, Advanced, [] { G::Firebase().Logout(); }},
        {"Test Login Tapfiliate", Tapfiliate, Advanced, LoginAffiliate},
        {"Save to Cloud", CloudSave, Advanced, [] { G::Data().SaveToCloud(); }},
        {"Load from Cloud", CloudSave, Advanced, [] { G::Data().LoadFromCloud(RestartWithOtherSave); }},
        {"Backup", CloudSave, Advanced, [] { G::Data().Backup(); }},
        {"Restore", CloudSave, Advanced, [] { RestartWithOtherSave(G::Data().Restore()); }},
        {"Reset Inventory", Inventory, Advanced,
         [] {
             for (const auto& icon : G::Inventory().Inventories) icon->SetValue(0);
         }},
    };
    // Added before the loop, so that the ten inventory buttons come between the two tables.
    console.AddCommands(first);

    for (int id = 1; id <= 10; ++id) {
        // Serves both as part of the button's name and as the label's fallback text, so ID 3 gives
        // "Buy Inventory_3_Name".
        std::string name = "Inventory_" + ToString(id) + "_Name";
        // The ID is captured by value because the button is pressed long after this pass of the
        // loop has ended.
        auto buy = [id] { G::Inventory().BuyInventory(id, 0, CurrencyType::None, 1, true); };
        console.AddButton("Buy " + name, buy, Inventory, Advanced);
        // Looks the item up whenever the label is asked for, so the value shown follows purchases
        // and resets. The name given here has to be the same as in AddButton above.
        console.SetUpdateLabel("Buy " + name, Inventory, [id, name] {
            // The using enum above brings in a category called Inventory, which hides the class of
            // that name in this function. The leading :: reaches the class, and the same goes for
            // Trophy further down.
            const ::Inventory* icon = G::Inventory().GetInventory(id);
            return icon ? CDebug::Join("[", id, "]", icon->Name(), " : ", icon->Value()) : name;
        });
    }

    // A row's function takes no arguments, so Tester methods that need some are wrapped in lambdas
    // with fixed values, such as chapter 1010102 with a rate of 3, while those without are named
    // directly. TestSoundManager alone is called through the Tester instance. To try another ID,
    // change the number in the lambda and any number in the button's name.
    const DebugCommand rest[] = {
        {"Test Chapter Choice Result", Story, Advanced,
         [] {
             // Asks about the chapter whose ID the UI holds at the moment of the press, so the
             // answer depends on where the player is.
             CDebug::LogNotice("BestChoiceType : ",
                               G::Chapter().GetBestChoiceType(G::UI()->currentChapterID, 2));
         }},
        {"Test No Internet", Utility, Advanced, SwitchNetwork},
        {"Test Pause Game", Utility, Advanced,
         [] { G::Engine()->Paused() ? G::Engine()->StartEngine() : G::Engine()->PauseEngine(); }},
        {"Test ThreadJob", Utility, Advanced, RunThreadJob},
        {"Test Download Job", Utility, Advanced, Tester::TestDownloadJob},
        {"Test Download Asset", Utility, Advanced, Tester::TestDownloadAsset},
        {"Test Crash", ThirdParty, Advanced, CrashNative},
        {"Test Buy TimeTravel Item(2)", Story, Advanced, Tester::TestBuyTimeTravel},
        {"Test Activate TimeTravel Item(2)", Story, Advanced, Tester::TestActivateTimeTravel},
        {"Pause / UnPause", Utility, Advanced, [] { Lifecycle::RunPause(!G::Engine()->Paused()); }},
        {"Test Local Notification", LocalNotification, Advanced, NotifySoon},
        {"Test Duplicate Local Notification", LocalNotification, Advanced, NotifyTwice},
        {"Test Chapter Rate", Story, Advanced, [] { Tester::TestChapterRate(1010102, 3); }},
        {"Test Fetch Chapter Rate", Story, Advanced, [] { Tester::TestFetchChapterRate(1010102); }},
        {"Trophy 't1'", Trophy, Advanced,
         [] {
             // A trophy that is not found is logged as an empty line.
             const ::Trophy* trophy = G::Trophy().GetTrophy(2);
             CDebug::LogNotice(trophy ? trophy->ToString() : "");
         }},
        {"Test Inventory Conversion", Inventory, Advanced, Tester::TestInventoryConversion},
        {"Test TimeTravelReward(23)", Story, Advanced, Tester::TestReward},
        {"Test Register Tapfiliate", Tapfiliate, Advanced, RegisterAffiliate},
        {"Test SoundManager SFX", Utility, Advanced, [] { G::Sound()->PlaySFX("SFX/sfx002"); }},
        {"Test SoundManager BGM", Utility, Advanced, PlayMusic},
        {"Test Music Album Rate(1)", Utility, Advanced, [] { Tester::TestMusicAlbumRate(1, 3); }},
        {"Test Fetch Music Album Rate(1)", Utility, Advanced, [] { Tester::TestFetchMusicAlbumRate(1); }},
        {"Test SendInbox", TestInbox, Advanced, Tester::TestSendInbox},
        {"Test FetchInbox", TestInbox, Advanced, Tester::TestFetchInbox},
        {"Test ReadInbox", TestInbox, Advanced, Tester::TestReadInbox},
        {"Test ResetInbox", TestInbox, Advanced, Tester::TestResetInbox},
        {"Test Fifty fifty QuizHelp", Story, Advanced,
         [] { UseHelp("Fifty fifty", HelpItemType::FiftyFifty); }},
        {"Test Ask Friends QuizHelp", Story, Advanced,
         [] { UseHelp("Ask Friends", HelpItemType::AskFriend); }},
        {"Test Question", Story, Advanced, Tester::TestQuestion},
        {"Test Install Tracking", ThirdParty, Advanced, ReceiveReferrer},
        {"Test ChapterCharacterVote", Story, Advanced, [] { Tester::TestChapterCharacterVote(3, 1, 5); }},
        {"Test Fetch ChapterCharacterVote", Story, Advanced,
         [] { Tester::TestFetchChapterCharacterVote(3, 1); }},
        {"Test CharacterVote", Story, Advanced, [] { Tester::TestCharacterVote(3, 5, 7); }},
        {"Test Fetch CharacterVote", Story, Advanced, [] { Tester::TestFetchCharacterVote(3, 5); }},
        {"Test CharacterRate", Story, Advanced, [] { Tester::TestCharacterRate(3, 3); }},
        {"Test Fetch CharacterRate", Story, Advanced, [] { Tester::TestFetchCharacterRate(0); }},
        {"Test Sound Manager", Utility, Advanced, [] { Tester::Instance()->TestSoundManager(); }},
        {"Buy album", MusicJukebox, Advanced, BuyAlbum},
        {"Check Track Status", MusicJukebox, Advanced, DescribeTrack},
        {"Test Play Music Juke Box", MusicJukebox, Advanced, [] { Jukebox("PlayTrack").Play(); }},
        {"Test Stop Music Juke Box", MusicJukebox, Advanced, [] { Jukebox("StopTrack").Stop(); }},
        {"Test Next Track", MusicJukebox, Advanced,
         [] { Jukebox("NextTrack").NextTrack(), G::Music().Play(); }},
        {"Test Prev Track", MusicJukebox, Advanced,
         [] { Jukebox("PrevTrack").PreviousTrack(), G::Music().Play(); }},
        {"Test Next Album", MusicJukebox, Advanced, [] { Jukebox("NextAlbum").NextAlbum(); }},
        {"Test Prev Album", MusicJukebox, Advanced, [] { Jukebox("PrevAlbum").PreviousAlbum(); }},
        {"login fb", ThirdParty, Advanced, [] { G::ThirdParty()->Facebook.Login(); }},
        {"logout fb", ThirdParty, Advanced, [] { G::ThirdParty()->Facebook.LogOut(); }},
        {"Invite", ThirdParty, Advanced, InviteFriends},
        {"Fetch Invite Reward", ThirdParty, Advanced,
         [] { G::Invite().FetchReward(SocialAccountType::Facebook); }},
        {"Reset Invite", ThirdParty, Advanced, [] { G::Invite().ResetInvite(SocialAccountType::Facebook); }},
        {"share", ThirdParty, Advanced,
         [] { G::ThirdParty()->ShareSocial.ShareScreenshotWithText("Test", "test share text"); }},
        {"share text", ThirdParty, Advanced,
         [] { G::ThirdParty()->ShareSocial.ShareTextOnly("Test", std::string(23, 'a')); }},
        {"reset news read", Utility, Advanced, [] { Preferences::Delete("n_s"); }},
        {"Finish Episode", Story, All, FinishEpisode},
        {"Complete SubChapter", Story, All, Tester::TestCompleteSubChapter},
        {"Complete Chapter", Story, All, CompleteChapter},
        {"Unlock Episode(2)", Story, Advanced, UnlockNextEpisode},
        {"Start Story(2)", Story, Advanced, StartNextStory},
        {"Test Language", Utility, Advanced, SwitchLanguage},
        {"TutorialDialogue_PreChapterFinish)", Utility, Advanced,
         RepeatTutorial<TutorialType::TutorialDialogue_PreChapterFinish>},
        {"TutorialMain_PreVivuziv)", Utility, Advanced,
         RepeatTutorial<TutorialType::TutorialMain_PreVivuziv>},
        {"TutorialDialogue_PurchaseAvatar)", Utility, Advanced,
         RepeatTutorial<TutorialType::TutorialDialogue_PurchaseAvatar>},
        {"Test News", Utility, Advanced, FetchNewsPicture},
        {"Test Buy Active Item", Story, Advanced, Tester::TestBuyActiveItem},
        {"Test Active Item", Story, Advanced, Tester::TestActiveItem},
        {"Test Bonus SubChapter", Story, Advanced, Tester::TestBonusSubChapter},
        {"Test Story Rate(2)", Story, Advanced, [] { Tester::TestStoryRate(1, 3); }},
        {"Test Fetch Story Rate(2)", Story, Advanced, [] { Tester::TestFetchStoryRate(1); }},
        {"Jump to Subchapter", Story, All, [] { G::DebugConsole()->JumpToSubChapter(); }},
        {"Jump to Shard", Story, All, [] { G::DebugConsole()->JumpToShard(); }},
        {"ads show interstitial", Ads, Advanced, [] { G::ThirdParty()->Ads.ShowAdmobInterstitial(); }},
        {"ads show rewarded", Ads, Advanced, ShowRewardedAd},
        {"Boosters add +1", Utility, Advanced, AddBoosters},
        {"Remote Config", Utility, Advanced, [] { LocalConfig::Instance().isUsingRemoteConfig ^= true; }},
        {"Debug Log", Utility, Advanced,
         [] { G::GameConfig().SetIsUsingDebugLog(!G::GameConfig().IsUsingDebugLog()); }},
        {"Test Crash", None, Advanced, Crash},
    };
    console.AddCommands(rest);
    // The labels are set after AddCommands, when their buttons exist, and each repeats the name
    // and category of its row. Renaming or moving a row in the table means changing the matching
    // call here as well.
    console.SetUpdateLabel("Trophy 't1'", Trophy, [] {
        const ::Trophy* trophy = G::Trophy().GetTrophy(2);
        // Shows the trophy's ID and its value at the time the label is built, or a fixed text if
        // the lookup finds nothing.
        return trophy ? CDebug::Join(trophy->ID(), " : ", trophy->CurrentValue()) : "CurrentValue : NULL";
    });
    console.SetUpdateLabel("Remote Config", Utility, NameRemoteConfig, true);
    console.SetUpdateLabel("Debug Log", Utility, DebugConsole::getDebugLabel, true);
}
