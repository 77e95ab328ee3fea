// Stands in until the real PanelAbstractObjective.cpp is there.
#include "hidden_object/level/objectives/PanelAbstractObjective.h"

REGISTER_CLASS(PanelAbstractObjective)

bool PanelAbstractObjective::SetObjective(ConditionType, const std::string&, bool,
                                          const UIPanelChallengeConditionChecker*, bool) {
    return false;
}
void PanelAbstractObjective::SetObjectiveStatus(const std::string&, int, bool) {}
