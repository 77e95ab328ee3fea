#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/rewards/Requirement.h"

ENUM(ComparerConnector, And, Or, None)

// Comparisons joined by & and |, from left to right: neither goes first, but parentheses group.
//
//     Player.Level >= 3 & (Player.Key = 0 | Player.Money < 100)
//
// What cannot be read leaves an error in the log, once, and never holds. That includes parentheses around
// the whole.
class ComplexExpression {
public:
    explicit ComplexExpression(const std::string& expressionValue,
                               ComparerConnector connector = ComparerConnector::None);

    bool MeetRequirement();  // evaluates it anew

    bool Value = false;  // the last result

private:
    void Split(const std::string& text);
    bool Evaluate();

    std::string _expressionValue;
    ComparerConnector _connector;  // to the part that follows
    std::vector<ComplexExpression> expressionParts;
    std::shared_ptr<ExpressionRequirement> _requirement;  // of one without parts
};
