/*
 * Turns the indices of a dialogue file into pointers between its nodes, and finds nodes by ID. The
 * pointers do not own anything: they hold as long as the dialogue's lists keep their nodes.
 */
#include "dialogue/runtime/Diags.h"

#include <algorithm>
#include <stdexcept>

using namespace KELD_Data;

template <class Node>
static Node* At(const std::vector<std::shared_ptr<Node>>& nodes, int index) {
    // Only -1 stands for "no link". With 3 nodes, 0 to 2 are valid, while 3 or -2 throws.
    if (index == -1) return nullptr;
    if (index >= 0 && size_t(index) < nodes.size()) return nodes[size_t(index)].get();
    throw std::runtime_error("A link leads to position " + std::to_string(index) + " of " +
                             std::to_string(nodes.size()));
}

void Diags::Link() {
    auto linkComments = [this](const auto& nodes) {
        for (const auto& node : nodes) {
            // KD reads `varKeys` at the positions of `vars`, so the lengths have to match.
            if (node->varKeys.size() != node->vars.size())
                throw std::runtime_error("A variable has no value");
            for (const auto& comment : node->comment) {
                // The owner is in the list that is being walked, unlike the targets.
                comment->inputSet = At(nodes, comment->inputSetIndex);
                comment->outNode = At(playerNodes, comment->outputNodeIndex);
                comment->outAction = At(actionNodes, comment->outActionIndex);
            }
        }
    };
    linkComments(playerNodes);
    linkComments(actionNodes);
    for (const auto& node : actionNodes) {
        node->outPlayer = At(playerNodes, node->outPlayerIndex);
        node->outAction = At(actionNodes, node->outActionIndex);
    }
}

template <class Node>
static Node* FindLast(const std::vector<std::shared_ptr<Node>>& nodes, int id) {
    // Searches from the back, so of two nodes with one ID the later wins.
    auto found =
        std::find_if(nodes.rbegin(), nodes.rend(), [id](const auto& node) { return node->ID == id; });
    return found == nodes.rend() ? nullptr : found->get();
}

DialogueNode* Diags::FindDialogueNode(int id) const {
    return FindLast(playerNodes, id);
}

ActionNode* Diags::FindActionNode(int id) const {
    return FindLast(actionNodes, id);
}
