/*
 * Evaluates the conditions that content sets, and makes them from text or from template rows.
 * MeetRequirement is the common path: ReadValue fetches the present number, or none, and IsMetBy
 * compares it with TargetValue. Subclasses replace these two steps. The design leans towards
 * refusal: a value, target or type that cannot be read leads to a condition that does not hold, or
 * to null from the expression factory.
 */
#include "economy/rewards/Requirement.h"

#include <cmath>

#include "backend/GameDBEngine.h"
#include "core/engine/CDebug.h"
#include "core/records/db/GameDB.h"
#include "core/util/Invoker.h"
#include "core/util/TextUtil.h"
#include "economy/player/PlayerManager.h"
#include "platform/base/Trim.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/ReplaceAll.h"
#include "platform/text/Utf8.h"

bool Requirement::MeetRequirement() {
    std::optional<double> value = ReadValue();
    // Without a value no event is raised, and CurrentValue keeps what was last read.
    if (!value) return false;
    // Raised before the field is written, so a listener that reads CurrentValue still finds the
    // former value there.
    OnCurrentValueChanged.Raise(CurrentValue, *value);
    CurrentValue = *value;
    return IsMetBy(*value);
}

// Evaluates it as well, but remembers nothing: a line in the log has no side effects.
std::string Requirement::ToString() const {
    std::optional<double> value = ReadValue();
    return CDebug::Join("Requirement [", value && IsMetBy(*value), "] = Type : ", Type,
                        ", Current : ", value.value_or(CurrentValue), ", TargetValue : ", TargetValue);
}

// ---- A value of the game

static std::optional<int> ReadFlag(std::string_view text) {
    if (Utf8::EqualsIgnoreCase(text, "true")) return 1;
    if (Utf8::EqualsIgnoreCase(text, "false")) return 0;
    return std::nullopt;
}

ExpressionRequirement::ExpressionRequirement(const std::string& target)
    : Requirement(RequirementType::Expression, target) {
    std::optional<int> flag = ReadFlag(target);
    // True and false become 1 and 0, to be compared like numbers. An unreadable target becomes
    // NAN, and as no comparison in IsMetBy holds against NAN, the condition is never met.
    TargetValue = flag ? *flag : ParseDouble(target, Culture::Invariant()).value_or(NAN);
}

std::optional<double> ExpressionRequirement::ReadValue() const {
    // These two words are values in themselves and not paths, so they do not go to the Invoker.
    if (Expression == "true") return 1;
    if (Expression == "false") return 0;
    Variant value = Invoker::Invoke(Expression);
    if (const bool* flag = value.Get<bool>()) return *flag;
    // Text counts by the number it spells; text that spells none gives no value, and the condition
    // is not met.
    if (const std::string* text = value.Get<std::string>()) return ParseDouble(*text, Culture::Invariant());
    return value.Number();
}

bool ExpressionRequirement::IsMetBy(double value) const {
    switch (ComparerType) {
        case ::ComparerType::LowerOrEqual: return value <= TargetValue;
        case ::ComparerType::BiggerOrEqual: return value >= TargetValue;
        // Not written as !=, which would be true for NAN and so let an unreadable target pass.
        case ::ComparerType::NotEqual: return value < TargetValue || value > TargetValue;
        case ::ComparerType::Lower: return value < TargetValue;
        case ::ComparerType::Bigger: return value > TargetValue;
        case ::ComparerType::Equal: return value == TargetValue;
    }
    // Reached only by a value outside the enum, which is then treated like BiggerOrEqual, the
    // default.
    return value >= TargetValue;
}

std::string ExpressionRequirement::ToString() const {
    return CDebug::Join(Requirement::ToString(), ", ComparerType : ", ComparerType,
                        ", Expression : ", Expression);
}

// ---- Keys

KeyRequirement::KeyRequirement(const std::string& target) : Requirement(RequirementType::Key, target) {
    // Zero as the fallback would be met by every player with no keys at all; NAN is met by nobody.
    TargetValue = ParseDouble(target, Culture::Invariant()).value_or(NAN);
}

std::optional<double> KeyRequirement::ReadValue() const {
    return G::Player().Key();
}

// ---- Making them

std::shared_ptr<ExpressionRequirement> RequirementFactory::CreateExpressionRequirement(
    const std::string& text) {
    // Those of two signs go before their parts.
    static const std::pair<std::string_view, ComparerType> signs[] = {
        {"<=", ComparerType::LowerOrEqual}, {">=", ComparerType::BiggerOrEqual},
        {"!=", ComparerType::NotEqual},     {"<", ComparerType::Lower},
        {">", ComparerType::Bigger},        {"=", ComparerType::Equal},
    };
    CDebug::Log("CreateExpressionRequirement : ", text);
    CDebug::Log("trigger: ", text);
    std::string expression = text;
    // Both spellings of equality become one sign: "a==1" is read as "a=1".
    for (size_t at; (at = expression.find("==")) != expression.npos;) expression.erase(at, 1);
    for (auto [sign, comparer] : signs) {
        if (expression.find(sign) == expression.npos) continue;
        // "Player.Money >= 500" is cut at ">=" into the path "Player.Money" and the target "500",
        // both trimmed. Had "<" or ">" been tried first, the target would have been "= 500", which
        // is no number.
        std::vector<std::string> pieces = TextUtil::Split(ReplaceAll(expression, sign, "\n"), '\n');
        std::string path(Trim(pieces[0])), target(Trim(pieces[1]));
        CDebug::Log("strExp: ", pieces);
        CDebug::Log(text, ", [", pieces.size(), "], ", path, ", ", target);
        // Leaves the loop for the error below; no other sign is tried. A target such as 2.5 is
        // refused here, although the constructor could parse it.
        if (!ReadFlag(target) && !ParseInt(target)) break;

        auto requirement = std::make_shared<ExpressionRequirement>(target);
        requirement->Expression = path;
        requirement->ComparerType = comparer;
        return requirement;
    }
    CDebug::LogError("[RequirementFactory] no comparison with a whole number : ", text);
    return nullptr;
}

// Types other than Expression and Key, and keys without a readable number, get the base class,
// whose ReadValue gives none. Callers then hold an object that is never met and need no check for
// null, except with expressions.
std::shared_ptr<Requirement> RequirementFactory::CreateRequirement(RequirementType type,
                                                                   const std::string& value) {
    if (type == RequirementType::Expression) return CreateExpressionRequirement(value);
    if (type == RequirementType::Key && ParseDouble(value, Culture::Invariant()))
        return std::make_shared<KeyRequirement>(value);
    CDebug::LogError("[RequirementFactory] never met : ", type, " '", value, "'");
    return std::make_shared<Requirement>(type, value);
}

std::vector<std::shared_ptr<Requirement>> RequirementFactory::CreateRequirementFromTemplate(
    const std::string& templateId) {
    std::vector<std::shared_ptr<Requirement>> requirements;
    for (const auto& row : G::GameDB().DB->RequirementTemplates) {
        // An ID that matches no row gives an empty list, which GlobalReward::MeetRequirements
        // treats as not met.
        if (::ToString(row->Id) != templateId) continue;
        auto type = ParseEnum<RequirementType>(row->Type);
        auto requirement = CreateRequirement(type, row->Value);
        // Left out, it would give everybody what depends on it.
        if (!requirement) requirement = std::make_shared<Requirement>(type, row->Value);
        requirements.push_back(requirement);
    }
    return requirements;
}
