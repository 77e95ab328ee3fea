/*
 * Moves through a dialogue in two halves: a Transition is looked up first, then Follow runs the
 * actions on the way and hands the line, or the end, to Show, which tells the scene. The state is
 * static and shared by all callers, with `nodeData` as the record of the current line. Handlers
 * and receivers may call back into this class in the middle of a move. Moves therefore raise
 * `step`, and code that has called out compares it before it goes on.
 */
#include "dialogue/runtime/KD.h"

#include "core/engine/CDebug.h"
#include "dialogue/runtime/Keld_Helper.h"
#include "dialogue/runtime/SerializeHelper.h"
#include "platform/base/PerGame.h"
#include "platform/object/SendByName.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Utf8.h"

using namespace KELD_Data;

Event<KD::NodeDataPtr> KD::OnNodeChange, KD::OnEnd;
Event<int> KD::OnActionNode;
Event<> KD::OnError, KD::OnLanguageChange, KD::OnLoaded, KD::OnUnloaded;

bool KD::isActive = false;
KD::NodeDataPtr KD::nodeData;
Ref<DialogueNode> KD::currentPlayerStep;
Ref<ActionNode> KD::currentActionNode;
Ref<KELD_Assign> KD::_assigned;
int KD::startPoint = -1;
int KD::step = 0;

bool KD::canGoNextNode = true;
bool KD::isPopupOn = false;
bool KD::nextCalled = false;
int KD::stalledStep = -1;
bool KD::isBeginDialogue = false;
int KD::beginingDialogueNodeID = -1;

std::shared_ptr<Diags> KD::playing;
int KD::depth = 0;

namespace {

// Counted anew in each run of Follow; MaxDepth covers the loops that pass through handlers and so
// nest these runs.
constexpr int MaxActions = 1000;  // between two lines
constexpr int MaxDepth = 100;     // of receivers and handlers that go on by themselves

}  // namespace

struct KD::EndsWithTheGame {
    ~EndsWithTheGame() {
        // Ends the dialogue first, which also raises `step`, so that actions made by FromHere do
        // nothing afterwards.
        EndDialogue();
        ResetDiags();
        spriteDatabase.clear();
        audioDatabase.clear();
        OnNodeChange.Clear();
        OnEnd.Clear();
        OnActionNode.Clear();
        for (Event<>* event : {&OnError, &OnLanguageChange, &OnLoaded, &OnUnloaded}) event->Clear();
        canGoNextNode = true;
        isPopupOn = nextCalled = false;
        KELD_Localization::languages.clear();
        KELD_Localization::enabledInGame = false;
    }
};

void KD::ForgetAfterThisGame() {
    static PerGame<EndsWithTheGame> state;
    *state;
}

// ---- Playing

KD::NodeDataPtr KD::BeginDialogue(KELD_Assign* diagToLoad) {
    ForgetAfterThisGame();
    if (!TakeAssigned(diagToLoad)) return nullptr;
    if (isActive) {
        CDebug::LogError("You forgot to call 'EndDialogue()' on last conversation!");
        return nullptr;
    }
    std::shared_ptr<Diags> dialogue = diags[size_t(currentDiag)];
    int start = diagToLoad->overrideStartNode;
    // An override that leads nowhere falls back to the file's own start, and `startPoint` then
    // records that one.
    Transition transition = FindStart(*dialogue, start);
    if (transition.IsEnd()) transition = FindStart(*dialogue, start = dialogue->start);
    if (transition.IsEnd()) {
        CDebug::LogError("Start point not found! Check your IDs!");
        return nullptr;
    }

    isActive = true;
    _assigned = diagToLoad;
    startPoint = start;
    playing = dialogue;
    // An empty record, because actions may run before the first line and CallReceivers marks a
    // pause in it.
    nodeData = std::make_shared<NodeData>();
    nodeData->dialogue = playing;
    CDebug::Log("OnNodeChange");
    if (transition.node) CDebug::Log("OnNodeChange");
    NodeDataPtr first = Follow(transition);
    if (transition.action) CDebug::Log("OnNodeChange");
    return first;
}

