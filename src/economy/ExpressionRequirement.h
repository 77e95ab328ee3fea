#pragma once

#include <memory>
#include <string>

#include "platform/reflect/Enum.h"

ENUM(ComparerType, LowerOrEqual, BiggerOrEqual, NotEqual, Lower, Bigger, Equal)

// A condition that content sets on a value of the game: "Player.Money >= 500".
struct ExpressionRequirement {
    bool MeetRequirement() const;  // asks for the value anew; false when there is none
    std::string ToText() const;

    std::string Expression;  // a path from G, see Invoker; or "true" or "false"
    ::ComparerType ComparerType = ::ComparerType::BiggerOrEqual;
    int TargetValue = 0;
};

struct RequirementFactory {
    // None, with an error in the log, unless the text compares with a whole number, true or false.
    static std::shared_ptr<ExpressionRequirement> CreateExpressionRequirement(const std::string& text);
};
