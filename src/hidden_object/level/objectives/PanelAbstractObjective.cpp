/*
 * Fills the panels that show one objective each: its icon, its amount, a sentence about it and the
 * marks for passed or failed. SetObjective sets a panel up, either with the goal or, when a
 * checker is handed in, with what was reached; SetObjectiveStatus then updates the marks and, in
 * the plain panel, puts a status in place of the amount. The sentences come from one table by
 * condition type, and icon and color from the settings rows in the database. The star variant
 * builds on the plain panel but shows a star object where the other has a number.
 */
#include "hidden_object/level/objectives/PanelAbstractObjective.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/TextUtil.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "menus/UIManager.h"
#include "platform/text/ParseNumber.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(PanelAbstractObjective)
REGISTER_CLASS(PanelStarObjective)

using enum ConditionType;

// A type listed here gets the special sentences for a goal of 0, and its count is lowered when a
// lost level is played on.
bool IsLimit(ConditionType type) {
    return type == MissedBeltObjectsAllowed || type == ClickMistakesAllowed || type == MaxHintsAllowed ||
           type == ComboMistakesAllowed;
}

namespace {

// How an objective reads before the level and at its end. What limits something reads differently when
// nothing of it is allowed.
struct Wording {
    // In goal, {0} is the amount asked for. In reached, {0} is the amount reached and {1} the
    // goal.
    ConditionType type;
    const char *goal, *reached;
    const char *nothingAllowed = nullptr, *nothingHappened = nullptr;
};
// A limit needs all four sentences, since a goal of 0 picks the last two. None has no reached
// sentence, so SetObjective returns false for it when a checker is given.
const Wording wordings[] = {
    {None, "Collect objects until time is up", nullptr},
    {ObjectsSelected, "Reach {0} objects", "{0} objects collected"},
    {ObjectsInWarehouse, "Minimum {0} objects were processed in the warehouse",
     "{0} objects were processed in the warehouse"},
    {Score, "Collect {0} score", "{0} score reached"},
    {Cash, "Receive {0} cash", "{0} cash collected"},
    {StarRating, "Reach the {0} star", "{0} rating reached"},
    {ObjectsCorrectColor, "Collect {0} items with matching colors", "{0} objects added to matching drones"},
    {ColorsInRow, "{0} x 3 objects of the same color are picked in a row",
     "{0} x 3 objects of the same color were picked in a row"},
    {MissedBeltObjectsAllowed, "Don't let more than {0} objects fall off the conveyor belt!",
     "{0} of {1} allowed belt items were skipped", "Don't let any icons fall off the conveyor belt!",
     "No items on the belt were missed"},
    {ClickMistakesAllowed, "Do not make more than {0} mistakes",
     "{0} of {1} allowed click mistakes were made", "Do NOT make any mistakes",
     "No click mistakes were made"},
    {MaxHintsAllowed, "Don't use more than {0} hints!", "{0} of {1} allowed hints were used",
     "Don't use any hints!", "No hints were used"},
    {ComboMistakesAllowed, "Don't lose your combo more than {0} times!",
     "{0} of {1} allowed combo losses were made", "Don't lose your combo!", "You did not lose your combo"},
};

// Null for a type without an entry; callers have to test for it.
const Wording* WordingOf(ConditionType type) {
    for (const Wording& wording : wordings)
        if (wording.type == type) return &wording;
    return nullptr;
}

std::shared_ptr<ChallengeObjectiveSettingDB> SettingsOf(ConditionType type) {
    return FindRow(G::GameDB().DB->ChallengeObjectiveSettings, &ChallengeObjectiveSettingDB::ChallengeType,
                   EnumName(type));
}

// 2500 is 2.5k, 12000 is 12k.
std::string Shorten(const std::string& number) {
    // The decimal is cut, not rounded: 2560 becomes 2.5k and 2050 becomes 2k. Up to three
    // characters stay as they are.
    if (number.size() < 4) return number;
    size_t thousands = number.size() - 3;
    std::string decimals = number[thousands] == '0' ? "" : "." + number.substr(thousands, 1);
    return number.substr(0, thousands) + decimals + "k";
}

// The English sentence itself is passed as the entry of the String-Level table, so a changed
// wording has to be matched there.
void Say(Text* text, const char* entry, Variants amounts = {}) {
    G::TableLocalization()->SetStringFormat(text, {"String-Level", entry, std::move(amounts)});
}

void SayReached(Text* text, const Wording& wording, const std::string& goal, const std::string& value,
                bool mentionGoal) {
    // With a value of 14 and a goal of 20, a target reads 14/20 when the goal is mentioned,
    // otherwise just 14 in bold green. A limit never gets the slash, because its sentence already
    // names the goal through {1}.
    bool isLimit = IsLimit(wording.type);
    if (isLimit && goal == "0") return Say(text, wording.nothingHappened);
    std::string shown = mentionGoal ? value : "<b><color=#32ff32ff>" + value + "</color></b>";
    if (mentionGoal && !isLimit) shown += "/" + goal;
    Say(text, wording.reached, {shown, goal});
}

}  // namespace

