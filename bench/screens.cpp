// How long the screens around the story stall the game while they open, drawing included, at 1920x1080:
//
//     build/bench/screens                              all of them, the worst first
//     build/bench/screens Shop                         only those of such a name
//     build/bench/screens "" FOLDER                    also a picture of each, to look at
//     build/bench/screens "" FOLDER 2340x1080 de
//
// The limits are 33 ms the first time, then 16 ms.
// The last line is the home page at rest; its limit is 4 ms a frame. Run it while the machine has nothing
// else to do, or before all others with `chrt -r 10`. What the graphics driver remembers from earlier runs
// makes the first times shorter; MESA_SHADER_CACHE_DISABLE=true shows those of a new player.

#include <SDL.h>
#include <SDL_opengles2.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <numeric>
#include <thread>

#include "CastScreens.h"
#include "LocalGame.h"
#include "ThreadWork.h"
#include "accounts/news/UIPanelNews.h"
#include "characters/inventory/UIPanelInventory.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/GlobalRewardManager.h"
#include "economy/rewards/UIPanelGlobalRewards.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/GameItemManager.h"
#include "economy/shop/UIPanelGameItemBundle.h"
#include "hidden_object/result/Leaderboards.h"
#include "menus/MenuNavigation.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "platform/app/Window.h"
#include "platform/data/Files.h"
#include "platform/data/Locales.h"
#include "platform/draw/Renderer.h"