// False when it is unknown, or cannot be read.
bool KD::TakeAssigned(KELD_Assign* diagToLoad) {
    // The list has to be filled before the search, whose result is a position in it.
    FetchDiags();
    if (!diagToLoad || diagToLoad->GetAssigned().empty()) {
        CDebug::LogError("No dialogue assigned to KELD_Assign!");
        return false;
    }
    for (const auto& each : diags)
        CDebug::Log("BeginDialogue ", diagToLoad->assignedDialogue, " ", each->name);
    int found = FindAssigned(*diagToLoad);
    if (found < 0) return false;
    currentDiag = found;
    const Diags& dialogue = *diags[size_t(found)];
    if (dialogue.loaded) return true;
    CDebug::Log("BeginDialogue current dialog not loaded");
    if (LoadDialogueData(dialogue.name)) return true;
    currentDiag = -1;
    CDebug::LogError("Failed to load '", dialogue.name, "'");
    return false;
}

KD::NodeDataPtr KD::Next() {
    // Returns before the flags are touched, so a tap during a popup leaves no trace.
    if (isPopupOn) return nullptr;
    // Closed until Show brings a line, or a jump action opens it early.
    canGoNextNode = false;
    nextCalled = true;
    if (!isActive) {
        CDebug::LogError("You must call the 'BeginDialogue()' method before calling the 'Next()' method!");
        return nullptr;
    }
    // The jump does take place; null only tells the caller that the record did not come from a
    // link.
    if (currentActionNode && currentActionNode->gotoNode >= 0) {
        SetNode(currentActionNode->gotoNode);
        return nullptr;
    }
    return Follow(FindTransition(true));
}

KD::NodeDataPtr KD::SetNode(int id) {
    if (!isActive) {
        CDebug::LogError("You must call the 'BeginDialogue()' method before calling this method!");
        return nullptr;
    }
    Transition transition = FindNode(id);
    return transition.IsEnd() ? Fail("Could not find a Node with ID " + std::to_string(id))
                              : Follow(transition);
}

void KD::EndDialogue() {
    // Counts only a dialogue that has begun; the rest may run when none is active.
    if (_assigned) ++_assigned->interactionCount;
    _assigned = nullptr;
    currentPlayerStep = nullptr;
    currentActionNode = nullptr;
    nodeData = nullptr;
    playing = nullptr;
    startPoint = currentDiag = -1;
    isActive = false;
    isBeginDialogue = false;
    beginingDialogueNodeID = -1;
    ++step;
}

Action KD::FromHere(Action action) {
    // `here` is a copy of the present step, so any later move makes the two differ for good.
    return [action, here = step] {
        if (here == step) action();
    };
}

// ---- One step

// An action's own links hold while it is current, else those of the line or of the chosen option.
KD::Transition KD::FindTransition(bool throughLines) {
    if (currentActionNode) {
        if (currentActionNode->gotoNode >= 0) return FindNode(currentActionNode->gotoNode);
        if (currentActionNode->outAction) return {.action = currentActionNode->outAction};
        return {.node = currentActionNode->outPlayer};
    }
    // With three lines, index 1 gives 2 < 3 and stays in the node; index 2 gives 3 < 3 and follows
    // the links.
    bool hasMoreLines = nodeData->commentIndex + 1 < int(nodeData->comments.size());
    if (throughLines && !nodeData->isPlayer && hasMoreLines) return {.isNextLine = true};
    const Comment* comment = CommentToFollow();
    if (!comment) return {};
    if (comment->outAction) return {.action = comment->outAction};
    return {.node = comment->outNode};
}

