/*
 * Joins a read-only database record with the player's save for it. The two requirements are built
 * once, in the constructor, while the save is looked up again at each access. Start, Complete and
 * Reset only change flags in that save.
 */
#include "menus/tutorial/Tutorial.h"

#include "core/records/save/UserData.h"
#include "platform/reflect/Variant.h"
#include "saves/DataManager.h"

static std::shared_ptr<ExpressionRequirement> CreateRequirement(const std::string& expression,
                                                                const std::string& target) {
    // An empty expression gives null, so whoever uses a requirement has to test it first, as
    // ToString does.
    if (expression.empty()) return nullptr;
    return RequirementFactory::CreateExpressionRequirement(expression + " = " + target);
}

// Members are initialized in the order of their declaration, so _db has to be declared after both
// requirements: they still read the parameter that it moves from.
Tutorial::Tutorial(std::shared_ptr<const TutorialDB> db)
    : TriggerRequirement(CreateRequirement(db->TriggerExpression, db->TriggerTargetValue)),
      CompleteRequirement(CreateRequirement(db->CompleteExpression, db->CompleteTargetValue)),
      _db(std::move(db)) {}

TutorialSave& Tutorial::Save() const {
    return *G::Data().UserData->GetTutorialSave(*_db);
}

void Tutorial::Start() {
    if (!Completed()) Save().Started = true;
}

void Tutorial::Complete() {
    if (!IsRunning()) return;
    TutorialSave& save = Save();
    save.Started = false;
    save.Completed = save.IsDisplayed = true;
}

void Tutorial::Reset() {
    TutorialSave& save = Save();
    save.Started = save.Completed = save.IsDisplayed = false;
}

std::string Tutorial::ToString() const {
    std::string text = "Tutorial ##########\nTutorialDB : " + ::ToString(*_db);
    text += "\nTutorialSave : " + ::ToString(Save());
    text += "\nTriggerRequirement : " + (TriggerRequirement ? TriggerRequirement->ToString() : "");
    text += "\nCompleteRequirement : " + (CompleteRequirement ? CompleteRequirement->ToString() : "");
    return text;
}