namespace {

UIStatus& Bar() {
    return *G::Popup()->floatingMainMenu->panelStatus;
}

RewardList SomeRewards() {
    return G::GlobalReward().GlobalRewards.at(0)->Rewards;
}

// With a thousand players.
void FillLeaderboard() {
    // Builds a single object with the user ids as keys, {"bench0":{...},"bench1":{...}}. The first
    // entry brings the opening brace, the others a comma, and the closing brace is added when all
    // of it is written at once.
    std::string entries;
    for (int i = 0; i < 1000; ++i) {
        LevelHighscore entry{i * 7, "Player " + std::to_string(i), "colophon-awake",
                             "bench" + std::to_string(i)};
        entries +=
            (entries.empty() ? "{" : ",") + std::string("\"") + entry.UserId + "\":" + WriteJson(entry);
    }
    Leaderboards::Database().Write(Leaderboards::PathOf(ChapterManager::ChapterOneID, 0), entries + "}");
}

// Has a name because it is used twice: as a screen of its own and as the way to
// OldInventoryScrolling.
void OpenOldInventory() {
    Bar().panelInventory->OpenInventoryTo(PanelInventoryType::Avatar);
}

void OpenNews() {
    G::Popup()->floatingMainMenu->panelNews->Show();
}

// Each row is opened twice from the home page. The deeds in `before` run untimed; `open` runs
// inside the first measured frame, and the frames of `seconds` are watched for the longest. A new
// row must start from home and be something that CloseAll can close. The order matters for the
// first time: GalleryCard has already shown a card when CharacterCard opens one, so what was
// loaded then may be there already.
const struct Screen {
    const char* name;
    Deed open;
    std::vector<Deed> before = {};  // the way there
    double seconds = 2;             // until it has settled
} screens[] = {
    {"Notice", [] { G::Popup()->ShowAdsUnavailable(); }},
    {"LevelUp", [] { G::Popup()->ShowLevelUp(12, {}); }},
    {"GlobalRewards",
     [] {
         G::Popup()->floatingMainMenu->panelGlobalReward->AddReward(
             {G::GlobalReward().GlobalRewards.at(0).get()});
     }},
    {"NotEnoughCurrency", [] { G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Vivuziv); }},
    {"Reward", [] { G::Popup()->ShowRewards({.type = PopupType::Notification}, SomeRewards()); }},
    {"ReturnReward", [] { G::Popup()->ShowReturnRewardPopup(); }},
    {"RewardedAds", [] { G::Popup()->ShowPopupRewardedAds("361", "Watch an ad?", {}); }},
    {"KeyShop", [] { G::Popup()->ShowPanelGameShop(RewardType::Key); }},
    {"MoneyShop", [] { G::Popup()->ShowPanelGameShop(RewardType::Money); }},
    {"VivuzivShop", [] { Bar().ShowVivuzivShop(); }},
    {"SmallVivuzivShop", [] { G::Popup()->ShowVivuzivShopPopup(); }},
    {"BuyQuestion",
     [] { G::Popup()->ShowConfirmationBuyItem(G::GameItem().GameItems.at(0).get(), Action()); }},
    {"Bundle",
     [] { G::Popup()->panelGameItemBundle()->Show(G::GameItemBundle().listGameItemBundle.at(0).get()); }},
    {"BundlePack",
     [] { G::Popup()->ShowGameItemBundlePack(G::GameItemBundle().GetGameItemBundlePack(1).at(0)); }},
    {"DailyLogin", [] { G::Popup()->ShowDailyLoginPopup({}); }},
    {"DailyOffer", [] { G::Popup()->ShowDailyOfferPopup({}); }},
    {"GoldenTicket", [] { G::Popup()->ShowGoldenTicketPopup(); }},
    {"Map", [] { G::Popup()->ShowMapPanel(); }},
    {"Workshop", [] { G::Popup()->ShowTechUpgradePanel(); }},
    {"OldInventory", OpenOldInventory},
    {"Ladder", OpenLadder},
    {"Settings", [] { Bar().UI_PressedSetting(); }},
    {"Jukebox", [] { Bar().UI_PressedMusic(); }},
    {"SettingsAccount", [] { G::Popup()->ShowAccountPage(); }},
    {"News", OpenNews},
    {"NewsNext", Press("nextBtn"), {OpenNews}},
    {"Invitations", [] { G::Popup()->ShowInviteAffiliatePopup(); }},
    {"LoginOffer", [] { G::Popup()->ShowLoginPopup({}); }},
    {"OldInventoryScrolling", Scroll("tiles"), {OpenOldInventory}},
    {"Gallery", OpenGallery},
    {"GalleryScrolling", Scroll("cards"), {OpenGallery}},
    {"GallerySearch", Search("reader 7"), {OpenGallery}},
    {"GalleryCard", [] { G::Popup()->ShowCharacterCard(&Somebody()); }, {OpenGallery}},
    {"CharacterCard", [] { G::Popup()->ShowCharacterCard(&Somebody()); }},
    {"CharacterCardNew", [] { G::Popup()->ShowCharacterCardNew(&Somebody()); }},
    {"CharacterRate", [] { G::Character().Rate(&Somebody(), 4); }},
    {"Customize", OpenCustomize},
    {"CustomizeScrolling", Scroll("portraits"), {OpenCustomize}},
    {"UnlockedCharacters", ShowNewFaces, {}, 5},
    {"UnlockedCharactersNext", Press("nextBtn"), {ShowNewFaces}},
    {"Awards", OpenAwards},
    {"AwardsScrolling", Scroll("list"), {OpenAwards}},
    {"AwardsSearch", Search("reader 7"), {OpenAwards}},
    {"AwardsSort", [] { Shown<AwardRanking>("panelVoteList").UI_PressedSort(); }, {OpenAwards}},
    {"AwardsCast", [] { Shown<UICharacterAward>("screen").ShowCast(true); }, {OpenAwards}},
    {"Ballot", ChooseLast, {OpenAwards}},
    {"BallotVote", Vote, {OpenAwards, ChooseLast}, 8},
    {"BallotClimb", Press("buttonVoteClose"), {OpenAwards, ChooseLast, Vote}, 4},
    {"BallotShop", Press("buttonBuyVote"), {OpenAwards, ChooseLast}},
    {"Inventory", OpenInventory},
    {"InventoryFaces", Scroll("characters"), {OpenInventory}},
    {"InventoryPortraits", OpenPortraits, {OpenInventory}},
    {"InventoryPortraitsScrolling", Scroll("portraits"), {OpenInventory, OpenPortraits}},
    {"InventoryItems", Press("inventoryButton"), {OpenInventory}},
    {"InventoryIcons", Press("icons"), {OpenInventory, Press("inventoryButton")}},
    {"InventoryConversion", Press("conversionButton"), {OpenInventory}},
    {"InventoryKeys", Press("platinumKey"), {OpenInventory, Press("conversionButton")}},
    {"InventoryCommanders", Press("collectionButton"), {OpenInventory}},
    {"InventoryDrones", Press("drones"), {OpenInventory, Press("collectionButton")}},
    {"InventoryCast", Press("characters"), {OpenInventory, Press("collectionButton")}},
    {"InventoryCastScrolling",
     Scroll("tiles"),
     {OpenInventory, Press("collectionButton"), Press("characters")}},
    {"InventoryAchievements", Press("achievementsButton"), {OpenInventory}},
};

