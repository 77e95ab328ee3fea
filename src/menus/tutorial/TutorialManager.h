#pragma once

#include "core/engine/AbstractEngine.h"
#include "menus/tutorial/Tutorial.h"
#include "menus/tutorial/TutorialType.h"

// Which tutorials the player has seen, and which one runs. Screens ask here whether to show one, and show it
// through the popup manager; its overlay starts and completes the tutorial.
class TutorialManager : public AbstractEngine<TutorialManager> {
public:
    CLASS(TutorialManager, PlainEngine)

    // ---- For screens
    bool isTutorialRunning() const;  // the UI is blocked meanwhile, see UIManager::IsBlocked
    bool isTutorialEnabled() const;  // the player's own switch
    void isTutorialEnabled(bool value);
    // Neither completed nor disabled by the database. The player's switch does not matter here.
    bool CheckTutorialIsAvailable(TutorialType type) const;
    bool IsCompleted(TutorialType type) const;
    // Whether the player is on the way: a tutorial that comes before this one in its sequence is completed.
    bool CheckPreviousTutorialCompleted(TutorialType type) const;

    Event<Tutorial&> OnTutorialStarted;
    Event<Tutorial&> OnTutorialCompleted;

    std::vector<std::unique_ptr<Tutorial>> Tutorials;      // in the order of the database, each name once
    Tutorial* GetTutorial(const std::string& name) const;  // null when there is no such one
    Tutorial* GetTutorial(TutorialType type) const { return GetTutorial(EnumName(type)); }
    Ref<Tutorial> currentTutorial;  // the one that runs

    // ---- For the overlay. They return false, with an error in the log, when it is not possible.
    bool CanStartTutorial(const std::string& name) const;
    bool CanStartTutorial(TutorialType type) const { return CanStartTutorial(EnumName(type)); }
    bool StartTutorial(const std::string& name);
    bool StartTutorial(TutorialType type) { return StartTutorial(EnumName(type)); }
    bool CompleteTutorial(const std::string& name);
    bool CompleteTutorial(TutorialType type) { return CompleteTutorial(EnumName(type)); }
    void ResetTutorial(const std::string& name);  // as if it had never been shown
    void SkipTutorial(TutorialType type);         // as if it had been: the player knows it already

    // ---- Sequences: tutorials that lead to one another
    // Finds them anew. One that was left in the middle begins again, unless it runs. For each level start.
    void CheckTutorialSequence();
    std::vector<Tutorial*> GetTutorialSequence(TutorialType type) const;  // empty when it is in none

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;

protected:
    void SetUp() override;
    double UpdateInterval() const override { return 0.5; }
    void UpdateEngine() override;

private:
    std::vector<Tutorial*> FollowSequence(Tutorial& first) const;
    void UpdateTutorial(Tutorial& tutorial);
    void OnStarted(Tutorial& tutorial);
    void OnCompleted(Tutorial& tutorial);

    std::vector<Tutorial*> activeTutorials;  // those that may still start or complete by themselves
    std::vector<std::vector<Tutorial*>> sequences;
};

namespace G {
TutorialManager& Tutorial();
}
