#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/rewards/Requirement.h"

ENUM(ComparerConnector, And, Or, None)

// Comparisons joined by & and |, from left to right; parentheses group: "Player.Level >= 3 & (a = 1 | b =
// 1)".
class ComplexExpression {
public:
    explicit ComplexExpression(const std::string& expressionValue,
                               ComparerConnector connector = ComparerConnector::None);

    bool MeetRequirement();  // looks at the game as it is now

    bool Value = false;  // the last answer

private:
    std::string _expressionValue;
    ComparerConnector _connector;  // to the part that follows
    std::vector<ComplexExpression> expressionParts;
    std::shared_ptr<ExpressionRequirement> _requirement;  // of one without parts
};
