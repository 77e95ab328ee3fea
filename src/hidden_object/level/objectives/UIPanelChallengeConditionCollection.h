#pragma once

#include "core/records/db/LadderRows.h"
#include "hidden_object/level/objectives/PanelAbstractObjective.h"
#include "platform/ui/Button.h"
#include "ui/framework/UIPanel.h"

class UIPanelChallengeConditionChecker;

// The objectives of a level as a list of rows: in the level, at its end, and where levels are chosen.
class UIPanelChallengeConditionCollection : public UIPanel {
public:
    CLASS(UIPanelChallengeConditionCollection, UIPanel)
    FIELDS(ContainerTransform, CloseButton)
    OPTIONAL(ContainerTransform, CloseButton)

    // With a checker the rows say what was reached; `mentionGoal` adds what was asked for.
    void SetConditions(const LevelMenuChallengeDB& challenge, bool showDescription,
                       const UIPanelChallengeConditionChecker* checker = nullptr, bool mentionGoal = false);
    void UpdateConditionStatus(const std::string& threshold, int status, const std::string& value,
                               ConditionType type, bool isFinalDecision = false);
    void CloseCollection() { Hide(); }

    Ref<SceneObject>
        ContainerTransform;  // holds the rows "Panel ObjectsSelected Objective", ...; none: itself
    Ref<Button> CloseButton;

protected:
    void OnEnable() override;
    void OnDisable() override;
};
