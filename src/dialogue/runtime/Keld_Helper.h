#pragma once

#include <map>

#include "dialogue/runtime/Diags.h"
#include "platform/reflect/Variant.h"

// The arguments of the actions in a dialogue.
class Keld_Helper {
public:
    // What an action calls its method with.
    static Variant GetArgument(KELD_Data::ActionNode& action);
    // The variables of an action, for receivers that get the action itself.
    static std::map<std::string, std::string> GetVariables(const KELD_Data::ActionNode& node);
};
