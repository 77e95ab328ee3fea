#pragma once

#include <map>

#include "dialogue/runtime/Diags.h"

class Keld_Helper {
public:
    // The variables of an action, for receivers that get the action itself.
    static std::map<std::string, std::string> GetVariables(const KELD_Data::ActionNode& node);
};