// The results of one row of the table, for the first opening and the one after it.
struct Opening {
    std::string name;
    Spent first, second;  // the longest frame
};

// Owns the window and runs the game's frames in two ways. Frame keeps to the pace of a real
// display and is used for measuring; HurriedFrame goes on at once and serves to get somewhere or
// to clear up. Both advance the game by the same sixtieth.
class Bench {
public:
    Bench(int width, int height) : window(width, height) {}

    // Returns the milliseconds that it worked. The rest of a sixtieth is left to the other threads.
    Spent Frame(const std::function<void()>& before = {}) {
        // Taken before the work, so that the sleep fills only what is left: after 5 ms of work it
        // lasts about 11.7 ms, after 20 ms the moment has passed and the next frame follows at
        // once.
        auto start = std::chrono::steady_clock::now();
        Spent spent = HurriedFrame(before);
        std::this_thread::sleep_until(start + std::chrono::microseconds(16667));
        return spent;
    }

    // The deed is handed to the first frame only, so the stall of opening is measured together
    // with that frame. The later ones catch what loads or moves in afterwards. Two seconds are 120
    // frames, and at least one is always run.
    Spent LongestFrame(double seconds, const std::function<void()>& before = {}) {
        Spent longest = Frame(before);
        for (int i = 1; i < int(seconds * 60); ++i) longest = longest.LongerOf(Frame());
        return longest;
    }

    // Each frame adds its share, so the sum ends as the mean: of 300 frames, one of 3 ms adds
    // 0.01.
    Spent MeanFrame(int count) {
        Spent sum;
        for (int i = 0; i < count; ++i) {
            Spent next = Frame();
            sum = {sum.all + next.all / count, sum.main + next.main / count};
        }
        return sum;
    }

    // Until all that it brings about is over.
    void Do(const Deed& deed) {
        // The deed runs outside a frame and is not timed. The 480 frames after it are 8 seconds of
        // game time, passed as fast as they can be drawn.
        deed();
        for (int i = 0; i < 480; ++i) HurriedFrame();
    }

    // Whatever is open, rewards to be claimed included.
    void CloseAll() {
        // Tries for at most 600 frames, since closing one popup can bring up the next that waits.
        // A popup that never closes thus cannot hang the run.
        for (int i = 0; i < 600 && G::Popup()->IsPopupActive(); ++i) {
            // Once a second of game time everything open is told to hide, and the frames between
            // leave time for that. The loop goes over a copy of the list, because hiding may
            // change the list itself.
            if (i % 60 == 0)
                for (const Ref<UIPopup>& popup : std::vector(G::Popup()->Queue().ListPopupActive))
                    if (popup) popup->ForceHide();
            HurriedFrame();
        }
        if (G::Popup()->IsOfferOpen()) G::Popup()->panelGameItemBundle()->Hide();
        // Remembered before the state changes, because it decides how long to settle: 60 frames if
        // the game was at home already, 180 if it had to go back there.
        bool isHome = G::UI()->currentStateMenu == StateMenu::home;
        if (!isHome) G::UI()->ChangeState(StateMenu::home);
        Bar().CloseAllPanels();
        GoToPage(PanelMenuType::main);
        for (int i = 0; i < (isHome ? 60 : 180); ++i) HurriedFrame();
    }