// Lines share the links of the first one; so do options that are all hidden.
const Comment* KD::CommentToFollow() {
    // The index counts visible options only: if the first of three is hidden, 0 means the second.
    // `creferences` has the same gaps closed, unlike the node's own list.
    size_t chosen = size_t(nodeData->commentIndex);
    if (nodeData->isPlayer && chosen < nodeData->creferences.size()) return nodeData->creferences[chosen];
    if (!currentPlayerStep || currentPlayerStep->comment.empty()) return nullptr;
    return currentPlayerStep->comment[0].get();
}

KD::Transition KD::FindNode(int id) {
    // Lines come before actions here, but after them in FindStart; this matters when one ID is
    // used for both.
    if (DialogueNode* node = playing->FindDialogueNode(id)) return {.node = node};
    return {.action = playing->FindActionNode(id)};
}

KD::Transition KD::FindStart(const Diags& dialogue, int id) {
    if (ActionNode* action = dialogue.FindActionNode(id)) return {.action = action};
    return {.node = dialogue.FindDialogueNode(id)};
}

// Runs actions until a line comes, one of them waits, or somebody has moved the dialogue himself.
KD::NodeDataPtr KD::Follow(Transition transition) {
    // Counts the runs of Follow that are nested on the stack, as when a handler of OnNodeChange
    // calls Next. The destructor lowers the count on every way out.
    struct Deeper {
        Deeper() { ++depth; }
        ~Deeper() { --depth; }
    } deeper;
    if (depth > MaxDepth) return Fail("The dialogue goes in circles");

    for (int actions = 0; transition.action; ++actions) {
        // After 1000 actions without a line the next one is refused.
        if (actions == MaxActions) return Fail("The dialogue's actions go in circles");
        currentActionNode = transition.action;
        // A receiver may have moved or ended the dialogue, so this is whatever record is current
        // by now, possibly null.
        if (!CallReceivers()) return nodeData;
        transition = FindTransition(true);
        int target = currentActionNode->gotoNode;
        // Tells a jump to an unknown ID, which is an error, from an action without links, which is
        // a normal end.
        if (transition.IsEnd() && target >= 0)
            return Fail("Could not find a Node with ID " + std::to_string(target));
    }
    return Show(transition);
}

KD::NodeDataPtr KD::Show(const Transition& transition) {
    // Raised before the handlers run, so a step that they remember belongs to the new line.
    ++step;
    if (transition.IsEnd()) {
        // Held here because a handler of OnEnd may call EndDialogue, which clears `nodeData`.
        NodeDataPtr last = nodeData;
        last->isEnd = true;
        OnEnd(last);
        return last;
    }
    // Otherwise FindTransition would go on following the action's links instead of the line's.
    currentActionNode = nullptr;
    if (transition.isNextLine) {
        // The next line of a node reuses the record; another node gets a new one.
        ++nodeData->commentIndex;
    } else {
        currentPlayerStep = transition.node;
        nodeData = GetNodeDataForPlayer(*transition.node);
    }
    // Set before the event, so that a handler can still close it.
    canGoNextNode = true;
    OnNodeChange(nodeData);
    return nodeData;
}

KD::NodeDataPtr KD::Fail(const std::string& reason) {
    // The dialogue stays active, but whatever waited for the old step no longer goes on.
    ++step;
    CDebug::LogError(reason);
    OnError();
    return nullptr;
}

// ---- Actions

static bool IsSent(int paramType) {
    // An action of another type calls nobody and counts as unheard.
    return paramType <= 5 || paramType == 7 || paramType == 10;
}

KD::NodeDataPtr KD::DoAction() {
    return currentActionNode ? Follow({.action = currentActionNode}) : nodeData;
}

