/*
 * Picks the one value that an action hands to its method, by the node's parameter type.
 */
#include "dialogue/runtime/Keld_Helper.h"

Variant Keld_Helper::GetArgument(KELD_Data::ActionNode& action) {
    switch (action.paramType) {
        case 1: return action.param_bool;
        case 2: return action.param_string;
        case 3: return action.param_int;
        case 4: return action.param_float;
        // Here the receiver gets copied pairs; type 7 hands over the node itself, which the
        // receiver may change.
        case 5: return GetVariables(action);
        case 7: return &action;
        case 10: return action.param_sprite;
        default: return {};
    }
}

std::map<std::string, std::string> Keld_Helper::GetVariables(const KELD_Data::ActionNode& node) {
    std::map<std::string, std::string> variables;
    // Pairs go by position, so varKeys needs an entry for each of vars.
    for (size_t i = 0; i < node.vars.size(); ++i) variables[node.varKeys[i]] = node.vars[i];
    return variables;
}
