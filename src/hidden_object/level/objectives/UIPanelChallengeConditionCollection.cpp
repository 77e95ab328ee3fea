/*
 * Fills a prepared list of objective rows from a level's conditions and keeps their progress texts
 * current. SetConditions switches all rows off, then finds the row for each condition by its
 * object's name and switches it on; UpdateConditionStatus later finds it by the type it shows.
 * GoalOf caps the goals for the rows, the main goal's text and the checker, so that all of them
 * speak of the same number.
 */
#include "hidden_object/level/objectives/UIPanelChallengeConditionCollection.h"

#include <algorithm>

#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "menus/UIManager.h"
#include "platform/text/ParseNumber.h"

REGISTER_CLASS(UIPanelChallengeConditionCollection)

void UIPanelChallengeConditionCollection::OnEnable() {
    if (!CloseButton) return;
    CloseButton->OnClick += {this, &UIPanelChallengeConditionCollection::CloseCollection};
    G::UI()->AddAndroidQueue({this, &UIPanelChallengeConditionCollection::CloseCollection});
}

void UIPanelChallengeConditionCollection::OnDisable() {
    // Undoes what OnEnable subscribed. The UI manager may already be null by now, hence the check.
    if (CloseButton) CloseButton->OnClick -= {this, &UIPanelChallengeConditionCollection::CloseCollection};
    if (UIManager* ui = G::UI())
        ui->RemoveAndroidQueue({this, &UIPanelChallengeConditionCollection::CloseCollection});
}

std::vector<PanelAbstractObjective*> UIPanelChallengeConditionCollection::Rows() const {
    const SceneObject* container = ContainerTransform ? ContainerTransform.Get() : object;
    // Inactive rows are included because SetConditions switches them off and has to find them
    // again for the next level.
    return container->GetComponentsInChildren<PanelAbstractObjective>(Inactive::Include);
}

std::string UIPanelChallengeConditionCollection::GoalOf(const LevelMenuChallengeConditionDB& condition,
                                                        const LevelMenuChallengeDB& challenge) {
    using enum ConditionType;
    auto type = ParseEnum<ConditionType>(condition.ConditionType);
    if (type != ObjectsSelected && type != ObjectsInWarehouse && type != ObjectsCorrectColor)
        return condition.ConditionValue;
    // Asking for 12 of 8 available things becomes "8". A text that is no number is taken as 0;
    // goals of other types keep their text unchanged.
    return ToString(
        std::min(ParseInt(condition.ConditionValue).value_or(0), challenge.NumberObjectsAvailable));
}

void UIPanelChallengeConditionCollection::SayMainGoal(Text* text, const LevelMenuChallengeDB& challenge) {
    auto type = ParseEnum<ConditionType>(challenge.MainConditionType);
    auto condition = challenge.getChallengeCondition(type);
    // A main type without a condition of its own is said with an empty goal.
    PanelAbstractObjective::SayGoal(text, type, condition ? GoalOf(*condition, challenge) : "");
}

void UIPanelChallengeConditionCollection::SetConditions(const LevelMenuChallengeDB& challenge,
                                                        bool showDescription,
                                                        const UIPanelChallengeConditionChecker* checker,
                                                        bool mentionGoal) {
    SetConditions(challenge.getChallengeConditions(), challenge, showDescription, checker, mentionGoal);
}

void UIPanelChallengeConditionCollection::SetConditions(
    const Table<LevelMenuChallengePassConditionDB>& conditions, const LevelMenuChallengeDB& challenge,
    bool showDescription, const UIPanelChallengeConditionChecker* checker, bool mentionGoal) {
    auto rows = Rows();
    // Besides hiding rows of the level before, this clears the mark that the loop below uses to
    // tell which rows are taken.
    for (PanelAbstractObjective* row : rows) row->object->SetActive(false);
    for (const auto& condition : conditions) {
        std::string name = "Panel " + condition->ConditionType + " Objective";
        auto named = std::find_if(rows.begin(), rows.end(),
                                  [&](PanelAbstractObjective* row) { return row->object->name == name; });
        // A condition without a row of its name is left out of the list. A row that SetObjective
        // refused stays inactive, so a later condition of that kind can still fill it.
        if (named == rows.end() || (*named)->object->IsActiveSelf()) continue;  // the first of a kind counts
        PanelAbstractObjective& row = **named;
        row.object->SetActive(row.SetObjective(ParseEnum<ConditionType>(condition->ConditionType),
                                               GoalOf(*condition, challenge), showDescription, checker,
                                               mentionGoal));
        // Moves the main goal to the top. The loop goes on with the list fetched before, so the
        // new order does not disturb it.
        if (condition->ConditionType == challenge.MainConditionType) row.object->SetAsFirstSibling();
    }
}

void UIPanelChallengeConditionCollection::UpdateConditionStatus(const std::string& threshold, int status,
                                                                const std::string& value, ConditionType type,
                                                                bool isFinalDecision) {
    for (PanelAbstractObjective* row : Rows()) {
        if (row->myType != type || !row->object->IsActive()) continue;
        bool isMet = status == 1;
        // A value of 3 with a goal of 5 reads "3/5"; once the goal is met, the value stands alone.
        row->SetObjectiveStatus(isMet ? value : value + "/" + threshold, status, isMet && isFinalDecision);
    }
}
