#pragma once

#include <map>

#include "dialogue/runtime/KELD_Assign.h"
#include "platform/base/Event.h"
#include "platform/reflect/Variant.h"

namespace KELD_Data {

// The dialogue runner: walks through the graph of a dialogue from line to line, and runs the actions between
// them. One at a time.
//
//     KD::OnNodeChange += {this, &UIDialogue::OnDialogueUpdate};  // shows the line
//     KD::OnEnd += {this, &UIDialogue::OnDialogueEnd};            // calls EndDialogue
//     KD::BeginDialogue(keldAssign);
//     KD::Next();                                                 // the player taps
//
// Handlers and the receivers of actions may call Next, SetNode and EndDialogue themselves.
class KD {
public:
    // What a scene shows. All who hear of a line get the same record: whether it is another one says whether
    // the line is new, and `commentIndex` is written for Next to follow.
    struct NodeData {
        bool isPlayer = true;       // `comments` are options, not lines
        bool pausedAction = false;  // an action waits for somebody to call Next
        bool isEnd = false;
        int nodeID = -1;
        std::shared_ptr<Sprite> sprite;
        // Of the visible comments
        std::vector<std::string> comments;
        std::vector<Comment*> creferences;
        std::vector<std::string> extraData;
        std::vector<std::shared_ptr<AudioClip>> audios;
        std::vector<std::shared_ptr<Sprite>> sprites;
        std::map<std::string, Variant> extraVars;  // bool, int, float or std::string
        int commentIndex = 0;                      // the line that is shown, or the option that was chosen
        std::string tag;
        bool isMirrored = false;  // the scene has put the chosen character in another one's place

        std::shared_ptr<const Diags> dialogue;  // keeps `creferences` alive
    };
    using NodeDataPtr = std::shared_ptr<NodeData>;

    // ---- Before (KDFiles.cpp)

    // Makes a file the only one that is known. False when there is no such file; call ResetDiags first.
    static void FetchDiagByName(std::string filename, Callback<bool> onCompleted);
    static void FetchTextAsset(std::string filename, Callback<std::shared_ptr<TextAsset>> onCompleted);
    static void FetchDiags();  // all that the device has, unless some are known
    static void ResetDiags();  // forgets all files

    // Where files find their pictures and sounds by name. The loading screen fills them.
    static std::vector<std::shared_ptr<Sprite>> spriteDatabase;
    static std::vector<std::shared_ptr<AudioClip>> audioDatabase;

    // BeginDialogue reads the file when nobody has. False when it is damaged, or has been read.
    static bool LoadDialogueData(const std::string& dName);
    static bool Load(const std::string& dName);  // with the pictures and sounds that come with the program
    static std::shared_ptr<Diags> PreloadLoad(const std::string& dName);  // the same, for nobody else to know
    static void LoadFromVA(const KELD_Assign& assignment);                // what the scene itself holds
    static void LoadLocalized(bool onlyLoadDefault);  // puts its translation into the current dialogue
    static std::vector<std::shared_ptr<Diags>> diags;
    static int currentDiag;  // the one of them that was begun; -1: none

    // ---- Playing. All return the record that is current then.

    static NodeDataPtr BeginDialogue(KELD_Assign* diagToLoad);  // null: nothing has begun
    static NodeDataPtr Next();           // also null when an action names the node where it goes on
    static NodeDataPtr SetNode(int id);  // jumps there; null when there is no such node
    static NodeDataPtr DoAction();       // runs the current action, and goes on unless that waits
    static void EndDialogue();

    static Event<NodeDataPtr> OnNodeChange;
    static Event<NodeDataPtr> OnEnd;  // there is no way on; the dialogue stays active until EndDialogue
    static Event<int> OnActionNode;   // the ID of an action that is about to run
    static Event<> OnError;           // it cannot go on: a jump into nowhere, or an endless loop
    static Event<> OnLanguageChange, OnLoaded, OnUnloaded;  // for tools: the game itself raises none of them

    static bool isActive;
    static NodeDataPtr nodeData;  // null while no dialogue is active
    static Ref<DialogueNode> currentPlayerStep;
    static Ref<ActionNode> currentActionNode;  // null while a line is shown
    static Ref<KELD_Assign> _assigned;
    static int startPoint;  // an ID

    // Changes whenever the dialogue moves. Who goes on later looks whether it is still there:
    //     int step = KD::step;
    //     co_await Wait(1.5_s);
    //     if (step == KD::step) KD::Next();
    static int step;
    static Action FromHere(Action action);  // which does nothing once the dialogue has moved

    // ---- Looking, without moving

    // What Next would show. Without `returnNextComment`, the remaining lines of a node are passed over; with
    // `callAction`, the present action runs first.
    static NodeDataPtr GetNext(bool returnNextComment, bool callAction);
    static NodeDataPtr GetNodeData(int id);
    static NodeDataPtr GetNodeDataForPlayer(const DialogueNode& node);

    // ---- The scene's own

    static bool canGoNextNode;          // a tap may go on
    static bool isPopupOn;              // a level that the dialogue has started is open: Next does nothing
    static bool nextCalled;             // set by each Next
    static int stalledStep;             // nobody has heard its action, or a file for it has not arrived yet
    static bool isBeginDialogue;        // the first line has been recorded...
    static int beginingDialogueNodeID;  // ...with this ID

private:
    // Where a step leads: to an action, to a node, or to the node's next line. To none of them: it ends.
    struct Transition {
        ActionNode* action = nullptr;
        DialogueNode* node = nullptr;
        bool isNextLine = false;
        bool IsEnd() const { return !action && !node && !isNextLine; }
    };
    static Transition FindTransition(bool throughLines);
    static Transition FindNode(int id);
    static Transition FindStart(const Diags& dialogue, int id);
    static const Comment* CommentToFollow();
    static NodeDataPtr Follow(Transition transition);
    static NodeDataPtr Show(const Transition& transition);
    static bool CallReceivers();
    static NodeDataPtr Fail(const std::string& reason);

    static bool TakeAssigned(KELD_Assign* diagToLoad);  // it becomes the current one
    static int FindDiag(const std::string& name);
    static int FindAssigned(const KELD_Assign& assignment);
    static std::vector<std::shared_ptr<TextAsset>> TextsOfChapter();
    static void Register(std::vector<std::shared_ptr<TextAsset>> texts);
    static void LoadLanguageSettings();
    static bool _localizationEnabled;
    static KELD_Localization::Language _defaultLanguage, _currentLanguage;

    static std::shared_ptr<Diags> playing;
    static int depth;
    struct EndsWithTheGame;
    static void ForgetAfterThisGame();
};

}  // namespace KELD_Data

using KELD_Data::KD;
