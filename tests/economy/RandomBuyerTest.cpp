/*
 * Plays the game at random through its shops, popups and chests, while the store, the server, the
 * disk and the ads misbehave and the app gets killed. The worth of what the player owns, less what
 * was received, is measured once at the start and compared after each frame and at each save, so a
 * lost or doubled item shows up close to the act that caused it. At the end the faults stop, and
 * the goods are compared with what the store was paid. One seeded random source makes the choices,
 * so a seed replays a run.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <deque>
#include <map>
#include <optional>

#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "economy/Wealth.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/GameItemManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/services/LocalAds.h"
#include "platform/services/Services.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Format.h"
#include "platform/text/Random.h"
#include "platform/ui/Button.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Input.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/FullDisk.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"
#include "support/RememberingStore.h"
#include "support/RunningTutorial.h"
#include "ui/localization/LocalizationManager.h"

namespace {

// Responds late, twice or never.
class UnreliableStore : public RememberingStore {
public:
    // The random source is shared with the player by reference. An added, removed or reordered
    // draw anywhere changes what a given seed plays.
    UnreliableStore(Cashbox& itsBox, Random& itsRandom) : RememberingStore(itsBox), random(itsRandom) {}

    void Buy(std::string productId, std::string buyerId, Callback<PurchaseResult> done) override {
        // The upper bound of an integer range is left out, so this is no delay in half of the
        // cases and up to 40 seconds in the others. ExpectAllPaidGoods relies on that limit.
        Seconds delay(random.Range(0, 2) ? 0 : random.Range(0.0f, 40.0f));
        switch (random.Range(0, 8)) {
            case 0: NextThrows("Buy", "no store today"); break;
            case 1: Next("Buy", ServiceResult::Cancelled(), delay); break;
            case 2: Next("Buy", ServiceResult::Failed("no money"), delay); break;
            default: Next("Buy", {}, delay);
        }
        // In one of six completed purchases the game hears nothing, though the player has paid;
        // the goods must then come from a later report. In one of four the same result is
        // delivered twice, and must count once.
        RememberingStore::Buy(productId, buyerId, [this, done](PurchaseResult result) {
            if (result.completed && random.Range(0, 6) == 0) return;
            done(result);
            if (random.Range(0, 4) == 0) done(result);
        });
    }

private:
    // Says true whenever the base class does, and in one of five of the other cases as well.
    bool IsReported(const std::string& transaction) override {
        return RememberingStore::IsReported(transaction) || random.Range(0, 5) == 0;
    }

    Random& random;
};

// A monkey test of the shops: wants everything at the same time, on a bad phone with a bad connection.
class GreedyPlayer {
public:
    // The balance is measured last, because the gifts above it are written straight into the save
    // and would look like money from nowhere. Until then it is empty, which keeps CheckBalance
    // quiet while the game opens. The flush puts the gifts on disk before a kill can come.
    explicit GreedyPlayer(uint64_t seed) : random(seed) {
        game.emplace();
        Open();
        G::Player().Save().VivUziv = G::Player().Save().Money = 1e6;
        G::Player().Save().Key = G::Player().Save().PlatinumKey = 10;
        for (const auto& icon : G::Inventory().Inventories) icon->SetValue(50);
        G::Chapter().GetChapter(ChapterManager::ChapterOneID)->Save().HOUnlocked = true;
        G::Data().SaveToCloud();
        Preferences::FlushAndWait();
        balance = Balance();
    }
    // The body of a destructor runs before the members go, so the game is still there to be told
    // which errors to expect.
    ~GreedyPlayer() { ExpectErrorsOfOthers(); }

    void Play(int steps) {
        // Stops at the first failure, so that the story ends with the act that led to it.
        for (; steps > 0 && !testing::Test::HasFailure(); --steps) {
            // After a load nothing is kept, and players take their time to restart.
            if (!G::Data().KeepsChanges() && random.Range(0, 20) == 0) Kill();
            ActAtRandom();
            Pass(random.Range(0, 4) ? random.Range(1, 20) : 60);
        }
    }

    // However late the store responds.
    void ExpectAllPaidGoods() {
        // 450 frames of 0.1 seconds are 45 seconds, more than the 40 that the store may take to
        // respond. The kill after that makes the store report what is still unfinished, and it is
        // repeated as long as the game runs on a save that keeps no changes.
        EndFaults();
        Pass(450, 0.1);
        do {
            Kill();
            Pass(200, 0.1);
        } while (!G::Data().KeepsChanges() && !testing::Test::HasFailure());
        std::map<std::string, int> bought;
        // Counts payments per product, to be compared with what the game says was bought. The cash
        // box outlives the killed games, so it knows the payments of the whole run.
        for (const auto& [transaction, purchase] : box.paid) ++bought[purchase.productId];
        for (const auto& [product, count] : bought)
            EXPECT_EQ(G::GameItem().GetGameItemByID(product)->TotalBought(), count) << product << Story();
    }

    void ExpectThatPopupsEnd() {
        G::UI()->ChangeState(StateMenu::home);
        Pass(200, 0.1);
        // Gives the popups up to 200 rounds of 1.5 seconds to end. A popup that opens another
        // without end, or that no button closes, uses them up and fails.
        for (int i = 0; i < 200 && G::Popup()->IsPopupActive(); ++i) {
            for (const char* button : {"claimButton", "collectTechUpgrades"})
                if (game->IsShown(button)) game->TapAt(*game->Find(button));
            if (!G::Popup()->Queue().ListPopupActive.empty()) game->Key("Escape");
            Pass(15, 0.1);
        }
        EXPECT_FALSE(G::Popup()->IsPopupActive()) << Story();
    }

    int Purchases() const { return int(box.paid.size()); }

private:
    // ---- The game, again and again

    void Open() {
        // The balance check takes a shift in worth for an error, so the prices have to be set
        // before anything can be traded. This is done anew for each game, as soon as its database
        // is ready.
        G::GameDB().OnInitialized += Callback<IEngine&>([] { SetFairPrices(*G::GameDB().DB); });
        game->SetDate("20260105 08:00:00");
        game->backend.On("", "", [this](const FakeWeb::Request& request) { return Handle(request); });
        auto store = std::make_unique<UnreliableStore>(box, random);
        // The pointer is moved into the services in the next line, and this reference is still
        // needed for the report at the end. The store has to be in place before StartAll.
        UnreliableStore& itsStore = *store;
        Services::All().store = std::move(store);
        game->StartAll();
        // Checks before a save is written too, not just after a frame.
        G::Data().OnSaving += [this] { CheckBalance(); };
        G::UI()->ChangeState(StateMenu::home);
        game->Run(2_s);
        itsStore.ReportUnfinished();
    }

    void Kill() {
        // One time in three the app is told that it goes to the background before it dies;
        // otherwise the end comes without warning.
        if (random.Range(0, 3) == 0) Application::ReportPause(true);
        KilledGame killed;
        // The next game opens with a working disk and server. The errors have to be settled here
        // too, as they belong to the game that is about to be replaced.
        EndFaults();
        ExpectErrorsOfOthers();
        killed.Replace(game, TestGame::Options{.folder = game->LeaveFolder()});
        Open();
    }

    void EndFaults() {
        tutorial.reset();
        disk.reset();
        isServerBad = false;
    }

    // Those of the store, the disk and the server.
    void ExpectErrorsOfOthers() {
        const char* texts[] = {"no store today", "writing the preferences", "disk I/O error",
                               "[DownloadUtil]", "cannot be written",       " failed : ",
                               " Failed : ",     "Failed to invite"};
        // Goes through the log afterwards, since nobody knows beforehand which faults will strike.
        // An error without one of these texts is not excused. The search minds capitals, hence the
        // two spellings of the same word.
        for (const Log::Entry& entry : Log::Entries()) {
            auto found = std::ranges::find_if(
                texts, [&](const char* text) { return entry.text.find(text) != entry.text.npos; });
            if (entry.level >= Log::Level::Error && found != std::end(texts)) game->ExpectError(*found);
        }
    }

    FakeWeb::Response Handle(const FakeWeb::Request& request) {
        // The server carries out the request first. A lost, cut or failed response therefore
        // leaves it with changes that the game does not know of, which is the hard case for
        // saving.
        FakeWeb::Response response = game->server.Handle(request);
        if (!isServerBad) return response;
        switch (random.Range(0, 5)) {
            case 0: response.error = WebError::Connection; break;
            case 1: response.body.resize(response.body.size() / 2); break;
            case 2: response.delay = Seconds(random.Range(0.0f, 20.0f)); break;
            case 3: return {.status = 500};
        }
        return response;
    }

    // ---- What is checked all the time

    static double Balance() {
        const UserData& user = *G::Data().UserData;
        return WorthOfPossessions(user) + WorthOfProgress(user) - WorthOfReceived(user);
    }

    void CheckBalance() {
        // Says nothing before the first measurement, after a load that makes the game drop its
        // changes, or once the test has failed. The 0.01 leaves room for rounding.
        if (balance && G::Data().KeepsChanges() && std::abs(Balance() - *balance) > 0.01 &&
            !testing::Test::HasFailure())
            ADD_FAILURE() << "The player has " << Balance() - *balance << " too much" << Story();
    }

    void Pass(int frames, double seconds = 1.0 / 60) {
        for (; frames > 0 && !testing::Test::HasFailure(); --frames) {
            // The device's clock moves by the same step as the game, so timers of both kinds
            // agree.
            DeviceClock::Advance(TimeSpan::FromSeconds(seconds));
            game->Frame(seconds);
            CheckBalance();
        }
    }

    std::string Story() const {
        std::string text = " after";
        for (const std::string& act : latestActs) text += "\n" + act;
        return text;
    }

    // ---- What the player does, and what happens meanwhile

    struct Act {
        int chance;
        const char* name;
        // A plain function pointer, so the lambdas in the table cannot capture and get the player
        // as an argument.
        void (*run)(GreedyPlayer&);
    };
    static const Act acts[];

    void ActAtRandom() {
        static const int sum = [] {
            int chances = 0;
            for (const Act* act = acts; act->name; ++act) chances += act->chance;
            return chances;
        }();
        int left = random.Range(0, sum);
        const Act* act = acts;
        // Walks down the table until the number falls within an act's share. With 345, the touches
        // take 300 and going back takes 40, and the 5 left is below 20: the small shop opens. As
        // the number is below the sum, the walk ends before the closing entry.
        for (; left >= act->chance; ++act) left -= act->chance;
        Note(act->name);
        act->run(*this);
    }

    void Note(std::string act) {
        latestActs.push_back(std::move(act));
        if (latestActs.size() > 40) latestActs.pop_front();
    }

    // Only what waits in its chest.
    static void WinLevel() {
        const Chapter* chapter = G::Chapter().CurrentChapter();
        if (!chapter || !chapter->Save().HOUnlocked) return;
        auto level = G::Data().UserData->GetLatestLevel(chapter->ID());
        level->ChallengeCompleted = true;
        if (level->Level < 12) G::Data().UserData->GetLevelMenuChallengeSave(chapter->ID(), level->Level + 1);
        if (UIStatus* status = G::StatusBar()) status->SetupChestRewards();
    }

    // With one or two fingers, on one button or on two, once or twice.
    void Touch() {
        std::vector<SceneObject*> targets = Targets();
        if (targets.empty()) return;
        auto any = [&] { return targets[random.Range(0, int(targets.size()))]; };
        std::vector<SceneObject*> touched{any()};
        // Half of the time there is a second finger. Two times in three it lies on the same
        // button, otherwise on a random one, which may be the same again.
        if (random.Range(0, 2)) touched.push_back(random.Range(0, 3) ? touched[0] : any());
        // Places are worked out before the first press, because that press may close the popup and
        // destroy the buttons.
        std::vector<Vector2> places;
        for (SceneObject* object : touched) {
            places.push_back(TestGame::MiddleOf(*object));
            Note("    " + object->Parent()->name + "/" + object->name);
        }
        for (int times = random.Range(1, 3); times > 0; --times)
            for (bool isDown : {true, false}) {
                // The fingers go down in the same frame and up in the next one, so two buttons can
                // really be pressed at once.
                for (int i = 0; i < int(places.size()); ++i) Input::ReportPointer(i, places[i], isDown);
                Pass(1);
            }
    }

    // The buttons that lie over the scenes, and the home page's rewarded ad. The others lead to stories and
    // levels.
    static std::vector<SceneObject*> Targets() {
        std::vector<SceneObject*> found;
        for (Scene* scene : Scenes::All())
            for (SceneObject* root : scene->Roots())
                for (Button* button : root->GetComponentsInChildren<Button>()) {
                    SceneObject* object = button->object;
                    if (scene != Scenes::Surviving() && object->name != "watchAdsVivuzivButton") continue;
                    // A button counts if a pointer at its middle reaches it or something inside
                    // it, such as its label. One that is covered by a popup is left out.
                    SceneObject* hit = EventSystem::HitTest(TestGame::MiddleOf(*object));
                    if (hit && hit->IsChildOf(object)) found.push_back(object);
                }
        return found;
    }

    // The order matters: members are destroyed from the last to the first, so the game goes before
    // the random source and the cash box that its store refers to, and after the tutorial and the
    // full disk.
    Random random;
    Cashbox box;
    bool isServerBad = false;
    std::optional<PlayerGame> game;
    std::optional<RunningTutorial> tutorial;
    std::optional<FullDisk> disk;
    std::optional<double> balance;
    std::deque<std::string> latestActs;
};

// The fault lasts as long as its object exists: creating it begins the fault, destroying it ends
// it.
template <class Fault>
void Toggle(std::optional<Fault>& fault) {
    if (fault)
        fault.reset();
    else
        fault.emplace();
}

// The numbers are shares of their sum, 632, so nearly half of the acts are touches. An entry
// without a name must stay last, since the sum is taken up to it.
const GreedyPlayer::Act GreedyPlayer::acts[] = {
    {300, "touches", [](GreedyPlayer& player) { player.Touch(); }},
    {40, "goes back", [](GreedyPlayer& player) { player.game->Key("Escape"); }},
    {20, "opens the small shop", [](GreedyPlayer&) { G::Popup()->ShowVivuzivShopPopup(); }},
    {20, "opens the cash shop", [](GreedyPlayer&) { G::StatusBar()->ShowVivuzivShop(); }},
    {20, "opens a shop",
     [](GreedyPlayer& player) {
         const RewardType lists[] = {RewardType::VivUziv, RewardType::Key, RewardType::Exp, RewardType::Money,
                                     RewardType::PlatinumKey};
         G::Popup()->ShowPanelGameShop(lists[player.random.Range(0, 5)]);
     }},
    {20, "opens a pack",
     [](GreedyPlayer& player) {
         auto packs = G::GameItemBundle().GetGameItemBundlePack(1);
         G::Popup()->ShowGameItemBundlePack(packs[player.random.Range(0, 2)]);
     }},
    {15, "opens the locker", [](GreedyPlayer&) { G::Popup()->ShowInventoryNewPanel(); }},
    {30, "opens the workshop", [](GreedyPlayer&) { G::Popup()->ShowTechUpgradePanel(); }},
    {20, "looks at a chapter",
     [](GreedyPlayer& player) {
         if (G::Popup()->IsPopupActive()) return;  // which shows another one
         G::Chapter().GoToChapter(ChapterManager::ChapterOneID + player.random.Range(0, 4));
         G::Popup()->ShowPopupChapterMenuSwitch(player.random.Range(0, 2), nullptr);
     }},
    {20, "wins a level", [](GreedyPlayer& player) { player.WinLevel(); }},
    {20, "has too little",
     [](GreedyPlayer&) { G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Money); }},
    // Only the home page asks for these two.
    {20, "gets an offer",
     [](GreedyPlayer&) {
         if (!G::Popup()->IsPopupActive()) G::Popup()->ShowDailyOfferPopup({});
     }},
    {20, "gets the day's present",
     [](GreedyPlayer&) {
         if (!G::Popup()->IsPopupActive()) G::Popup()->ShowDailyLoginPopup({});
     }},
    {5, "goes home", [](GreedyPlayer&) { G::UI()->ChangeState(StateMenu::home); }},
    {3, "goes to the stories", [](GreedyPlayer&) { G::UI()->ChangeState(StateMenu::storyMenu); }},
    {4, "changes the language",
     [](GreedyPlayer& player) { G::Localization().ChangeLanguage(player.random.Range(0, 2) ? "de" : "en"); }},
    {20, "sees the next ad end otherwise",
     [](GreedyPlayer& player) {
         ServiceResult end = player.random.Range(0, 3) ? ServiceResult() : ServiceResult::Cancelled();
         FakeService::Of(Services::Ads()).Next("Show", end, Seconds(player.random.Range(0.0f, 10.0f)));
     }},
    // On the same day, as the save counts ads anew each day.
    {4, "sets the clock",
     [](GreedyPlayer& player) {
         // Between 01:30 and 19:30, so the clock may also jump back behind the 08:00 at which the
         // game was opened.
         player.game->SetDate(Format("20260105 {0:00}:30:00", player.random.Range(1, 20)));
     }},
    {4, "answers a call",
     [](GreedyPlayer&) {
         Application::ReportPause(true);
         Application::ReportPause(false);
     }},
    {5, "is killed", [](GreedyPlayer& player) { player.Kill(); }},
    {10, "sees a tutorial begin or end", [](GreedyPlayer& player) { Toggle(player.tutorial); }},
    {4, "sees the disk fill or empty", [](GreedyPlayer& player) { Toggle(player.disk); }},
    {4, "has another connection", [](GreedyPlayer& player) { player.isServerBad = !player.isServerBad; }},
    {4, "loads from the cloud",
     [](GreedyPlayer&) {
         G::Data().SetPlayedElsewhere();
         G::Data().LoadFromCloud();
     }},
    {},
};

}  // namespace

// --gtest_random_seed=N plays others.
TEST(Money, IsNeitherLostNorDoubledWhateverComesInBetween) {
    int purchases = 0;
    int first = testing::GTEST_FLAG(random_seed);
    for (int seed = first; seed < first + 5 && !HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        GreedyPlayer player(seed);
        player.Play(700);
        player.ExpectAllPaidGoods();
        player.ExpectThatPopupsEnd();
        purchases += player.Purchases();
    }
    EXPECT_GT(purchases, 10);
}
