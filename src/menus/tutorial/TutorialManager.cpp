/*
 * Keeps one Tutorial object per database name and takes it from its start to its completion. Calls
 * by name or type come in through StartTutorial and CompleteTutorial, while UpdateEngine polls the
 * requirements of activeTutorials; both ways meet in OnStarted and OnCompleted, which update the
 * tutorial and currentTutorial, track the step and then raise the event. The plain pointers in
 * activeTutorials and sequences point at objects that Tutorials owns, so SetUp clears them before
 * it rebuilds that list.
 */
#include "menus/tutorial/TutorialManager.h"

#include <algorithm>

#include "accounts/TrackingManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "platform/services/AnalyticsNames.h"
#include "saves/DataManager.h"
#include "saves/SaveDataManager.h"

REGISTER_CLASS(TutorialManager)

TutorialManager& G::Tutorial() {
    return TutorialManager::Instance();
}

Engines TutorialManager::Dependencies() {
    return {&G::Player()};
}

void TutorialManager::SetUp() {
    activeTutorials.clear();
    sequences.clear();
    Tutorials.clear();
    for (const std::shared_ptr<TutorialDB>& db : G::GameDB().DB->Tutorials) {
        Tutorial tutorial(db);
        if (Tutorial* former = GetTutorial(db->Name)) {
            // Both share one save, which cannot say what the player has seen: neither is shown.
            tutorial.Reset();
            tutorial.SetCompleted(true);
            *former = tutorial;
        } else {
            Tutorials.push_back(std::make_unique<Tutorial>(tutorial));
        }
    }
    // Runs only after all rows are read, because a later row with the same name may still mark an
    // earlier tutorial as completed.
    for (const auto& tutorial : Tutorials)
        if (tutorial->IsAvailable()) activeTutorials.push_back(tutorial.get());
    CheckTutorialSequence();
}

// ---- For screens

bool TutorialManager::isTutorialRunning() const {
    // SkipTutorial leaves currentTutorial set, so the pointer alone does not prove that something
    // runs.
    return currentTutorial && currentTutorial->IsRunning();
}

constexpr const char* tutorialSwitch = "tutorialEnable";

bool TutorialManager::isTutorialEnabled() const {
    // Stored the other way round: 0 means on, and the setter writes -1 for off.
    return G::Save().GetInteger(tutorialSwitch) == 0;
}
void TutorialManager::isTutorialEnabled(bool value) {
    G::Save().SetInteger(tutorialSwitch, value ? 0 : -1);
}

Tutorial* TutorialManager::GetTutorial(const std::string& name) const {
    for (const auto& tutorial : Tutorials)
        if (tutorial->Name() == name) return tutorial.get();
    return nullptr;
}

bool TutorialManager::CheckTutorialIsAvailable(TutorialType type) const {
    const Tutorial* tutorial = GetTutorial(type);
    return tutorial && tutorial->IsAvailable();
}

bool TutorialManager::IsCompleted(TutorialType type) const {
    const Tutorial* tutorial = GetTutorial(type);
    // An unknown type is neither completed nor available, so false here does not mean that it can
    // be shown.
    return tutorial && tutorial->Completed();
}

// ---- From the start of a tutorial to its end

static bool Refuse(const std::string& name, const char* reason) {
    CDebug::LogError("Tutorial '", name, "' ", reason, " !!!");
    return false;
}
static bool RefuseWhileRunning() {
    CDebug::LogError("There another Tutorial currently running !!!");
    return false;
}

bool TutorialManager::CanStartTutorial(const std::string& name) const {
    const Tutorial* tutorial = GetTutorial(name);
    if (!tutorial) return Refuse(name, "not found");
    if (tutorial->Started()) return Refuse(name, "already started");
    if (tutorial->Completed()) return Refuse(name, "already completed");
    return !isTutorialRunning() || RefuseWhileRunning();
}

bool TutorialManager::StartTutorial(const std::string& name) {
    Tutorial* tutorial = GetTutorial(name);
    if (!tutorial) return Refuse(name, "not found");
    // Unlike CanStartTutorial, this accepts a tutorial that is already started. One whose save
    // says started but not completed can thus begin again, as long as none is running.
    if (tutorial->Completed()) return Refuse(name, "already completed");
    if (isTutorialRunning()) return RefuseWhileRunning();

    CDebug::Log("Tutorial '", name, "' start !!!");
    OnStarted(*tutorial);
    return true;
}

bool TutorialManager::CompleteTutorial(const std::string& name) {
    Tutorial* tutorial = GetTutorial(name);
    if (!tutorial) return Refuse(name, "not found");
    if (tutorial->Completed()) return Refuse(name, "already completed");
    if (!tutorial->Started()) return Refuse(name, "not yet started");

    OnCompleted(*tutorial);
    return true;
}

void TutorialManager::SkipTutorial(TutorialType type) {
    // Goes past OnCompleted, so there is no tracking and no event. The tutorial may stay in
    // activeTutorials, where UpdateTutorial passes over it because it is completed.
    if (Tutorial* tutorial = GetTutorial(type)) tutorial->SetCompleted(true);
}

