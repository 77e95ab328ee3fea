/*
 * Drives the game through its frame loop to play levels and buy upgrades, and reports how each
 * level went. The constructor starts a game in an empty folder; GoToChapter must then name the
 * chapter, as the saves of levels are looked up by its id. PlayLevel alternates between waiting
 * and finding: ChooseThing picks, FindOne taps and SendBirds has the finds carried off, with
 * lastColor and inRow keeping the colour series between them. Time passes through Run, which moves
 * the frames and the device clock together. The virtual methods let a subclass play differently.
 */
#pragma once

#include <unistd.h>

#include <algorithm>

#include "LocalGame.h"
#include "backend/GameDBEngine.h"
#include "core/records/Ladder.h"
#include "core/records/db/GameDB.h"
#include "core/records/db/LadderRows.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/ComplexExpression.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/app/Application.h"
#include "platform/base/Log.h"
#include "platform/base/Screen.h"
#include "platform/base/Time.h"
#include "platform/draw/Camera.h"
#include "platform/routine/Background.h"
#include "platform/text/DeviceClock.h"
#include "platform/ui/Input.h"

// Plays levels without drawing, as a player does who makes no mistakes and needs `pace` seconds for each
// find.
class LevelBot {
public:
    LevelBot(double pace, double uneven);
    virtual ~LevelBot() = default;

    struct Play {
        bool isWon = false, hasBonus = false;
        double timeShare = 0;  // of the time limit, until it was decided
        double cash = 0, score = 0;
        std::string star, goals;
    };
    Play PlayLevel(int level);

    void GoToChapter(int id);
    static std::vector<int> ChaptersWithLevels();

    // ---- Upgrades of the chapter. A commander whose abilities are all at their highest rises and gets new
    // ones.
    void SetUpgrades(const std::string& typePrefix, int level);
    std::string BuyUpgrades();  // as long as there is money, the cheapest first; names them
    double OwnedShare() const;  // of the steps that this chapter offers
    double NextPrice() const;   // 0 when there is nothing left

    // ---- The purse
    static double Money() { return G::Player().Money(); }
    void Complete(int level);  // as if it had been won

protected:
    static void Run(double seconds);
    static void TapAt(const SceneObject& object, double seconds = 1.0 / 30);
    static void TapAt(Vector2 point, double seconds);

    virtual double NextFind() const;
    // The result is taken off the wait for the next find. A subclass that returns less than it was
    // given makes the find take longer.
    virtual double Search(double seconds) { return seconds; }  // how much of them went into it
    HiddenObject* ChooseThing() const;
    static bool IsAsked(ConditionType goal);
    virtual void Recolour();
    virtual void FindOne();
    virtual void SendBirds();

    const double pace, uneven;
    ObjectColorType lastColor = ObjectColorType::None;

private:
    // Uses the chapter that GoToChapter has set; until then the id is 0.
    std::shared_ptr<LevelMenuChallengeSave> SaveOf(int level) const {
        return G::Data().UserData->GetLevelMenuChallengeSave(chapterId, level);
    }
    static std::vector<Ability*> Upgrades();
    static std::vector<Ability*> OnSale();
    static Ability* Cheapest();
    static void Raise(Ability& ability);
    static void CollectUpgrades();
    static void OpenCommanderChests();

    void RunUntil(const std::function<bool()>& holds, const char* what);
    void ClosePopups();
    void OpenChest(int level);

    LocalGame game;
    int chapterId = 0;
    int inRow = 0;  // finds of this colour since the last three
};

// Where no earlier player has left a save.
inline std::string NewPlayerFolder() {
    // The process id keeps bots that run side by side apart. Ids come round again, so a folder
    // left under the same name is removed first.
    std::string name = "bench-levels-" + std::to_string(getpid());
    std::filesystem::remove_all(std::filesystem::temp_directory_path() / name);
    return name;
}

// The folder is emptied while the members are built, before LocalGame creates it and the game
// reads its saves. Background work is made synchronous before the start, so that it doesn't depend
// on the timing of threads.
inline LevelBot::LevelBot(double pace, double uneven) : pace(pace), uneven(uneven), game(NewPlayerFolder()) {
    Log::SetQuiet(true);
    Background::runsSynchronously = true;
    Screen::SetSize(1920, 1080);
    DeviceClock::Set(DeviceClock::Now());  // from now on it goes as fast as the frames
    game.Start();
    G::UI()->ChangeState(StateMenu::home);
    Run(5);
}

