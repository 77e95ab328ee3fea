/*
 * Plays the game by taps until a condition holds. GoOn is the loop: it asks isThere, lets Act do
 * the next obvious thing, presses one of the caller's ways only when Act has found nothing for a
 * while, and then lets game time pass. Act puts a tutorial first, then the standing answers, then
 * a running level, then a dialogue. Enter, Finish and Win each hand GoOn their own ways and
 * condition; the conditions of Enter and Win also press the buttons that change the chapter.
 */
#include "support/NewPlayer.h"

#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "dialogue/scene/UIDialogue.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "platform/object/Scenes.h"
#include "platform/text/DeviceClock.h"
#include "platform/ui/Button.h"
#include "platform/ui/EventSystem.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

// Whatever else is open, these are always pressed.
static const NewPlayer::Buttons answers = {
    "PrivacyContainer/AcceptButton",      "TapToContinueCanvas",           "UIPopupDailyLogin/ButtonClaim",
    "UIPopupLevelUp/confirmButton",       "panelGlobalReward/buttonClaim", "UIPopupChestRewards/claimButton",
    "UIPopupLogin/buttonLoginGuest",      "UIPopupConfirmation/buttonOK",  "popupChapterComplete/closeButton",
    "UIPopupChapterEnded/continueButton", "loadingDialogue/buttonPlay",    "UIPopupPlayShard/playButton",
    "UIPopupDailyOffer/buttonClose",      "collectTechUpgrades",           "StartButton",
    "UIPopupUnlockedChar/nextBtn",        "UIPopupReward/buttonOK"};

NewPlayer::NewPlayer(Options options) : PlayerGame(options) {
    // Has to come before the scene loads: the callback that PlayerGame registered reads
    // knowsPrologue once the data is initialized, and would complete the prologue.
    knowsPrologue = knowsKeys = false;
    LoadScene("0_SceneInitial");
}

// ---- What to press

// A button, or a part of one.
static bool CanBePressed(const SceneObject& object) {
    // The hit may be the button itself or a part of it; whatever else lies over the middle, such
    // as a popup, makes the press impossible.
    const SceneObject* hit = EventSystem::HitTest(TestGame::MiddleOf(object));
    const Button* button = object.GetComponentInParents<Button>();
    return hit && button && hit->IsChildOf(button->object) && button->IsInteractable();
}

static std::string ShownButtons() {
    std::string names;
    for (Scene* scene : Scenes::All())
        for (SceneObject* root : scene->Roots())
            for (Button* button : root->GetComponentsInChildren<Button>())
                if (CanBePressed(*button->object))
                    names += button->object->Parent()->name + "/" + button->object->name + " ";
    return names;
}

void NewPlayer::GoOn(const std::string& where, const Buttons& ways, const std::function<bool()>& isThere) {
    double idle = 0;
    // Both limits count seconds of game time. The ways get their turn in the third pass in a row
    // without anything to do, when idle is 2, and thirty idle passes in a row end in the
    // exception.
    for (double all = 0; all < 900 && idle < 30;) {
        if (isThere()) return;
        double pause = Act();
        if (pause == 0 && idle > 1 && Press(ways)) pause = 1;  // first sees what opens by itself
        idle = pause > 0 ? 0 : idle + 1;
        pause = std::max(pause, 1.0);
        all += pause;
        DeviceClock::Advance(TimeSpan::FromSeconds(pause));
        Run(Seconds(pause));
    }
    throw std::runtime_error("nothing leads " + where + ", but there is " + ShownButtons());
}