void TutorialManager::ResetTutorial(const std::string& name) {
    if (Tutorial* tutorial = GetTutorial(name))
        tutorial->Reset();
    else
        Refuse(name, "not found");
}

static TrackingPayload Payload(const Tutorial& tutorial) {
    return {{"TutorialType", ParseEnum<TutorialType>(tutorial.Name())}};
}

void TutorialManager::OnStarted(Tutorial& tutorial) {
    tutorial.Start();
    // Set before the event, so that listeners already find this tutorial as the current one.
    currentTutorial = &tutorial;
    CDebug::Log("TutorialManager.onTutorialStarted(", tutorial, ")");
    G::Tracking()->DoTrack(AnalyticsEvent::TutorialBegin, Payload(tutorial));
    OnTutorialStarted(tutorial);
}

void TutorialManager::OnCompleted(Tutorial& tutorial) {
    tutorial.Complete();
    // A tutorial can complete by its own requirement while another one is current; that other one
    // must stay.
    if (currentTutorial == &tutorial) currentTutorial = nullptr;
    std::erase(activeTutorials, &tutorial);
    CDebug::Log("TutorialManager.onTutorialCompleted(", tutorial, ")");
    G::Tracking()->DoTrack(AnalyticsEvent::TutorialComplete, Payload(tutorial));
    OnTutorialCompleted(tutorial);
}

// ---- Tutorials that follow the game's values

void TutorialManager::UpdateEngine() {
    // Backwards, because a tutorial that completes leaves the list.
    for (int i = int(activeTutorials.size()) - 1; i >= 0; --i) UpdateTutorial(*activeTutorials[size_t(i)]);
}

void TutorialManager::UpdateTutorial(Tutorial& tutorial) {
    // One that nothing would complete must not block the UI for ever.
    if (tutorial.Completed() || !tutorial.CompleteRequirement) return;

    // Asked anew for each tutorial: once one has started in this pass and still runs, the others
    // no longer may. As the pass goes backwards, the later one in the list wins when several
    // triggers are met together.
    bool mayStart = tutorial.TriggerRequirement && !isTutorialRunning() && isTutorialEnabled();
    if (!tutorial.Started() && mayStart && tutorial.TriggerRequirement->MeetRequirement())
        OnStarted(tutorial);
    // Not an else, so a tutorial may start and complete in the same pass. Completion depends
    // neither on the player's switch nor on whether another one runs.
    if (tutorial.Started() && tutorial.CompleteRequirement->MeetRequirement()) OnCompleted(tutorial);
}

// ---- Sequences

static bool Contains(const std::vector<Tutorial*>& sequence, const Tutorial* tutorial) {
    return std::find(sequence.begin(), sequence.end(), tutorial) != sequence.end();
}

void TutorialManager::CheckTutorialSequence() {
    sequences.clear();
    for (const auto& tutorial : Tutorials) {
        auto holdsIt = [&](auto& sequence) { return Contains(sequence, tutorial.get()); };
        // With A leading to B and B to C, A yields {A, B, C}, and B and C are then skipped as
        // already held. This relies on A coming before B in Tutorials; otherwise B opens a list
        // {B, C} of its own first.
        if (tutorial->NextTutorial().empty() || std::any_of(sequences.begin(), sequences.end(), holdsIt))
            continue;
        sequences.push_back(FollowSequence(*tutorial));
    }
    for (const std::vector<Tutorial*>& sequence : sequences) {
        if (isTutorialRunning() && Contains(sequence, currentTutorial)) continue;
        // A sequence with nothing left to show keeps its state. With A completed and B still
        // available, both are reset, so that the player begins again at A.
        if (std::ranges::none_of(sequence, &Tutorial::IsAvailable)) continue;
        for (Tutorial* tutorial : sequence) tutorial->Reset();
    }
}

// The first tutorial gets in whatever its next name is, so a list may hold just one. A loop from A
// to B and back to A gives {A, B}.
std::vector<Tutorial*> TutorialManager::FollowSequence(Tutorial& first) const {
    std::vector<Tutorial*> sequence;
    // A name that leads nowhere, or back, ends it.
    for (Tutorial* next = &first; next && !Contains(sequence, next); next = GetTutorial(next->NextTutorial()))
        sequence.push_back(next);
    return sequence;
}

std::vector<Tutorial*> TutorialManager::GetTutorialSequence(TutorialType type) const {
    const Tutorial* tutorial = GetTutorial(type);
    for (const std::vector<Tutorial*>& sequence : sequences)
        if (Contains(sequence, tutorial)) return sequence;
    return {};
}

bool TutorialManager::CheckPreviousTutorialCompleted(TutorialType type) const {
    const Tutorial* own = GetTutorial(type);
    // One completed predecessor is enough. In {A, B, C} with only A completed, B and C give true,
    // and A gives false because the walk reaches it first.
    for (const Tutorial* tutorial : GetTutorialSequence(type)) {
        if (tutorial == own) return false;
        if (tutorial->Completed()) return true;
    }
    return false;
}