// ---- Time and taps

inline void LevelBot::Run(double seconds) {
    constexpr double frame = 1.0 / 30;
    // Time is rounded up to whole frames: 0.5 seconds are 15 of them, 0.05 are 2. The small
    // tolerance swallows what rounding leaves over; without it, 0.1 seconds could cost a fourth
    // frame.
    for (; seconds > 1e-6; seconds -= frame) {
        FrameLoop::RunFrame(frame);
        DeviceClock::Advance(TimeSpan::FromSeconds(frame));
    }
}

inline void LevelBot::RunUntil(const std::function<bool()>& holds, const char* what) {
    for (int i = 0; !holds(); ++i) {
        // 2000 waits of 0.1 make 200 seconds of the game's time, after which a benchmark that
        // hangs ends with an error.
        if (i == 2000) throw std::runtime_error(std::string("it never comes: ") + what);
        Run(0.1);
    }
}

inline void LevelBot::TapAt(const SceneObject& object, double seconds) {
    // An object on a canvas is projected by the canvas's camera, one in the scene by the main
    // camera.
    Canvas* canvas = Canvas::Of(&object);
    Vector3 world = object.ToWorld(object.LocalRect().Center());
    TapAt(Vector2(ScreenPoint::FromWorld(canvas ? canvas->EventCamera() : Camera::Main(), world)), seconds);
}

inline void LevelBot::TapAt(Vector2 point, double seconds) {
    // The release gets a frame of its own, so that the game sees it before the next tap. A plain
    // tap takes 2 frames, one held for 0.6 seconds takes 19.
    for (bool isDown : {true, false}) {
        Input::ReportPointer(0, point, isDown);
        Run(isDown ? seconds : 1.0 / 30);
    }
}

inline void LevelBot::ClosePopups() {
    for (int i = 0; i < 60 && G::Popup()->IsPopupActive(); ++i) {
        // Goes through a copy, because hiding a popup may change the list itself. Closing one may
        // also bring up another, hence the rounds; after 60 it goes on without an error.
        for (const Ref<UIPopup>& popup : std::vector(G::Popup()->Queue().ListPopupActive))
            if (popup) popup->ForceHide();
        Run(1);
    }
}

// ---- A level

inline double LevelBot::NextFind() const {
    // With a pace of 2 and an unevenness of 0.5, finds come 1 to 3 seconds apart.
    return pace * (1 + uneven * Random::Shared().Range(-1.0f, 1.0f));
}

// One of the last one's colour, if there is any: so the birds carry several of their own at once.
inline HiddenObject* LevelBot::ChooseThing() const {
    std::vector<Ref<HiddenObject>> things;
    if (HOScriptableData::myInstance()->IsStealthMode())
        things = G::GameHiddenObject()->GetAllHiddenObjects();
    else
        for (const auto& item : ConveyorBelt::myInstance()->conveyorbeltItems)
            things.push_back(item->hiddenObject);
    // What is already selected or found would be tapped in vain. If nothing remains, the result is
    // null, which callers must expect.
    std::erase_if(things, [](HiddenObject* thing) { return thing->isSelected || thing->isFounded; });
    auto same = std::ranges::find(things, lastColor, &HiddenObject::colorType);
    return same != things.end() ? same->Get() : things.empty() ? nullptr : things.front().Get();
}

inline bool LevelBot::IsAsked(ConditionType goal) {
    return G::GameHiddenObject()->conditionChecker->conditions.contains(goal);
}

// Held down, a bird gives all on the belt its colour: where three in a row are asked for, and the third is
// missing.
inline void LevelBot::Recolour() {
    const HiddenObject* next = ChooseThing();
    // With inRow at 0 no series is under way, so a change of colour breaks nothing, and if the
    // next thing already matches, a switch would be wasted.
    if (!IsAsked(ConditionType::ColorsInRow) || !next || inRow == 0 || next->colorType == lastColor) return;
    if (HOScriptableData::myInstance()->colorSwitchAmount == 0) return;
    for (Drone* bird : G::GameHiddenObject()->droneList)
        if (!bird->isLocked && bird->colorType == lastColor) TapAt(*bird->object, 0.6);
}

