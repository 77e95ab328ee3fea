#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/audio/AudioClip.h"
#include "platform/draw/Sprite.h"

// A dialogue as its file describes it: lines, options and actions that lead to each other.
namespace KELD_Data {

struct BaseNode;
struct DialogueNode;
struct ActionNode;

// A line, or an option to choose, and where it leads. Of a node with options, comment 0 is the line.
struct Comment {
    std::string text;           // as written, or a key of the string tables
    std::string extraData;      // an option's choice number
    std::string extraEquation;  // of actions
    bool visible = true;
    std::shared_ptr<Sprite> sprites;
    std::shared_ptr<AudioClip> audios;

    // The same as indices into the dialogue's lists, as files have them; -1: none.
    int inputSetIndex = -1, outputNodeIndex = -1, outActionIndex = -1;
    BaseNode* inputSet = nullptr;  // the node that it belongs to
    DialogueNode* outNode = nullptr;
    ActionNode* outAction = nullptr;

    FIELDS(text, extraData, extraEquation, visible, sprites, audios, inputSetIndex, outputNodeIndex,
           outActionIndex)
};

struct BaseNode : RefTarget {
    int ID = -1;
    std::vector<std::shared_ptr<Comment>> comment;
    std::vector<std::string> varKeys, vars;  // the variables' names and values, in the same order
};

struct DialogueNode : BaseNode {
    std::string playerTag;  // who speaks ("Wren-1"), or "Narrative"
    bool isPlayer = true;   // the player chooses one of the comments; otherwise they are lines
    std::shared_ptr<Sprite> sprite;

    FIELDS(ID, comment, varKeys, vars, playerTag, isPlayer, sprite)
};

// Calls a method of scene objects by name, then leads on.
struct ActionNode : BaseNode {
    std::string gameObjectName, methodName;
    int paramType = 0;  // which of the following is the argument, see Keld_Helper
    bool param_bool = false;
    std::string param_string;
    int param_int = 0;
    float param_float = 0;
    std::shared_ptr<Sprite> param_sprite;

    bool pauseHere = false;      // after the call, somebody else has to call KD::Next
    int gotoNode = -1;           // the ID of the node that follows, in place of the links
    int ovrStartNode = -1;       // the ID where later plays of this dialogue begin
    std::string renameDialogue;  // what it is called from now on

    int outPlayerIndex = -1, outActionIndex = -1;
    DialogueNode* outPlayer = nullptr;
    ActionNode* outAction = nullptr;

    std::string ToString() const override { return gameObjectName + "." + methodName; }

    FIELDS(ID, comment, varKeys, vars, gameObjectName, methodName, paramType, param_bool, param_string,
           param_int, param_float, param_sprite, pauseHere, gotoNode, ovrStartNode, renameDialogue,
           outPlayerIndex, outActionIndex)
};

using DialogueNodes = std::vector<std::shared_ptr<DialogueNode>>;
using ActionNodes = std::vector<std::shared_ptr<ActionNode>>;

// One dialogue: the graph of its nodes, as its file says.
struct Diags {
    std::string name;
    std::string loadTag;
    bool loaded = false;  // its file has been read
    int start = -1;       // the ID of the first node
    DialogueNodes playerNodes;
    ActionNodes actionNodes;

    // Resolves the indices to pointers. Throws when one is out of range.
    void Link();

    // The last one of this ID; null when there is none.
    DialogueNode* FindDialogueNode(int id) const;
    ActionNode* FindActionNode(int id) const;
};

}  // namespace KELD_Data
