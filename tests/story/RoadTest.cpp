#include <gtest/gtest.h>

#include "core/engine/GameEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "platform/base/Screen.h"
#include "platform/object/Scenes.h"
#include "platform/text/DeviceClock.h"
#include "platform/ui/Button.h"
#include "platform/ui/EventSystem.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "ui/popups/UIPopupManager.h"
#include "ui/tutorial/UIPopupTutorial.h"

namespace {

using Buttons = std::vector<const char*>;

constexpr int One = ChapterManager::ChapterOneID, Two = 1010102;

// Whatever else is open, these are always pressed.
const Buttons answers = {"PrivacyContainer/AcceptButton",
                         "TapToContinueCanvas",
                         "UIPopupDailyLogin/ButtonClaim",
                         "UIPopupLevelUp/confirmButton",
                         "panelGlobalReward/buttonClaim",
                         "UIPopupChestRewards/claimButton",
                         "UIPopupLogin/buttonLoginGuest",
                         "UIPopupConfirmation/buttonOK",
                         "popupChapterComplete/closeButton",
                         "loadingDialogue/buttonPlay",
                         "UIPopupPlayShard/playButton",
                         "collectTechUpgrades",
                         "StartButton"};

// Somebody who has never seen the game: follows the lessons, takes what is offered, reads, searches, and
// presses nothing that is covered.
class NewPlayer : public PlayerGame {
public:
    explicit NewPlayer(Options options) : PlayerGame(options) {
        knowsPrologue = knowsKeys = false;
        LoadScene("0_SceneInitial");
    }

    void Finish(int chapter) {
        GoOn("through chapter " + std::to_string(chapter),
             {"_UIPopupStory/playButton", "pageMain/playButton"}, [=] {
                 const Chapter* row = G::Chapter().GetChapter(chapter);  // none while the game starts
                 return row && row->Completed();
             });
    }

    void Win(int level) {
        mostOnBelt = 0;
        GoOn(
            "to the result of level " + std::to_string(level),
            {"HOResult/continueButton", "_UIPopupMiniGame/playButton", "UIPopupChapterMenuSwitch/GamesButton",
             "UIPanelTechUpgrade/buttonClose", "pageMiniGame/buttonClose", "pageMain/playButton"},
            [=, this] {
                if (!IsShown("HOResult")) return false;
                auto save =
                    FindRow(G::Data().UserData->LevelMenuChallengeSaves, &LevelMenuChallengeSave::ChapterId,
                            One, &LevelMenuChallengeSave::Level, level);
                return save && save->ChallengeCompleted;
            });
    }

    void UpgradeGears() {
        GoOn("to slower gears",
             {"confirmationUpgradeButton", "techContainer/upgrade1", "HOResult/techUpgradeButton"},
             [] { return Gears().timerUpgrading.State() == TimerState::Started; });
    }

    void VisitShop() {
        GoOn("into the shop", {"cashButton"}, [this] { return IsShown("UIPanelGameShop"); });
        GoOn("out of the shop", {"UIPanelGameShop/buttonClose"},
             [this] { return !IsShown("UIPanelGameShop"); });
    }

    void BeginChapterTwo() {
        GoOn("to chapter 2",
             {"HOResult/homeButton", "UIPanelTechUpgrade/buttonClose", "pageMain/nextChapterButton"},
             [] { return G::Chapter().CurrentChapter()->ID() == Two; });
        GoOn("into chapter 2",
             {"_UIPopupStory/unlockButton", "_UIPopupStory/playButton", "pageMain/playButton"},
             [] { return UIDialogue::myInstance() && KD::nodeData; });
    }

    static Ability& Gears() { return *G::ConveyorBeltManager().GetAbility("conveyorBelt_objectTimeWindow"); }

    int mostOnBelt = 0;  // of the present level

private:
    // Ends the test when the player does not know what to press, or gets nowhere.
    void GoOn(const std::string& where, const Buttons& ways, const std::function<bool()>& isThere) {
        double idle = 0;
        for (double all = 0; all < 900 && idle < 30;) {
            if (isThere()) return;
            double pause = Act(ways);
            idle = pause > 0 ? 0 : idle + 1;
            pause = std::max(pause, 1.0);
            all += pause;
            DeviceClock::Advance(TimeSpan::FromSeconds(pause));
            Run(Seconds(pause));
        }
        throw std::runtime_error("nothing leads " + where + ", but there is " + ShownButtons());
    }