inline void LevelBot::FindOne() {
    Recolour();
    // Chosen only after Recolour, which may have changed the colours on the belt.
    HiddenObject* thing = ChooseThing();
    if (thing) {
        // Three reds in a row give 1, 2, 0 and a fourth starts again at 1; a blue one after any of
        // them also gives 1. The old lastColor is needed here, so it is replaced only afterwards.
        inRow = thing->colorType == lastColor ? (inRow + 1) % 3 : 1;
        lastColor = thing->colorType;
        TapAt(*thing->object);
        if (thing->_memoryPair) TapAt(*thing->_memoryPair->object);
    }
    if (!HOScriptableData::myInstance()->IsStealthMode() && !G::GameHiddenObject()->DronesLocked())
        SendBirds();
}

// What was found waits until its bird is full, or until something of another colour is next.
inline void LevelBot::SendBirds() {
    auto waiting = HiddenObject::currentSelectedHiddenObjects();
    const HiddenObject* next = ChooseThing();
    std::vector<Ref<Drone>> birds = G::GameHiddenObject()->droneList;
    std::erase_if(birds, [](Drone* bird) { return bird->isLocked || bird->isBusy || !bird->HasCapacity(); });
    // Birds of the last colour come first, and the order within both groups stays. If none has
    // that colour, the first free bird of another one is taken.
    std::ranges::stable_partition(birds, [&](Drone* bird) { return bird->colorType == lastColor; });
    if (!waiting.empty() && !birds.empty()) {
        Drone& bird = *birds.front();
        // With room for 3, a bird carrying 1 leaves once 2 are waiting. An empty one with 2
        // waiting stays while the next thing has the same colour.
        bool isFull = int(waiting.size() + bird.items.size()) >= bird.capacity;
        if (isFull || !next || next->colorType != lastColor) TapAt(*bird.object);
    }
    // The warehouse is tapped in each call, whether or not a bird was sent.
    TapAt(*Warehouse::myInstance()->object);
}

inline LevelBot::Play LevelBot::PlayLevel(int level) {
    // Rewards and finished upgrades are taken first, so that they count in this level; popups that
    // this opens are closed before loading starts.
    CollectUpgrades();
    OpenCommanderChests();
    ClosePopups();
    // Set afresh for each level, so that earlier defeats don't use up the lives.
    G::BoosterManager().GetBooster(BoosterType::lifes)->SetAmount(5);
    G::CoreEngineLoader()->SetChallenge(SaveOf(level));
    G::CoreEngineLoader()->LoadGameEngine();
    RunUntil(
        [] {
            SceneObject* button = SceneObject::FindActive("StartButton");
            return button && button->IsActive();
        },
        "the level");
    Run(0.5);
    G::CoreEngineLoader()->StartCurrentGameModule();
    Run(2);

    GameHiddenObject& game = *G::GameHiddenObject();
    UIPanelChallengeConditionChecker& checker = *game.conditionChecker;
    // With the commander's extra time; 0 without a limit.
    const int limit = game.challenge->TimeLimitSeconds > 0 ? game.timeRemaining : 0;
    Play play;
    for (const auto& condition : checker.currentConditions)
        if (ParseEnum<ConditionType>(condition->ConditionType) < ConditionType::DroneAutomation)
            play.goals +=
                (play.goals.empty() ? "" : ", ") + condition->ConditionType + " " + condition->ConditionValue;
    lastColor = ObjectColorType::None;
    inRow = 0;
    double wait = NextFind();
    // A pair is two finds.
    bool isMemory = HOScriptableData::myInstance()->gameMode == GameMode::Memory;
    auto isPlaying = [&] { return game.isStarted && !game.isPaused; };
    while (isPlaying()) {
        for (double step = 0.1; wait > 0 && isPlaying(); wait -= Search(step)) {
            Run(step);
            // With a limit of 60 and 15 seconds remaining, the share is 0.75. It stands still once
            // the decision is made, although the level may run on.
            if (!checker.decisionMade && limit > 0) play.timeShare = 1 - double(game.timeRemaining) / limit;
        }
        if (!isPlaying()) break;
        double begin = Time::RealNow();
        FindOne();
        // Tapping lets frames pass too, so that time is taken off the wait: 2 seconds less 0.4
        // spent leave 1.6. A result below zero means that the next find follows without waiting.
        wait = NextFind() + (isMemory ? NextFind() : 0) - (Time::RealNow() - begin);
    }
    play.isWon = G::CoreEngineLoader()->isWon;
    if (play.isWon) OpenChest(level);  // else it opens by itself, above the next level
    Run(5);                            // the seconds that are left bring points
    // Bonus, cash, score and rating are read after the last seconds have run, but before the
    // engine is unloaded, since game and checker refer to its objects.
    play.hasBonus = play.isWon && checker.IsBonusEarned();
    play.cash = game.cash;
    play.score = game.score;
    float rating = checker.CalculateStarRating();
    // Later stars overwrite earlier ones, so the last one whose threshold the rating reaches
    // remains. If it reaches none, the text stays empty.
    for (int star = 0; star < 6; ++star)
        if (rating >= UIPanelChallengeConditionChecker::StarsFrom[star])
            play.star = EnumName(StarRatings(star));
    G::CoreEngineLoader()->UnloadGameEngine();
    Run(2);
    return play;
}

