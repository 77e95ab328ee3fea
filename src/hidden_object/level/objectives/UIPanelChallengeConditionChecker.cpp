/*
 * Keeps the tally of a level's goals and limits and decides from it whether the level is won or
 * lost. Init reads the conditions to pass and those for the bonus into two maps, whose goals and
 * values stay texts and are compared as whole numbers. What happens in the level changes the
 * values through Add and SetValue, and CheckCondition refreshes a status from them.
 * CheckConditions judges the level as a whole and opens an end the first time it decides. Judging
 * reads the challenge and the level, so Init has to come first.
 */
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"

#include <algorithm>
#include <cmath>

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
    // The fraction is cut off, not rounded: "99.9" becomes 99 and does not reach a goal of 100.
    // Text that is no number counts as 0.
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
    // Capped before Read, which copies the goals into the map; later changes to the rows would not
    // reach it.
    if (!IsCustomHO) CapGoals(currentConditions);
    conditions = Read(currentConditions);
    auto rewardConditions = challenge->getChallengeRewardConditions();
    CapGoals(rewardConditions);
    bonusConditions = Read(rewardConditions);

    HideEndPanels();
    SetLevelInput(true);
    objectives->SetConditions(currentConditions, *challenge, false);
    FailedPanel->Init();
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

void UIPanelChallengeConditionChecker::CapGoals(const Table<LevelMenuChallengeConditionDB>& rows) const {
    for (const auto& row : rows)
        row->ConditionValue = UIPanelChallengeConditionCollection::GoalOf(*row, *challenge);
}

UIPanelChallengeConditionChecker::Conditions UIPanelChallengeConditionChecker::Read(
    const Table<LevelMenuChallengeConditionDB>& rows) const {
    Conditions read;
    for (const auto& row : rows) {
        auto type = ParseEnum<ConditionType>(row->ConditionType);
        // emplace leaves an existing entry alone, so of two conditions of one type the first row
        // counts.
        if (!read.emplace(type, Condition{row->ConditionValue}).second)
            CDebug::LogError("Level ", challenge->Level, " has a second condition ", type);
    }
    return read;
}

// ---- Judging

int UIPanelChallengeConditionChecker::CheckConditions() {
    // Pending goals do not count against this. It lets limits report 1 early, while a pending goal
    // still holds the minimum below at 0.
    bool isMainDone = AreMainConditionsSucceed();
    int result = 1;
    for (const auto& [type, condition] : conditions)
        result = std::min(result, CheckCondition(type, isMainDone, false));
    // A pending level goes on only while things remain. With none left, statuses of 1, 1 and 0
    // make it a loss.
    if (result == 0 && hiddenObject->_numberObjectRemaining != 0) return 0;

    bool isWon = result == 1;
    // exchange hands back the old flag, so only the first decision opens an end; later calls still
    // return the result.
    if (!std::exchange(decisionMade, true)) isWon ? ShowFinalSuccess() : ShowFinalFail();
    return isWon ? 1 : -1;
}

bool UIPanelChallengeConditionChecker::AreMainConditionsSucceed() const {
    return std::ranges::none_of(conditions, [this](const auto& condition) {
        return Evaluate(condition.first, condition.second, false) == -1;
    });
}

int UIPanelChallengeConditionChecker::CheckCondition(ConditionType type, bool mainConditionsDone,
                                                     bool isRewardCondition) {
    Condition& condition = (isRewardCondition ? bonusConditions : conditions).at(type);
    int status = Evaluate(type, condition, mainConditionsDone);
    if (std::exchange(condition.status, status) != status && !isRewardCondition) ShowStatus(type);
    return status;
}

bool UIPanelChallengeConditionChecker::IsBonusEarned() {
    // all_of is true for an empty list, so a level without bonus conditions is ruled out first.
    // The first true makes limits count as met unless they are exceeded.
    return !bonusConditions.empty() && std::ranges::all_of(bonusConditions, [this](const auto& condition) {
        return CheckCondition(condition.first, true, true) == 1;
    });
}

