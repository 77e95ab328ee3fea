// Stands in until the real UIPanelChallengeConditionCollection.cpp is there.
#include "hidden_object/level/objectives/UIPanelChallengeConditionCollection.h"

REGISTER_CLASS(UIPanelChallengeConditionCollection)

void UIPanelChallengeConditionCollection::OnEnable() {}
void UIPanelChallengeConditionCollection::OnDisable() {}
// Takes the conditions without keeping or showing them, so nothing about the level can be read
// back from here.
void UIPanelChallengeConditionCollection::SetConditions(const LevelMenuChallengeDB&, bool,
                                                        const UIPanelChallengeConditionChecker*, bool) {}
// The new status is dropped as well, so progress counted by the checker does not appear on this
// panel.
void UIPanelChallengeConditionCollection::UpdateConditionStatus(const std::string&, int, const std::string&,
                                                                ConditionType, bool) {}