// When it returns false, icon, amount and marks have been set already, so the caller has to deal
// with the panel.
bool PanelAbstractObjective::SetObjective(ConditionType type, const std::string& goal, bool showDescription,
                                          const UIPanelChallengeConditionChecker* checker, bool mentionGoal) {
    myType = type;
    QuantityLabelText->SetText(type == Score || type == Cash ? Shorten(goal) : goal);
    QuantityLabelText->object->SetActive(true);
    // A panel may be set up again after it has shown a status, so the status goes and the amount
    // comes back.
    ChallengeStatusText->SetText("");
    ChallengeStatusText->object->SetActive(false);
    ShowMarks(0, false);
    auto settings = SettingsOf(type);
    const auto& atlas = G::UI()->atlasUI;
    Icon->sprite = settings && atlas ? atlas->GetSprite(settings->ChallengeImageName) : nullptr;

    DescriptionText->object->SetActive(showDescription || checker);
    if (!showDescription && !checker) return true;
    const Wording* wording = WordingOf(type);
    if (!wording || (checker && !wording->reached)) return false;
    if (checker) {
        // A type that the checker does not track counts as 0 reached.
        auto condition = checker->conditions.find(type);
        SayReached(DescriptionText, *wording, goal,
                   condition == checker->conditions.end() ? "0" : condition->second.value, mentionGoal);
    } else {
        SayGoal(DescriptionText, type, goal);
    }
    return true;
}

// Status and amount take turns: the amount stays hidden until SetObjective is called again.
void PanelAbstractObjective::SetObjectiveStatus(const std::string& status, int passed, bool isFinalDecision) {
    ChallengeStatusText->SetText(status);
    ChallengeStatusText->object->SetActive(true);
    QuantityLabelText->object->SetActive(false);
    ShowMarks(passed, isFinalDecision);
}

// 1 is passed, -1 failed and 0 still open. An open one shows no mark until the final decision,
// which turns it into a failure.
void PanelAbstractObjective::ShowMarks(int passed, bool isFinalDecision) {
    ObjectiveFailedGO->SetActive(passed == -1 || (isFinalDecision && passed == 0));
    ObjectiveSuccessGO->SetActive(passed == 1);
}

// Leaves the text untouched when the type has no wording.
void PanelAbstractObjective::SayGoal(Text* text, ConditionType type, const std::string& goal) {
    if (const Wording* wording = WordingOf(type))
        Say(text, IsLimit(type) && goal == "0" ? wording->nothingAllowed : wording->goal, {goal});
}

// A setting of "255,0,51" gives 1, 0 and 0.2. A part that is no number counts as 255; anything but
// three parts gives white, as does a type without settings.
Color PanelAbstractObjective::ColorOf(ConditionType type) {
    auto settings = SettingsOf(type);
    std::vector<std::string> parts = TextUtil::Split(settings ? settings->ChallengeColor : "", ',');
    if (parts.size() != 3) return Color::White;
    auto share = [](const std::string& part) { return float(ParseInt(part).value_or(255)) / 255; };
    return {share(parts[0]), share(parts[1]), share(parts[2])};
}

// ---- The star

bool PanelStarObjective::SetObjective(ConditionType type, const std::string& goal, bool showDescription,
                                      const UIPanelChallengeConditionChecker*, bool) {
    // The checker is not passed on, so the description names the goal even at the end of the
    // level.
    if (!Super::SetObjective(type, goal, showDescription, nullptr, false)) return false;
    QuantityLabelText->object->SetActive(false);
    bool isKnown = false;
    for (SceneObject* star : {GreyStar, GreenStar, YellowStar, PurpleStar, WaterStar, FireStar}) {
        // Stars are matched by the name of their scene object: the goal Grey lights GreyStar.
        // Renaming an object breaks this, and a goal that matches none returns false.
        bool isGoal = star->name == goal + "Star";
        star->SetActive(isGoal);
        isKnown |= isGoal;
    }
    return isKnown;
}

// The status text is ignored, so the star stays in view and only the marks change.
void PanelStarObjective::SetObjectiveStatus(const std::string&, int passed, bool isFinalDecision) {
    ShowMarks(passed, isFinalDecision);
}