    // Returns the seconds until the next tap, 0 when there was nothing to do.
    double Act(const Buttons& ways) {
        if (FollowLesson() || Press(answers)) return 1;
        if (const GameHiddenObject* level = G::GameHiddenObject(); level && level->isStarted) return Search();
        return Read() ? 1 : Press(ways) ? 2 : 0;
    }

    bool Press(const Buttons& buttons) {
        for (const char* button : buttons)
            if (IsShown(button) && CanBePressed(*Find(button))) return Tap(button), true;
        return false;
    }

    static bool CanBePressed(const SceneObject& object) {
        const SceneObject* hit = EventSystem::HitTest(MiddleOf(object));
        const Button* button = object.GetComponent<Button>();
        return hit && hit->IsChildOf(&object) && button && button->IsInteractable();
    }

    bool FollowLesson() {
        const UIPopupTutorial* lesson = G::Popup() ? G::Popup()->popupTutorial.Get() : nullptr;
        if (!lesson || !lesson->isActive) return false;
        bool pointsAtSomething = lesson->buttonHit->object->IsActive();
        TapAt(*(pointsAtSomething ? lesson->buttonHit : lesson->buttonClose)->object);
        return true;
    }

    bool Read() {
        if (!UIDialogue::myInstance() || Scenes::Active()->Name() != "SceneDialogue") return false;
        const UIDialoguePanel* panel = UIDialogue::myInstance()->currentDialoguePanel;
        bool isAsked = panel && panel->panelState == DialoguePanelStateEnum::showOption;
        auto* option = isAsked
                           ? panel->panelDialogueOption->object->GetComponentInChildren<UIDialogueButton>()
                           : nullptr;
        if (option)
            TapAt(*option->button->object);
        else
            TapAt(Vector2(float(Screen::Width()), float(Screen::Height())) / 2);
        return true;
    }

    double Search() {
        std::vector<Ref<HiddenObject>> things;
        for (auto& item : ConveyorBelt::myInstance()->conveyorbeltItems) things.push_back(item->hiddenObject);
        mostOnBelt = std::max(mostOnBelt, int(things.size()));
        const GameHiddenObject& level = *G::GameHiddenObject();
        bool isVeiled = HOScriptableData::myInstance()->IsVeiled();
        if (isVeiled) things = level.GetAllHiddenObjects();
        for (HiddenObject* thing : things) {
            if (thing->isSelected || thing->isFounded) continue;
            TapAt(*thing->object);
            if (thing->_memoryPair) TapAt(*thing->_memoryPair->object);
            break;
        }
        if (!isVeiled && !level.DronesLocked()) {
            for (Drone* drone : level.droneList)
                if (!drone->isLocked && !drone->isBusy && drone->HasCapacity()) TapAt(*drone->object);
            TapAt(*Warehouse::myInstance()->object);
        }
        return 4;
    }

    static std::string ShownButtons() {
        std::string names;
        for (Scene* scene : Scenes::All())
            for (SceneObject* root : scene->Roots())
                for (Button* button : root->GetComponentsInChildren<Button>())
                    if (CanBePressed(*button->object)) names += button->object->name + " ";
        return names;
    }
};

void CloseAndOpen(std::unique_ptr<NewPlayer>& player) {
    double money = G::Player().Money();
    std::string now = DeviceClock::Now().ToText("yyyyMMdd HH:mm:ss");
    TestGame::Options device{
        .width = Screen::Width(), .height = Screen::Height(), .folder = player->LeaveFolder()};
    player.reset();
    player = std::make_unique<NewPlayer>(device);
    player->SetDate(now);
    player->RunUntil([] { return G::Engine()->Started(); });
    EXPECT_EQ(G::Player().Money(), money);
}

}  // namespace

TEST(Road, LeadsFromTheFirstTapToChapterTwo) {
    for (auto [width, height] : {std::pair{1280, 720}, {2340, 1080}, {1024, 768}}) {
        SCOPED_TRACE(std::to_string(width) + " x " + std::to_string(height));
        auto player = std::make_unique<NewPlayer>(TestGame::Options{.width = width, .height = height});
        player->Finish(ChapterManager::PrologueID);
        player->Finish(One);
        for (int level = 1; level <= 10; ++level) {
            player->Win(level);
            bool hasBelt = level != 7;  // pairs are found without one
            EXPECT_EQ(player->mostOnBelt, !hasBelt ? 0 : level < 3 ? 3 : 4) << "in level " << level;
            if (level == 3) player->UpgradeGears();
            if (level == 4 || level == 7) CloseAndOpen(player);
            if (level == 5) player->VisitShop();
        }
        EXPECT_EQ(NewPlayer::Gears().level(), 2);
        player->BeginChapterTwo();
    }
}
