#pragma once

#include <memory>

#include "core/records/db/ConfigRows.h"
#include "core/records/save/ServiceSaves.h"
#include "economy/rewards/Requirement.h"

// One tutorial: what the database says of it, and how far the player is.
class Tutorial : public RefTarget {
public:
    explicit Tutorial(std::shared_ptr<const TutorialDB> db);

    const std::string& Name() const { return _db->Name; }
    const std::string& Description() const { return _db->Description; }  // an entry of the string tables
    const std::string& NextTutorial() const { return _db->NextTutorial; }
    bool IsEnabled() const { return _db->IsEnabled; }
    bool BreakCallback() const { return _db->BreakCallback; }  // a refused step does not go on with the next

    bool Started() const { return Save().Started; }
    bool Completed() const { return Save().Completed; }
    void SetCompleted(bool value) { Save().Completed = value; }
    bool isDisplayed() const { return Save().IsDisplayed; }  // it was completed once
    bool ShowThisAgain() const { return Save().ShowThisAgain; }
    void SetShowThisAgain(bool value) { Save().ShowThisAgain = value; }
    bool IsAvailable() const { return IsEnabled() && !Completed(); }
    bool IsRunning() const { return Started() && !Completed(); }

    void Start();
    void Complete();
    void Reset();

    // Values of the game that start and complete it by themselves; mostly null.
    std::shared_ptr<ExpressionRequirement> TriggerRequirement, CompleteRequirement;

    std::string ToString() const override;

private:
    TutorialSave& Save() const;

    std::shared_ptr<const TutorialDB> _db;
};
