#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"

#include <algorithm>

#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/units/StarItem.h"
#include "platform/text/Format.h"
#include "platform/text/ParseNumber.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(UIPanelChallengeConditionChecker)

using enum ConditionType;

static Ref<UIPanelChallengeConditionChecker> instance;

UIPanelChallengeConditionChecker* UIPanelChallengeConditionChecker::myInstance() {
    return instance;
}

void UIPanelChallengeConditionChecker::SetInstance(UIPanelChallengeConditionChecker* checker) {
    if (checker) instance = checker;
}

// Amounts of cash have a decimal.
static int WholeNumber(const std::string& text) {
    return int(ParseDouble(text, Culture::Invariant()).value_or(0));
}

// ---- For each play

void UIPanelChallengeConditionChecker::Init(std::shared_ptr<LevelMenuChallengeDB> newChallenge,
                                            GameHiddenObject* level,
                                            const std::optional<InitValues>& customConditions) {
    challenge = std::move(newChallenge);
    hiddenObject = level;
    colorsInRow = 0;
    lastColor = ObjectColorType::None;
    decisionMade = lostLife = successStarted = false;
    for (auto* status : {&conditionStatus, &rewardConditionStatus}) status->clear();
    for (auto* texts :
         {&conditionThresholds, &rewardConditionThresholds, &conditionValues, &rewardConditionValues})
        texts->clear();

    IsCustomHO = customConditions.has_value();
    save.reset();
    if (const auto& chosen = G::CoreEngineLoader()->currentChallengeSave; chosen && !IsCustomHO)
        save.emplace([chapter = chosen->ChapterId, number = chosen->Level](UserData& data) {
            return data.GetLevelMenuChallengeSave(chapter, number);
        });
    currentConditions = ConditionsOf(*challenge, customConditions);
    for (const auto& condition : currentConditions) AddCondition(*condition, false);
    for (const auto& condition : challenge->getChallengeRewardConditions()) AddCondition(*condition, true);

    HideEndPanels();
    SetLevelInput(true);
    objectives->SetConditions(currentConditions, *challenge, false);
    infinityLifeIcon->SetActive(G::UI()->isUnlimitedLifeOnForHO);
    penaltyLifeTextGO->SetActive(!G::UI()->isUnlimitedLifeOnForHO);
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

void UIPanelChallengeConditionChecker::AddCondition(const LevelMenuChallengeConditionDB& condition,
                                                    bool isReward) {
    auto type = ParseEnum<ConditionType>(condition.ConditionType);
    (isReward ? rewardConditionStatus : conditionStatus)[type] = 0;
    (isReward ? rewardConditionValues : conditionValues)[type] = "0";
    (isReward ? rewardConditionThresholds : conditionThresholds)[type] =
        UIPanelChallengeConditionCollection::GoalOf(condition, *challenge);
}

// ---- Judging

int UIPanelChallengeConditionChecker::CheckConditions() {
    if (IsWon()) return 1;  // whatever goes wrong while the player looks for the rest
    bool isMainDone = AreMainConditionsSucceed();
    int result = 1;
    for (const auto& condition : currentConditions)
        result =
            std::min(result, CheckCondition(ParseEnum<ConditionType>(condition->ConditionType), isMainDone));
    if (result == 0 && hiddenObject->_numberObjectRemaining != 0) return 0;

    bool isWon = result == 1;
    if (!std::exchange(decisionMade, true)) isWon ? ShowFinalSuccess() : ShowFinalFail();
    return isWon ? 1 : -1;
}

bool UIPanelChallengeConditionChecker::AreMainConditionsSucceed() const {
    return std::none_of(currentConditions.begin(), currentConditions.end(), [this](const auto& condition) {
        return Judge(ParseEnum<ConditionType>(condition->ConditionType), false, false) == -1;
    });
}

int UIPanelChallengeConditionChecker::CheckCondition(ConditionType type, bool mainConditionsDone,
                                                     bool IsRewardCondition) {
    int status = Judge(type, mainConditionsDone, IsRewardCondition);
    if (type >= DroneAutomation) return status;
    int& stored = (IsRewardCondition ? rewardConditionStatus : conditionStatus)[type];
    if (std::exchange(stored, status) != status && !IsRewardCondition) ShowStatus(type);
    return status;
}

int UIPanelChallengeConditionChecker::Judge(ConditionType type, bool mainConditionsDone,
                                            bool isReward) const {
    auto numberOf = [type](const std::map<ConditionType, std::string>& texts) {
        auto found = texts.find(type);
        return WholeNumber(found == texts.end() ? "0" : found->second);
    };
    int value = numberOf(isReward ? rewardConditionValues : conditionValues);
    int goal = numberOf(isReward ? rewardConditionThresholds : conditionThresholds);
    int otherwise = IsTimeUp() ? -1 : 0;
    if (IsLimit(type)) {
        if (value > goal) return -1;
        return mainConditionsDone || IsTimeUp() ? 1 : 0;
    }
    if (type == None) return IsTimeUp() || hiddenObject->_numberObjectRemaining == 0;
    if (type >= DroneAutomation) return 1;  // settings of the level
    if (type == StarRating)
        return IsStarRatingConditionTrue(CalculateStarRating(), mainConditionsDone, isReward) ? 1 : otherwise;
    return value >= goal ? 1 : otherwise;
}

bool UIPanelChallengeConditionChecker::IsTimeUp() const {
    return challenge->TimeLimitSeconds > 0 && hiddenObject->timeRemaining < 1;
}

int UIPanelChallengeConditionChecker::GetObjectsSelected() const {
    auto goal = conditionThresholds.find(ObjectsSelected);
    return goal == conditionThresholds.end() ? 0 : WholeNumber(goal->second);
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

// The rating from which a star of this name is reached.
static float RatingOf(const std::string& star) {
    constexpr float ratings[] = {0, 1 / 3.f, 1 / 2.f, 2 / 3.f, 5 / 6.f, 1};
    auto type = EnumOf<StarRatings>().Find(star);
    return type && *type >= 0 ? ratings[*type] : 1;
}

bool UIPanelChallengeConditionChecker::IsStarRatingConditionTrue(float rating, bool mainConditionsDone,
                                                                 bool isRewardCondition) const {
    const auto& goals = isRewardCondition ? rewardConditionThresholds : conditionThresholds;
    auto goal = goals.find(StarRating);
    return mainConditionsDone && goal != goals.end() && rating >= RatingOf(goal->second);
}

// ---- What happens in the level

void UIPanelChallengeConditionChecker::Add(ConditionType type, int amount) {
    for (auto* values : {&conditionValues, &rewardConditionValues})
        if (auto value = values->find(type); value != values->end())
            value->second = ToText(WholeNumber(value->second) + amount);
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
    for (auto* values : {&conditionValues, &rewardConditionValues})
        if (auto value = values->find(type); value != values->end()) value->second = newValue;
}

void UIPanelChallengeConditionChecker::ShowStatus(ConditionType type) {
    auto status = conditionStatus.find(type);
    if (status == conditionStatus.end()) return;
    objectives->UpdateConditionStatus(conditionThresholds[type], status->second, conditionValues[type], type);
}