// ---- Chapters

inline void LevelBot::GoToChapter(int id) {
    Chapter* chapter = G::Chapter().GetChapter(id);
    // Thrown before anything is changed, so the bot stays in its former chapter.
    if (!chapter) throw std::runtime_error("no chapter " + std::to_string(id));
    chapterId = id;
    G::Chapter().SetCurrentChapter(chapter);
    chapter->Save().HOUnlocked = chapter->Save().HOLoopsUnlocked = true;
    Run(2);
}

inline std::vector<int> LevelBot::ChaptersWithLevels() {
    std::vector<int> chapters;
    // Each chapter comes once, in the order in which the table first mentions it.
    for (const auto& row : G::GameDB().DB->LevelMenuChallenges)
        if (std::ranges::find(chapters, row->ChapterId) == chapters.end()) chapters.push_back(row->ChapterId);
    return chapters;
}

// ---- Upgrades

inline std::vector<Ability*> LevelBot::Upgrades() {
    std::vector<Ability*> all = G::WarehouseManager().GetAllAbility();
    for (Ability* ability : G::ConveyorBeltManager().GetAllAbility()) all.push_back(ability);
    // A template, because drone and commander are of different types. Either may be missing, and
    // their passive abilities are left out.
    auto add = [&](auto* owner) {
        if (!owner) return;
        for (auto& [type, ability] : owner->abilities)
            if (!ability->isPassive()) all.push_back(ability);
    };
    add(G::DroneManager().GetSelectedDrone());
    add(G::CommanderManager().GetSelectedCommander());
    return all;
}

// The workshop opens its tabs one after the other.
inline std::vector<Ability*> LevelBot::OnSale() {
    auto isClosed = [](const std::string& tab) {
        auto rule = FindRow(G::GameDB().DB->AvailabilityRules, &AvailabilityRuleDB::Id, tab);
        // A tab without a rule counts as open. Warehouse and belt have no check here, so their
        // upgrades stay on sale.
        return rule && !ComplexExpression(rule->RequirementExpression).MeetRequirement();
    };
    std::vector<Ability*> all = Upgrades();
    auto remove = [&](const std::string& typePrefix) {
        std::erase_if(all, [&](Ability* ability) { return ability->abilityType().starts_with(typePrefix); });
    };
    if (isClosed("TabDrone")) remove("drone");
    if (isClosed("TabCommander")) remove("commander");
    return all;
}

inline void LevelBot::Raise(Ability& ability) {
    DateTime now = ODateTime::Now();
    // The timer is given a span wholly in the past, begun 2 seconds ago and ended 1 second ago, so
    // that no waiting is left before the level rises. Nothing is paid.
    ability.timerUpgrading = Timer(now - TimeSpan::FromSeconds(2), now - TimeSpan::FromSeconds(1));
    ability.LevelUp();
}

