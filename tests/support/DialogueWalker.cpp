/*
 * Explores the dialogue by playing it. The constructor takes IDs from a stack, PlayFrom tries the
 * options of each, and the events of KD tell where they lead. Arrivals become edges in leadsTo,
 * and targets not met before go on the stack, until it is empty. FindEndless then works on these
 * edges alone.
 */
#include "support/DialogueWalker.h"

using namespace KELD_Data;

DialogueWalker::DialogueWalker() {
    KD::OnActionNode += {this, &DialogueWalker::OnActionNode};
    KD::OnNodeChange += {this, &DialogueWalker::OnNodeChange};
    KD::OnEnd += {this, [this] { Reach(End); }};
    open = {KD::startPoint};
    while (!open.empty()) {
        int next = open.back();
        open.pop_back();
        PlayFrom(next);
    }
}

void DialogueWalker::PlayFrom(int id) {
    met.insert(id);
    // SetNode raises events too. With End here they are not taken for arrivals.
    from = End;
    KD::NodeDataPtr data = KD::diags[0]->FindDialogueNode(id) ? KD::SetNode(id) : nullptr;
    if (!data || !data->isPlayer) {
        Leave(id);
        if (!data) KD::SetNode(id);  // a branch that begins with an action
        return GoOn();
    }
    for (size_t i = 0; i < data->comments.size(); ++i) {
        const Comment& option = *data->creferences[i];
        // With comments of no target, A and B, the first is only the line above the options and is
        // skipped. A single comment without a target is still played.
        bool isLineAbove = i == 0 && data->comments.size() > 1 && !option.outNode && !option.outAction;
        if (isLineAbove) continue;
        from = End;
        KD::SetNode(id);
        KD::nodeData->commentIndex = int(i);
        Leave(id);
        GoOn();
    }
}

void DialogueWalker::Leave(int id) {
    from = id;
    hasArrived = false;
}

// Through the other lines of the node and the actions that wait.
void DialogueWalker::GoOn() {
    // A change that reports this same record is another line of the same node, not an arrival. The
    // limit of 1000 steps stops a walk that never arrives.
    left = KD::nodeData;
    for (int steps = 0; steps < 1000 && !hasArrived; ++steps) KD::Next();
}

void DialogueWalker::Reach(int id) {
    if (from == End) return;
    hasArrived = true;
    leadsTo[from].insert(id);
    // An ID can be pushed twice before it is met. It is then played twice, and the sets absorb the
    // repeats.
    if (id != End && !met.contains(id)) open.push_back(id);
}

void DialogueWalker::OnNodeChange(KD::NodeDataPtr data) {
    if (data != left) Reach(data->nodeID);
}

void DialogueWalker::OnActionNode(int id) {
    met.insert(id);
    const ActionNode& action = *KD::currentActionNode;
    if (action.methodName == "UI_GotoDialogueNode") KD::SetNode(action.param_int);
    if (action.methodName != "KVP_Switch") return;
    // Play would take one branch, so the targets of all conditions are recorded here.
    for (const auto& condition : action.comment) {
        BaseNode* target = condition->outNode;
        if (!target) target = condition->outAction;
        if (!target) continue;
        leadsTo[from].insert(target->ID);
        if (!met.contains(target->ID)) open.push_back(target->ID);
    }
}

std::set<int> DialogueWalker::FindEndless() const {
    std::set<int> ending = {End}, endless;
    // Repeats until a pass adds nothing. With 1 to 2, 2 to End and 3 to 3, the first pass adds 2,
    // the second adds 1, and 3 remains endless.
    for (size_t known = 0; known != ending.size();) {
        known = ending.size();
        for (const auto& [id, targets] : leadsTo)
            for (int target : targets)
                if (ending.contains(target)) ending.insert(id);
    }
    for (const auto& [id, targets] : leadsTo)
        if (!ending.contains(id)) endless.insert(id);
    return endless;
}