int UIPanelChallengeConditionChecker::Evaluate(ConditionType type, const Condition& condition,
                                               bool mainConditionsDone) const {
    int value = WholeNumber(condition.value), goal = WholeNumber(condition.goal);
    int otherwise = IsTimeUp() ? -1 : 0;
    if (IsLimit(type)) {
        // With a limit of 3, a value of 3 still holds and 4 fails at once, whatever time is left.
        if (value > goal) return -1;
        return mainConditionsDone || IsTimeUp() ? 1 : 0;
    }
    if (type == None) return IsTimeUp() || hiddenObject->_numberObjectRemaining == 0;
    // Relies on the order of the enum: a type placed after DroneAutomation is met from the start
    // and has no status shown.
    if (type >= DroneAutomation) return 1;  // settings of the level
    // Without stars the rating is not a number and the comparison is false, so the goal counts as
    // unreached.
    if (type == StarRating)
        return mainConditionsDone && CalculateStarRating() >= RatingOf(condition.goal) ? 1 : otherwise;
    return value >= goal ? 1 : otherwise;
}

bool UIPanelChallengeConditionChecker::IsTimeUp() const {
    return challenge->TimeLimitSeconds > 0 && hiddenObject->timeRemaining < 1;
}

int UIPanelChallengeConditionChecker::GetObjectsSelected() const {
    auto condition = conditions.find(ObjectsSelected);
    return condition == conditions.end() ? 0 : WholeNumber(condition->second.goal);
}

int UIPanelChallengeConditionChecker::MissingThings() const {
    int missing = 0;
    // The largest shortage, not the sum, because one find can serve several goals: 4 and 6 give 6.
    // Starting at 0 drops negative ones.
    for (const auto& [type, condition] : conditions)
        missing = std::max(missing, MissingThings(type, condition));
    return missing;
}

// What points and cash each of them will bring, nobody knows.
int UIPanelChallengeConditionChecker::MissingThings(ConditionType type, const Condition& condition) const {
    if (type == StarRating) return MissingStars(RatingOf(condition.goal));
    int missing = WholeNumber(condition.goal) - WholeNumber(condition.value);
    if (type == ColorsInRow) return missing * 3;
    // _numberObjectSelected goes down with each pick, so the difference is what was picked and
    // still remains. Goal 10, value 4, 8 remaining and 5 unpicked give 6 - (8 - 5) = 3.
    if (type == ObjectsInWarehouse)  // others are on their way there
        return missing - (hiddenObject->_numberObjectRemaining - hiddenObject->_numberObjectSelected);
    return type == ObjectsSelected || type == ObjectsCorrectColor ? missing : 0;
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
    // A star adds its type plus one, out of 6. Types 5 and 2 give (6 + 3) / 12 = 0.75.
    for (const StarItem* star : stars) sum += int(star->starType) + 1;
    return float(sum) / float(6 * stars.size());
}

// Each of them the best one.
int UIPanelChallengeConditionChecker::MissingStars(float goal) const {
    auto count = float(hiddenObject->collectedStars.size());
    if (count == 0) return 1;
    // Solves (count * rating + n) / (count + n) = goal for n. Four stars at 0.25 need 4 * 0.25 /
    // 0.5 = 2 more for a goal of 0.5. A goal of 1 would divide by zero.
    return goal < 1 ? int(std::ceil(count * (goal - CalculateStarRating()) / (1 - goal))) : 0;
}

// ---- What happens in the level

void UIPanelChallengeConditionChecker::Add(ConditionType type, int amount) {
    for (auto* all : {&conditions, &bonusConditions})
        if (auto found = all->find(type); found != all->end())
            found->second.value = ToString(WholeNumber(found->second.value) + amount);
    ShowStatus(type);
}

// Three of a colour one after the other count once, and the next one begins anew.
void UIPanelChallengeConditionChecker::RegisterColor(ObjectColorType color) {
    // Red, red, blue, blue, blue counts 1, 2, 1, 2, 3 and adds one. A fourth blue gives 1 again,
    // as the colour is remembered but the count was cleared.
    colorsInRow = color == std::exchange(lastColor, color) ? colorsInRow + 1 : 1;
    bool isThird = colorsInRow == 3;
    if (isThird) colorsInRow = 0;
    Add(ColorsInRow, isThird);  // shows the count from the first one on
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
    if (found == conditions.end() || type >= DroneAutomation) return;  // settings have nothing to show
    const Condition& condition = found->second;
    objectives->UpdateConditionStatus(condition.goal, condition.status, condition.value, type);
}
