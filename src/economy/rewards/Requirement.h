#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/records/db/EconomyRows.h"
#include "platform/base/Event.h"
#include "platform/reflect/Enum.h"

ENUM(ComparerType, LowerOrEqual, BiggerOrEqual, NotEqual, Lower, Bigger, Equal)

// A condition that content sets. This one is never met; RequirementFactory makes the others.
class Requirement : public RefTarget {
public:
    Requirement(RequirementType type, std::string value) : Type(type), RawValue(std::move(value)) {}

    bool MeetRequirement();  // evaluates it anew
    std::string ToString() const override;

    RequirementType Type;
    std::string RawValue;     // what it was made from
    double CurrentValue = 0;  // as it was last evaluated
    double TargetValue = 0;
    Event<double, double> OnCurrentValueChanged;  // the former and the new one, each time it is evaluated

protected:
    virtual std::optional<double> ReadValue() const { return std::nullopt; }  // none: it is not met
    virtual bool IsMetBy(double value) const { return value >= TargetValue; }
};

// A condition on a value of the game: "Player.Money >= 500".
class ExpressionRequirement : public Requirement {
public:
    explicit ExpressionRequirement(const std::string& target);

    std::string ToString() const override;

    std::string Expression;  // a path from G, see Invoker; or "true" or "false"
    ::ComparerType ComparerType = ::ComparerType::BiggerOrEqual;

protected:
    std::optional<double> ReadValue() const override;
    bool IsMetBy(double value) const override;
};

// A number of keys, free ones included.
class KeyRequirement : public Requirement {
public:
    explicit KeyRequirement(const std::string& target);

protected:
    std::optional<double> ReadValue() const override;
};

struct RequirementFactory {
    // What cannot be read is never met, with an error in the log. Expressions without a comparison give null.
    static std::shared_ptr<Requirement> CreateRequirement(RequirementType type, const std::string& value);
    // Null, with an error in the log, unless the text compares with a whole number, true or false.
    static std::shared_ptr<ExpressionRequirement> CreateExpressionRequirement(const std::string& text);
    // One for each row with this ID in the table of requirement templates.
    static std::vector<std::shared_ptr<Requirement>> CreateRequirementFromTemplate(
        const std::string& templateId);
};