inline void LevelBot::SetUpgrades(const std::string& typePrefix, int level) {
    auto isMeant = [&](Ability* ability) {
        bool isType = typePrefix == "all" || ability->abilityType().starts_with(typePrefix);
        return isType && !ability->isLevelMax && ability->level() < level;
    };
    bool isKnown = false;
    // A wrong prefix is told apart from upgrades that are high enough already: the first throws,
    // the second leaves nothing to do.
    for (Ability* ability : Upgrades())
        isKnown |= typePrefix == "all" || ability->abilityType().starts_with(typePrefix);
    if (!isKnown) throw std::runtime_error("no upgrade " + typePrefix + " in this chapter");
    while (true) {
        // The list is fetched again after each single step, because a commander who rises gets
        // other abilities. An ability at level 1 with a target of 3 is raised in two rounds; one
        // above the target is not lowered.
        std::vector<Ability*> all = Upgrades();
        auto next = std::ranges::find_if(all, isMeant);
        if (next == all.end()) return;
        Raise(**next);
    }
}

inline void LevelBot::CollectUpgrades() {
    for (Ability* ability : Upgrades())
        if (ability->IsToBeCollected()) ability->LevelUp();
}

// Which the training has brought.
inline void LevelBot::OpenCommanderChests() {
    for (const auto& chest : G::Data().UserData->ChestRewardSaves) {
        // The exchange marks the chest as claimed and tells whether it was before, so that its
        // reward is given once.
        if (std::exchange(chest->IsClaimed, true)) continue;
        RewardFactory::FetchRewardFromTemplate(chest->RewardTemplateId);
    }
}

static double PriceOf(const Ability& ability) {
    // An upgrade without a price in money counts as 0 and so comes first in the order of Cheapest.
    for (const Price& price : ability.listPrices)
        if (price.CurrencyType == CurrencyType::Money) return price.Value;
    return 0;
}

inline Ability* LevelBot::Cheapest() {
    std::vector<Ability*> all = OnSale();
    // An upgrade whose timer is in use can't be bought again until it has been collected.
    std::erase_if(all, [](Ability* ability) {
        return ability->isLevelMax || ability->timerUpgrading.State() != TimerState::None;
    });
    // Price decides first. At equal prices the recommended one wins, since false sorts before
    // true.
    auto order = [](Ability* ability) { return std::pair(PriceOf(*ability), !ability->isRecommended()); };
    auto first = std::ranges::min_element(all, {}, order);
    return first == all.end() ? nullptr : *first;
}

inline double LevelBot::NextPrice() const {
    Ability* next = Cheapest();
    return next ? PriceOf(*next) : 0;
}

inline std::string LevelBot::BuyUpgrades() {
    std::string bought;
    CollectUpgrades();
    OpenCommanderChests();
    // Ends at the first purchase that fails. As the cheapest is tried each time, the dearer ones
    // needn't be.
    for (Ability* next = Cheapest(); next && next->BuyUpgrade() == PurchaseState::success;
         next = Cheapest()) {
        // The level rises only when the upgrade is collected, so the one just bought is a step
        // above the present.
        bought += next->abilityType() + " " + std::to_string(next->level() + 1) + ", ";
        Run(10);  // most are ready soon
        // Collected before the next choice, so that a finished upgrade can be on offer again and
        // the chests' rewards can be spent.
        CollectUpgrades();
        OpenCommanderChests();
    }
    return bought;
}

inline double LevelBot::OwnedShare() const {
    // Upgrades behind closed tabs don't count, so the share can fall when a tab opens.
    return Ability::ProgressOf(OnSale());
}

inline void LevelBot::Complete(int level) {
    SaveOf(level)->ChallengeCompleted = true;
    OpenChest(level);
}

inline void LevelBot::OpenChest(int level) {
    auto save = SaveOf(level);
    auto row = save->GetChallengeDB();
    if (!row || row->ChallengeChestRewardTemplateId.empty()) return;
    // PlayLevel and Complete both come here. The flag in the save keeps the reward from being
    // given twice, also when a level is won again.
    if (std::exchange(save->IsChallengeChestRewardGiven, true)) return;
    RewardFactory::FetchRewardFromTemplate(row->ChallengeChestRewardTemplateId);
}