    void Photograph(const std::string& file) { Files::Write(file, Renderer::ReadScreen().EncodePng()); }

private:
    // The deed runs inside the measurement, or the work of opening a screen would be missing from
    // its frame.
    Spent HurriedFrame(const std::function<void()>& before = {}) {
        return Measure([&] {
            if (before) before();
            FrameLoop::RunFrame(1.0 / 60);
            window.Present();
            glFinish();  // the graphics' part of the work counts
        });
    }

    Window window;
};

}  // namespace

int main(int count, char** words) {
    // A missing argument reads as an empty text, so each can be left out from the end on. To give
    // a later one alone, "" fills the place before it.
    auto word = [&](int i) { return std::string(i < count ? words[i] : ""); };
    std::string wanted = word(1), pictures = word(2), size = word(3), language = word(4);
    int width = 1920, height = 1080;
    // Fills in only what it can read: 2340x1080 sets both numbers, and an empty text leaves 1920
    // by 1080.
    std::sscanf(size.c_str(), "%dx%d", &width, &height);

    // Has to be set before the window is made, since SDL chooses its video driver when it starts.
    // No display is needed then.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Bench bench(width, height);
    // The process id keeps the names of two runs at the same time apart.
    LocalGame game("bench-screens-" + std::to_string(getpid()));
    // Attached before the game starts, so that it is in place when the database reports that it is
    // ready.
    G::GameDB().OnInitialized += [] {  // an offer runs on any day
        for (auto& row : G::GameDB().DB->GameItemBundles)
            row->StartTime = "20250101 00:00:00", row->EndTime = "20991231 23:59:59";
    };
    game.Start();
    if (!language.empty()) Locales::Select(language);
    G::UI()->ChangeState(StateMenu::home);
    FillLeaderboard();
    FillCast();
    // Lets the start settle for five seconds; the result is not used. What has popped up by then
    // is closed, so that the home page is measured at rest.
    bench.LongestFrame(5);
    bench.CloseAll();
    Spent home = bench.MeanFrame(300);
    if (!pictures.empty()) bench.Photograph(pictures + "/Home.png");

    std::vector<Opening> openings;
    for (const Screen& screen : screens) {
        // An empty name is found in every text, so it takes all screens. Case counts: Shop takes
        // KeyShop and BallotShop, but not Workshop.
        if (std::string(screen.name).find(wanted) == std::string::npos) continue;
        Opening opening{screen.name};
        // The same steps twice, the result going to first and then to second. The way there is
        // walked again, since CloseAll has led back to the home page.
        for (Spent* longest : {&opening.first, &opening.second}) {
            for (const Deed& deed : screen.before) bench.Do(deed);
            *longest = bench.LongestFrame(screen.seconds, screen.open);
            // Taken after the measuring, so that encoding the picture does not count. The second
            // opening writes over the picture of the first.
            if (!pictures.empty()) bench.Photograph(pictures + "/" + screen.name + ".png");
            bench.CloseAll();
        }
        openings.push_back(opening);
    }
    // Sorts by the share of its limit that a screen uses, the worse of the two openings deciding.
    // With 40 ms the first time a screen stands at 1.21, with 24 ms the second time at 1.5, so the
    // latter comes first. Above 1 a limit is broken.
    std::ranges::sort(openings, [](const Opening& a, const Opening& b) {
        return std::max(a.first.all / 33, a.second.all / 16) > std::max(b.first.all / 33, b.second.all / 16);
    });
    for (const Opening& each : openings)
        std::printf("%-20s first %5.1f ms (main thread %5.1f), then %5.1f ms (%5.1f)\n", each.name.c_str(),
                    each.first.all, each.first.main, each.second.all, each.second.main);
    std::printf("home_ms=%.2f (%.2f)\n", home.all, home.main);
    // _Exit leaves without flushing and without destroying the game or the window, so the table
    // must be written out here.
    std::fflush(stdout);
    std::_Exit(0);
}