// False when the dialogue shall not go on by itself.
bool KD::CallReceivers() {
    // A receiver may end the dialogue and drop its file; without this, `action` could be freed
    // while its names are still in use.
    std::shared_ptr<Diags> keepsAction = playing;
    ActionNode& action = *currentActionNode;
    int begun = ++step;
    auto isStillHere = [begun] { return step == begun; };
    // A jump lets taps through already, whatever lies between.
    canGoNextNode = action.methodName == "UI_GotoDialogueNode" && !action.pauseHere;

    OnActionNode(action.ID);
    if (!isStillHere()) return false;
    // Written before the call, so it holds even when the receiver ends the dialogue.
    if (_assigned && action.ovrStartNode >= 0) _assigned->overrideStartNode = action.ovrStartNode;
    if (_assigned && !action.renameDialogue.empty()) _assigned->alias = action.renameDialogue;
    bool isHeard = IsSent(action.paramType) && SendByName(action.gameObjectName, action.methodName,
                                                          Keld_Helper::GetArgument(action), isStillHere);
    if (!isStillHere()) return false;
    // Being unheard does not stop the dialogue; it only leaves a mark for others to compare with
    // `step`.
    if (!isHeard) stalledStep = step;
    // The receiver may just have opened a popup, which holds the dialogue like `pauseHere`.
    if (!action.pauseHere && !isPopupOn) return true;
    nodeData->pausedAction = true;
    return false;
}

// ---- Records

// "-1.5" stays a text: only digits and the device's own decimal point make a number with a fraction.
static Variant TypedValue(const std::string& value) {
    // The words are sought before numbers. "12" becomes an int, and "0.5" a float where the device
    // writes a point; where it writes a comma, "0.5" stays a text.
    std::string lower = Utf8::ToLower(value);
    if (lower.find("false") != lower.npos) return false;
    if (lower.find("true") != lower.npos) return true;
    if (std::optional<int> number = ParseInt(value)) return *number;
    if (value.find_first_not_of("0123456789" + Culture::Device().decimalPoint) == value.npos)
        if (std::optional<double> number = ParseDouble(value, Culture::Device())) return float(*number);
    return value;
}

KD::NodeDataPtr KD::GetNodeDataForPlayer(const DialogueNode& node) {
    auto data = std::make_shared<NodeData>();
    data->dialogue = playing;
    data->isPlayer = node.isPlayer;
    data->nodeID = node.ID;
    data->tag = node.playerTag;
    data->sprite = node.sprite;
    // Link has made sure that both lists are equally long. Of a repeated key the last value stays.
    for (size_t i = 0; i < node.vars.size(); ++i) data->extraVars[node.varKeys[i]] = TypedValue(node.vars[i]);
    for (const std::shared_ptr<Comment>& comment : node.comment) {
        // A hidden comment is left out of all five lists, and missing sounds or pictures are added
        // as null, so one index fits them all.
        if (!comment->visible) continue;
        data->comments.push_back(comment->text);
        data->creferences.push_back(comment.get());
        data->extraData.push_back(comment->extraData);
        data->audios.push_back(comment->audios);
        data->sprites.push_back(comment->sprites);
    }
    return data;
}

// ---- Looking ahead

KD::NodeDataPtr KD::GetNext(bool returnNextComment, bool callAction) {
    if (!isActive) {
        CDebug::LogError("A dialogue must be active!");
        return nullptr;
    }
    Transition transition = FindTransition(returnNextComment);
    // What lies behind an action is not looked up, so the present record is returned. DoAction
    // does move the dialogue, if an action is current.
    if (transition.action) {
        if (callAction) DoAction();
        return nodeData;
    }
    if (transition.node) return GetNodeDataForPlayer(*transition.node);
    // A copy, because the scene holds the original and its index must not change.
    auto next = std::make_shared<NodeData>(*nodeData);
    next->isMirrored = false;
    next->isEnd = transition.IsEnd();
    if (transition.isNextLine) ++next->commentIndex;
    return next;
}

KD::NodeDataPtr KD::GetNodeData(int id) {
    if (!isActive) {
        CDebug::LogError("You must call the 'BeginDialogue()' method before calling this method!");
        return nullptr;
    }
    // Finds lines only. Unlike SetNode, a miss raises no OnError and leaves `step` as it is.
    if (DialogueNode* node = playing->FindDialogueNode(id)) return GetNodeDataForPlayer(*node);
    CDebug::LogError("Could not find a Node with ID ", id);
    return nullptr;
}
