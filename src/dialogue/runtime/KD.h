#pragma once

#include <map>

#include "dialogue/runtime/KELD_Assign.h"
#include "platform/base/Event.h"
#include "platform/reflect/Variant.h"

namespace KELD_Data {

// Plays a dialogue: walks from line to line, and runs the actions between them. One at a time.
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
        // bool, int, float or std::string
        std::map<std::string, Variant> extraVars;
        int commentIndex = 0;  // the line that is shown, or the option that was chosen
        std::string tag;
        bool isMirrored = false;  // the scene has put the chosen character in another one's place

        std::shared_ptr<const Diags> dialogue;  // keeps `creferences` alive
    };
    using NodeDataPtr = std::shared_ptr<NodeData>;

    // ---- Before

    // Makes a file the only one that is known. False when there is no such file; call ResetDiags first.
    static void FetchDiagByName(std::string filename, Callback<bool> onCompleted);
    static void FetchTextAsset(std::string filename, Callback<std::shared_ptr<TextAsset>> onCompleted);
    static void FetchDiags();                         // all that the device has, unless some are known
    static void LoadFromVA(KELD_Assign& assignment);  // the dialogue that the scene itself holds
    static void ResetDiags();                         // forgets all files
    static std::vector<std::shared_ptr<Diags>> diags;
    // Where files find their pictures and sounds by name. The loading screen fills them.
    static std::vector<std::shared_ptr<Sprite>> spriteDatabase;
    static std::vector<std::shared_ptr<AudioClip>> audioDatabase;

    // ---- Playing. All answer with the record that is current then, or with none and an error in the log.

    static NodeDataPtr BeginDialogue(KELD_Assign* diagToLoad);  // none: nothing has begun
    static NodeDataPtr Next();           // also with none when it jumped, or while a level is open
    static NodeDataPtr SetNode(int id);  // jumps there
    static void EndDialogue();

    static Event<NodeDataPtr> OnNodeChange;
    static Event<NodeDataPtr> OnEnd;  // there is no way on; the dialogue stays active until EndDialogue
    static Event<int> OnActionNode;   // the ID of an action that is about to run
    static Event<> OnBroken;          // the file leads nowhere, or in circles without a line

    static bool isActive;
    static NodeDataPtr nodeData;  // none while no dialogue is active
    static Ref<DialogueNode> currentPlayerStep;
    static Ref<ActionNode> currentActionNode;  // none while a line is shown
    static Ref<KELD_Assign> _assigned;
    static int startPoint;   // an ID
    static int currentDiag;  // in `diags`

    // Changes with each step. Who goes on later looks whether the player is still there:
    //     int step = KD::step;
    //     co_await Wait(1.5_s);
    //     if (step == KD::step) KD::Next();
    static int step;

    // ---- Looking, without moving

    // What Next would show. Without `returnNextComment`, the remaining lines of a node are passed over.
    static NodeDataPtr GetNext(bool returnNextComment, bool callAction);
    static NodeDataPtr GetNodeData(int id);

    // ---- The scene's own

    static bool canGoNextNode;          // a tap may go on
    static bool isPopupOn;              // a level that the dialogue has started is open: Next does nothing
    static bool nextCalled;             // set by each Next
    static bool isBeginDialogue;        // the first line has been recorded...
    static int beginingDialogueNodeID;  // ...with this ID

    // ---- Languages, see KELD_Localization
    static void LoadLocalized(bool onlyLoadDefault);
    static bool _localizationEnabled;
    static KELD_Localization::Language _defaultLanguage, _currentLanguage;
};

}  // namespace KELD_Data

using KELD_Data::KD;
