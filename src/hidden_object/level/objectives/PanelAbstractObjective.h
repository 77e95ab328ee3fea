#pragma once

#include "core/records/db/LadderRows.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class UIPanelChallengeConditionChecker;

bool IsLimit(ConditionType type);  // on something that may happen so many times, not more

// One objective: its goal before the level, how it stands meanwhile, and what has become of it.
class PanelAbstractObjective : public Component {
public:
    CLASS(PanelAbstractObjective, Component)
    FIELDS(Icon, QuantityLabelText, ChallengeStatusText, DescriptionText, ObjectiveFailedGO,
           ObjectiveSuccessGO)

    // False when there is nothing to show for it.
    virtual bool SetObjective(ConditionType type, const std::string& goal, bool showDescription,
                              const UIPanelChallengeConditionChecker* checker, bool mentionGoal);
    virtual void SetObjectiveStatus(const std::string& status, int passed, bool isFinalDecision);

    static void SayGoal(Text* text, ConditionType type, const std::string& goal);
    static Color ColorOf(ConditionType type);  // of what belongs to it; white when nothing is said

    ConditionType myType = ConditionType::None;
    Ref<Image> Icon;
    Ref<Text> QuantityLabelText, ChallengeStatusText, DescriptionText;
    Ref<SceneObject> ObjectiveFailedGO, ObjectiveSuccessGO;

protected:
    void ShowMarks(int passed, bool isFinalDecision);
};

// The star that the level asks for shows instead of a number.
class PanelStarObjective : public PanelAbstractObjective {
public:
    CLASS(PanelStarObjective, PanelAbstractObjective)
    FIELDS(GreyStar, GreenStar, YellowStar, PurpleStar, WaterStar, FireStar)

    bool SetObjective(ConditionType type, const std::string& goal, bool showDescription,
                      const UIPanelChallengeConditionChecker* checker, bool mentionGoal) override;
    void SetObjectiveStatus(const std::string& status, int passed, bool isFinalDecision) override;

    Ref<SceneObject> GreyStar, GreenStar, YellowStar, PurpleStar, WaterStar, FireStar;
};