// Returns the seconds until the next tap, 0 when there was nothing to do.
double NewPlayer::Act() {
    // One tap at most before returning, so that the game can respond before the next look.
    if (FollowTutorial() || Press(answers)) return 1;
    const GameHiddenObject* level = G::GameHiddenObject();
    // A failed level is not searched any further, which leaves GoOn free to press the ReplayButton
    // that Win names.
    if (level && level->isStarted && !IsShown("FailedPanel")) {
        auto isWanted = [](const auto& item) { return !item->hiddenObject->isSelected; };
        // Counted before FindOne, whose tap may select one of them and make the number smaller.
        int wanted = int(std::ranges::count_if(ConveyorBelt::myInstance()->conveyorbeltItems, isWanted));
        mostOnBelt = std::max(mostOnBelt, wanted);
        FindOne();
        return 4;
    }
    if (!UIDialogue::myInstance() || Scenes::Active()->Name() != "SceneDialogue") return 0;
    ReadOn();
    return 1;
}

bool NewPlayer::Press(const Buttons& buttons) {
    for (const char* button : buttons)
        if (IsShown(button) && CanBePressed(*Find(button))) return Tap(button), true;
    return false;
}

bool NewPlayer::FollowTutorial() {
    const UIPopupTutorial* tutorial = G::Popup() ? G::Popup()->popupTutorial.Get() : nullptr;
    if (!tutorial || !tutorial->isActive) return false;
    // An active tutorial takes the whole pass, even when it points at nothing: then its close
    // button gets the tap.
    bool pointsAtSomething = tutorial->buttonHit->object->IsActive();
    TapAt(*(pointsAtSomething ? tutorial->buttonHit : tutorial->buttonClose)->object);
    return true;
}

// ---- Through the game

void NewPlayer::Enter(int chapter) {
    GoOn("into chapter " + std::to_string(chapter),
         {"HOResult/homeButton", "UIPanelTechUpgrade/buttonClose", "pageMiniGame/buttonClose",
          "_UIPopupStory/unlockButton", "_UIPopupStory/playButton", "UIPopupChapterMenuSwitch/buttonClose",
          "pageMain/playButton"},
         [=, this] {
             // Home shows the chapter that was read last.
             bool isBefore = G::Chapter().CurrentChapter()->ID() < chapter;
             if (isBefore && !G::Popup()->IsPopupActive()) Press({"pageMain/nextChapterButton"});
             bool isStarted = G::Chapter().GetChapter(chapter)->Started();
             // The started flag alone is not enough: the dialogue and its nodes must be there too,
             // so that the caller finds a line to read.
             return isStarted && UIDialogue::myInstance() && KD::nodeData;
         });
}

void NewPlayer::Finish(int chapter) {
    GoOn("through chapter " + std::to_string(chapter),
         {"_UIPopupStory/unlockButton", "_UIPopupStory/playButton", "StoryButton", "pageMain/playButton"},
         [=] {
             const Chapter* row = G::Chapter().GetChapter(chapter);  // none while the game starts
             return row && row->Completed();
         });
}

void NewPlayer::Win(int level, int chapter) {
    // Reset only here, so the maximum also covers failed tries that are played again on the way.
    mostOnBelt = 0;
    GoOn("to the result of level " + std::to_string(level),
         {"FailedPanel/ReplayButton", "HOResult/continueButton", "_UIPopupMiniGame/playButton",
          "_UIPopupMiniGame/unlockButton", "UIPopupChapterMenuSwitch/buttonClose",
          "UIPanelTechUpgrade/buttonClose", "pageMiniGame/nextSign", "pageMain/ladderButton"},
         [=, this] {
             // The key in a chest may have led on to the next chapter.
             bool hasLeft = G::Chapter().CurrentChapter()->ID() > chapter;
             if (hasLeft && !G::Popup()->IsPopupActive()) Press({"pageMain/prevChapterButton"});
             // The result of another level does not end the loop: the save of this one must be
             // completed, or continueButton leads on.
             if (!IsShown("HOResult")) return false;
             auto save =
                 FindRow(G::Data().UserData->LevelMenuChallengeSaves, &LevelMenuChallengeSave::ChapterId,
                         chapter, &LevelMenuChallengeSave::Level, level);
             return save && save->ChallengeCompleted;
         });
}
