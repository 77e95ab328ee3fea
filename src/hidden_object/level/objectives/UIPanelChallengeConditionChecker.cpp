#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"

#include <algorithm>

#include "core/engine/CDebug.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/units/StarItem.h"
#include "platform/text/Format.h"
#include "platform/text/ParseNumber.h"

REGISTER_CLASS(UIPanelChallengeConditionChecker)

using enum ConditionType;

UIPanelChallengeConditionChecker* UIPanelChallengeConditionChecker::myInstance() {
    GameHiddenObject* level = G::GameHiddenObject();
    return level ? level->conditionChecker.Get() : nullptr;
}

// Amounts of cash have a decimal.
static int WholeNumber(const std::string& text) {
    return int(ParseDouble(text, Culture::Invariant()).value_or(0));
}

// The rating from which a star of this name is reached.
static float RatingOf(const std::string& star) {
    auto type = EnumOf<StarRatings>().Find(star);
    return type && *type >= 0 ? UIPanelChallengeConditionChecker::StarsFrom[*type] : 1;
}

// ---- For each play

void UIPanelChallengeConditionChecker::Init(std::shared_ptr<LevelMenuChallengeDB> newChallenge,
                                            GameHiddenObject* level,
                                            const std::optional<InitValues>& customConditions) {
    challenge = std::move(newChallenge);
    hiddenObject = level;
    colorsInRow = 0;
    lastColor = ObjectColorType::None;
    decisionMade = successStarted = false;

    IsCustomHO = customConditions.has_value();
    save = IsCustomHO ? nullptr : G::CoreEngineLoader()->currentChallengeSave;
    currentConditions = ConditionsOf(*challenge, customConditions);
    conditions = Read(currentConditions);
    bonusConditions = Read(challenge->getChallengeRewardConditions());

    HideEndPanels();
    SetLevelInput(true);
    objectives->SetConditions(currentConditions, *challenge, false);
    SayGoal();
    FailedPanel->Init();
}

// The main one, and once it is reached the next. Where things hide, the signs bring words of their own.
void UIPanelChallengeConditionChecker::SayGoal() {
    auto isOpen = [](const auto& condition) {
        return condition.second.status != 1 || IsLimit(condition.first);
    };
    auto said = conditions.find(ParseEnum<ConditionType>(challenge->MainConditionType));
    if (said == conditions.end() || !isOpen(*said)) said = std::ranges::find_if(conditions, isOpen);
    bool isSaid = said != conditions.end() && !conditions.contains(ConditionType::GameMode);
    goalText->object->SetActive(isSaid);
    if (isSaid) PanelAbstractObjective::SayGoal(goalText, said->first, said->second.goal);
}

Table<LevelMenuChallengePassConditionDB> UIPanelChallengeConditionChecker::ConditionsOf(
    const LevelMenuChallengeDB& challenge, const std::optional<InitValues>& customConditions) {
    if (!customConditions) return challenge.getChallengeConditions();
    Table<LevelMenuChallengePassConditionDB> conditions;
    for (const auto& [name, value] : *customConditions) {
        if (!EnumOf<ConditionType>().Find(name)) continue;
        conditions.push_back(std::make_shared<LevelMenuChallengePassConditionDB>());
        conditions.back()->ConditionType = name;
        conditions.back()->ConditionValue = value;
    }
    return conditions;
}

UIPanelChallengeConditionChecker::Conditions UIPanelChallengeConditionChecker::Read(
    const Table<LevelMenuChallengeConditionDB>& rows) const {
    Conditions read;
    for (const auto& row : rows) {
        Condition condition{UIPanelChallengeConditionCollection::GoalOf(*row, *challenge)};
        if (!read.emplace(ParseEnum<ConditionType>(row->ConditionType), condition).second)
            CDebug::LogError("Level ", challenge->Level, " has a second condition ", row->ConditionType);
    }
    return read;
}

// ---- Judging

int UIPanelChallengeConditionChecker::CheckConditions() {
    if (IsWon()) return 1;  // whatever goes wrong while the player looks for the rest
    bool isMainDone = std::ranges::none_of(conditions, [this](const auto& condition) {
        return Judge(condition.first, condition.second, false) == -1;
    });
    int result = 1;
    for (auto& [type, condition] : conditions) {
        int status = Judge(type, condition, isMainDone);
        result = std::min(result, status);
        if (std::exchange(condition.status, status) == status) continue;
        ShowStatus(type);
        SayGoal();
    }
    if (result == 0 && hiddenObject->_numberObjectRemaining != 0) return 0;

    bool isWon = result == 1;
    if (!std::exchange(decisionMade, true)) isWon ? ShowFinalSuccess() : ShowFinalFail();
    return isWon ? 1 : -1;
}

bool UIPanelChallengeConditionChecker::IsBonusEarned() const {
    return !bonusConditions.empty() && std::ranges::all_of(bonusConditions, [this](const auto& condition) {
        return Judge(condition.first, condition.second, true) == 1;
    });
}

