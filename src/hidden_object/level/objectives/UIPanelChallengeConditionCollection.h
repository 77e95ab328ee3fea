#pragma once

#include "core/records/db/LadderRows.h"
#include "hidden_object/level/objectives/PanelAbstractObjective.h"
#include "platform/ui/Button.h"
#include "ui/framework/UIPanel.h"

// The objectives of a level as a list of rows: in the level, at its end, and where levels are chosen.
class UIPanelChallengeConditionCollection : public UIPanel {
public:
    CLASS(UIPanelChallengeConditionCollection, UIPanel)
    FIELDS(ContainerTransform, CloseButton)
    OPTIONAL(ContainerTransform, CloseButton)

    // With a checker the rows say what was reached; `mentionGoal` adds what was asked for.
    void SetConditions(const LevelMenuChallengeDB& challenge, bool showDescription,
                       const UIPanelChallengeConditionChecker* checker = nullptr, bool mentionGoal = false);
    // The same for a level whose conditions are not those of its row.
    void SetConditions(const Table<LevelMenuChallengePassConditionDB>& conditions,
                       const LevelMenuChallengeDB& challenge, bool showDescription,
                       const UIPanelChallengeConditionChecker* checker = nullptr, bool mentionGoal = false);
    void UpdateConditionStatus(const std::string& threshold, int status, const std::string& value,
                               ConditionType type, bool isFinalDecision = false);
    void CloseCollection() { Hide(); }

    // What a level really asks for: never more things than it has.
    static std::string GoalOf(const LevelMenuChallengeConditionDB& condition,
                              const LevelMenuChallengeDB& challenge);
    static void SayMainGoal(Text* text, const LevelMenuChallengeDB& challenge);  // "Reach 5 objects"

    // Holds the rows "Panel ObjectsSelected Objective" and so on; null: the object itself does.
    Ref<SceneObject> ContainerTransform;
    Ref<Button> CloseButton;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::vector<PanelAbstractObjective*> Rows() const;
};
