#include "economy/rewards/Requirement.h"

#include <optional>

#include "core/engine/CDebug.h"
#include "core/util/Invoker.h"
#include "platform/base/Trim.h"
#include "platform/text/ParseNumber.h"

static std::optional<double> ReadValue(const std::string& expression) {
    if (expression == "true") return 1;
    if (expression == "false") return 0;
    Variant value = Invoker::Invoke(expression);
    if (const bool* flag = value.Get<bool>()) return *flag;
    return value.Number();
}

bool ExpressionRequirement::MeetRequirement() const {
    std::optional<double> value = ReadValue(Expression);
    if (!value) return false;
    switch (ComparerType) {
        case ::ComparerType::LowerOrEqual: return *value <= TargetValue;
        case ::ComparerType::BiggerOrEqual: return *value >= TargetValue;
        case ::ComparerType::NotEqual: return *value != TargetValue;
        case ::ComparerType::Lower: return *value < TargetValue;
        case ::ComparerType::Bigger: return *value > TargetValue;
        case ::ComparerType::Equal: return *value == TargetValue;
    }
    return false;
}

std::string ExpressionRequirement::ToText() const {
    return Expression + " " + EnumName(ComparerType) + " " + std::to_string(TargetValue);
}

static std::optional<int> ReadTarget(std::string_view text) {
    if (text == "true" || text == "True") return 1;
    if (text == "false" || text == "False") return 0;
    return ParseInt(text);
}

std::shared_ptr<ExpressionRequirement> RequirementFactory::CreateExpressionRequirement(
    const std::string& text) {
    // Those of two signs go before their parts.
    static const std::pair<std::string_view, ComparerType> signs[] = {
        {"<=", ComparerType::LowerOrEqual}, {">=", ComparerType::BiggerOrEqual},
        {"!=", ComparerType::NotEqual},     {"<", ComparerType::Lower},
        {">", ComparerType::Bigger},        {"==", ComparerType::Equal},
        {"=", ComparerType::Equal},
    };
    for (auto [sign, comparer] : signs) {
        size_t place = text.find(sign);
        if (place == text.npos) continue;
        std::optional<int> target = ReadTarget(Trim(std::string_view(text).substr(place + sign.size())));
        if (!target) break;
        return std::make_shared<ExpressionRequirement>(ExpressionRequirement{
            std::string(Trim(std::string_view(text).substr(0, place))), comparer, *target});
    }
    CDebug::LogError("[RequirementFactory] no comparison with a whole number : ", text);
    return nullptr;
}
