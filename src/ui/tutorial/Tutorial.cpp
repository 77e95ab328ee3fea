/*
 * Keeps the state of one tutorial in save data that it shares with its other holders, and builds
 * its trigger and completion requirements from the database entry. Start has no effect once it is
 * completed, Complete none unless it is running, and Reset clears all three flags.
 */
#include "ui/tutorial/Tutorial.h"

#include "platform/reflect/Variant.h"

static std::shared_ptr<ExpressionRequirement> CreateRequirement(const std::string& expression,
                                                                const std::string& target) {
    // Without an expression there is no requirement, so users must expect null. "Level" and "5"
    // would give "Level = 5".
    if (expression.empty()) return nullptr;
    return RequirementFactory::CreateExpressionRequirement(expression + " = " + target);
}

Tutorial::Tutorial(std::shared_ptr<const TutorialDB> db, std::shared_ptr<TutorialSave> saveData)
    : TriggerRequirement(CreateRequirement(db->TriggerExpression, db->TriggerTargetValue)),
      CompleteRequirement(CreateRequirement(db->CompleteExpression, db->CompleteTargetValue)),
      _db(std::move(db)),
      _saveData(std::move(saveData)) {}

void Tutorial::Start() {
    if (!Completed()) _saveData->Started = true;
}

void Tutorial::Complete() {
    if (!IsRunning()) return;
    _saveData->Started = false;
    _saveData->Completed = _saveData->IsDisplayed = true;
}

void Tutorial::Reset() {
    _saveData->Started = _saveData->Completed = _saveData->IsDisplayed = false;
}

std::string Tutorial::ToText() const {
    std::string text = "Tutorial ##########\nTutorialDB : " + ::ToText(*_db);
    text += "\nTutorialSave : " + ::ToText(*_saveData);
    text += "\nTriggerRequirement : " + (TriggerRequirement ? TriggerRequirement->ToText() : "");
    text += "\nCompleteRequirement : " + (CompleteRequirement ? CompleteRequirement->ToText() : "");
    return text;
}
