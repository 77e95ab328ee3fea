#pragma once

#include "dialogue/runtime/KELD_Localization.h"
#include "platform/object/Component.h"

// Which dialogue a scene plays.
//
//     keldAssign->AssignNew(file, ...);    the file exists
//     KD::FetchDiagByName(file, ...);      its text is here
//     KD::BeginDialogue(keldAssign);
class KELD_Assign : public Component {
public:
    CLASS(KELD_Assign, Component)
    FIELDS(preload, assignedDialogue, startp, loadtag, playerDiags, actionNodes, langs)

    // Calls back with false, and keeps what was assigned, when there is no such file.
    void AssignNew(std::string newFile, Callback<bool> onCompleted);
    std::string GetAssigned() const;  // empty when there is none

    // Finds the texts of a file, or of all files of the current chapter when it is empty. May call back once
    // for each that arrives.
    using Texts = std::vector<std::shared_ptr<TextAsset>>;
    void loadFiles(std::string file, Action onCompleted);
    static void loadListDialogueTextAsset(std::string file, Callback<Texts> onCompleted);

    std::vector<std::string> diags;  // the names that were found last, sorted
    int assignedIndex = -1;          // in `diags`
    std::string assignedDialogue;
    std::string alias;           // set by actions that rename the dialogue
    int overrideStartNode = -1;  // set by actions: where the dialogue begins the next time
    int interactionCount = 0;    // how often one has ended

    // A dialogue that the scene itself holds, for KD::LoadFromVA when the component is enabled.
    bool preload = false;
    int startp = -1;
    std::string loadtag;
    KELD_Data::DialogueNodes playerDiags;
    KELD_Data::ActionNodes actionNodes;
    std::vector<KELD_Localization::Language> langs;

protected:
    void OnEnable() override;
};