int UIPanelChallengeConditionChecker::Judge(ConditionType type, const Condition& condition,
                                            bool mainConditionsDone) const {
    int value = WholeNumber(condition.value), goal = WholeNumber(condition.goal);
    int otherwise = IsTimeUp() ? -1 : 0;
    if (IsLimit(type)) {
        if (value > goal) return -1;
        return mainConditionsDone || IsTimeUp() ? 1 : 0;
    }
    if (type == None) return IsTimeUp() || hiddenObject->_numberObjectRemaining == 0;
    if (type >= DroneAutomation) return 1;  // settings of the level
    if (type == StarRating)
        return mainConditionsDone && CalculateStarRating() >= RatingOf(condition.goal) ? 1 : otherwise;
    return value >= goal ? 1 : otherwise;
}

bool UIPanelChallengeConditionChecker::CanPlayOnSave() const {
    int things = hiddenObject->FindableAfterFail(PlayOnGivesSeconds());
    return std::ranges::all_of(conditions, [&](const auto& condition) {
        return IsInReach(condition.first, condition.second, things);
    });
}

// With so many things more.
bool UIPanelChallengeConditionChecker::IsInReach(ConditionType type, const Condition& condition,
                                                 int things) const {
    int missing = WholeNumber(condition.goal) - WholeNumber(condition.value);
    int carried = hiddenObject->_numberObjectRemaining - hiddenObject->_numberObjectSelected;
    auto found = float(hiddenObject->collectedStars.size()), more = float(things);
    switch (type) {
        case ObjectsSelected: return missing <= things;
        case ObjectsInWarehouse:
        case ObjectsCorrectColor: return missing <= things + std::max(carried, 0);
        case ColorsInRow: return missing * 3 <= things + 2;
        case Score:
        case Cash:  // each may bring twice as much as those before
            return float(missing) * found <= 2 * float(WholeNumber(condition.value)) * more && found > 0;
        case StarRating:
            return found == 0 ||
                   (CalculateStarRating() * found + more) / (found + more) >= RatingOf(condition.goal);
        default: return true;
    }
}

bool UIPanelChallengeConditionChecker::IsTimeUp() const {
    return challenge->TimeLimitSeconds > 0 && hiddenObject->timeRemaining < 1;
}

int UIPanelChallengeConditionChecker::GetObjectsSelected() const {
    auto condition = conditions.find(ObjectsSelected);
    return condition == conditions.end() ? 0 : WholeNumber(condition->second.goal);
}

// ---- Stars

float UIPanelChallengeConditionChecker::CalculateStarRating() const {
    std::vector<StarItem*> stars;
    for (const Ref<SceneObject>& star : hiddenObject->collectedStars)
        if (auto item = star ? star->GetComponent<StarItem>() : nullptr) stars.push_back(item);
    return CalculateStarRating(stars);
}

float UIPanelChallengeConditionChecker::CalculateStarRating(const std::vector<StarItem*>& stars) {
    int sum = 0;
    for (const StarItem* star : stars) sum += int(star->starType) + 1;
    return float(sum) / float(6 * stars.size());
}

// ---- What happens in the level

void UIPanelChallengeConditionChecker::Add(ConditionType type, int amount) {
    for (auto* all : {&conditions, &bonusConditions})
        if (auto found = all->find(type); found != all->end())
            found->second.value = ToText(WholeNumber(found->second.value) + amount);
    ShowStatus(type);
}

// Three of a colour one after the other count once, and the next one begins anew.
void UIPanelChallengeConditionChecker::RegisterColor(ObjectColorType color) {
    colorsInRow = color == std::exchange(lastColor, color) ? colorsInRow + 1 : 1;
    if (colorsInRow < 3) return;
    colorsInRow = 0;
    Add(ColorsInRow, 1);
}

void UIPanelChallengeConditionChecker::SetScore(float amount) {
    SetValue(Score, FormatNumber(amount, "0", Culture::Invariant()));
}

void UIPanelChallengeConditionChecker::SetCash(float amount) {
    SetValue(Cash, FormatNumber(amount, "0.0", Culture::Invariant()));
    ShowStatus(Cash);
}

void UIPanelChallengeConditionChecker::SetValue(ConditionType type, const std::string& newValue) {
    for (auto* all : {&conditions, &bonusConditions})
        if (auto found = all->find(type); found != all->end()) found->second.value = newValue;
}

void UIPanelChallengeConditionChecker::ShowStatus(ConditionType type) {
    auto found = conditions.find(type);
    if (found == conditions.end()) return;
    if (IsWon() && IsLimit(type)) return;  // it can no longer be lost by this
    const Condition& condition = found->second;
    objectives->UpdateConditionStatus(condition.goal, condition.status, condition.value, type);
}
