// Stands in until the real UIPanelChallengeConditionChecker.cpp is there.
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/GameHiddenObject.h"
REGISTER_CLASS(UIPanelChallengeConditionChecker)
static Ref<UIPanelChallengeConditionChecker> current;
UIPanelChallengeConditionChecker* UIPanelChallengeConditionChecker::myInstance() {
    return current;
}

// The instance is set only here; enabling a checker does not make it current.
void UIPanelChallengeConditionChecker::SetInstance(UIPanelChallengeConditionChecker* checker) {
    current = checker;
}
void UIPanelChallengeConditionChecker::OnEnable() {}
void UIPanelChallengeConditionChecker::OnDisable() {}
void UIPanelChallengeConditionChecker::Init(std::shared_ptr<LevelMenuChallengeDB> row,
                                            GameHiddenObject* level, const std::optional<InitValues>&) {
    // Starts the new level undecided and drops what the previous one left in the three maps.
    challenge = row, hiddenObject = level, decisionMade = false;
    conditionStatus.clear(), conditionThresholds.clear(), conditionValues.clear();
    for (auto& condition : row->getChallengeConditions()) {
        // A type that cannot be parsed is filed under None. When two conditions share a type, the
        // later one replaces the threshold of the earlier.
        ConditionType type = ParseEnum(condition->ConditionType, ConditionType::None);
        conditionStatus[type] = 0, conditionThresholds[type] = condition->ConditionValue,
        conditionValues[type] = "0";
    }
}
void UIPanelChallengeConditionChecker::HideEndPanels() {}
int UIPanelChallengeConditionChecker::CheckConditions() {
    return 0;
}
// Reports success whatever has been counted, while CheckConditions reports 0.
bool UIPanelChallengeConditionChecker::AreMainConditionsSucceed() {
    return true;
}
int UIPanelChallengeConditionChecker::GetObjectsSelected() const {
    auto goal = conditionThresholds.find(ConditionType::ObjectsSelected);
    // A level without this condition gives 0. Where there is one, its text must begin with a
    // number, or std::stoi throws.
    return goal == conditionThresholds.end() ? 0 : std::stoi(goal->second);
}
void UIPanelChallengeConditionChecker::RegisterColor(ObjectColorType color) {
    lastColor = color;
}
void UIPanelChallengeConditionChecker::SetScore(float) {}
void UIPanelChallengeConditionChecker::SetCash(float) {}
void UIPanelChallengeConditionChecker::ShowFinalSuccess() {}
void UIPanelChallengeConditionChecker::Add(ConditionType type, int amount) {
    // Values are kept as text: "2" plus 3 becomes "5". Types that the level does not list are
    // ignored, so Init must have run first.
    if (conditionValues.contains(type))
        conditionValues[type] = std::to_string(std::stoi(conditionValues[type]) + amount);
}
