#include "dialogue/runtime/Keld_Helper.h"

std::map<std::string, std::string> Keld_Helper::GetVariables(const KELD_Data::ActionNode& node) {
    std::map<std::string, std::string> variables;
    for (size_t i = 0; i < node.vars.size(); ++i) variables[node.varKeys[i]] = node.vars[i];
    return variables;
}
