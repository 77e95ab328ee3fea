/*
 * Binds the names used in dialogue files to methods, and holds those that steer the story: jumps,
 * stored key-value pairs, waits and the start of levels. A method that jumps or waits has to see
 * to it that the story goes on, also when its input is of no use. The name of a side story is
 * shared through the chapter manager, so jumps take it away or put it back with care.
 */
#include "core/config/IGameConfig.h"
#include "core/engine/CDebug.h"
#include "core/records/db/LadderRows.h"
#include "core/records/save/UserData.h"
#include "dialogue/scene/UIDialogue.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "platform/text/ParseNumber.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

// What dialogue files call by name. Their actions wait for KD::Next, or go on by themselves: the tool that
// writes the files knows which ones.

template <auto method>
void UIDialogue::WithNameOf(std::shared_ptr<Sprite> sprite) {
    (this->*method)(sprite ? sprite->name : "");
}

// The strings are what the files contain. When a method is renamed, its string has to stay, or
// actions no longer find it.
void UIDialogue::DescribeMethods(MethodList& list) {
    // The way
    list.Add("UI_GotoDialogueNode", &Self::UI_GotoDialogueNode);
    // Two overloads share this name, so With has to pick each by its parameter type.
    list.Add("UI_GotoSubchapter", With<int>(&Self::UI_GotoSubchapter));
    list.Add("UI_GotoSubchapter", With<std::string>(&Self::UI_GotoSubchapter));
    list.Add("UI_CompleteSubChapter", &Self::UI_CompleteSubChapter);
    list.Add("UI_EndDialogue", &Self::UI_EndDialogue);
    list.Add("UI_PlayShard", &Self::UI_PlayShard);
    list.Add("SetSubChapterFileName", &Self::SetSubChapterFileName);
    list.Add("KVP_Set", &Self::KVP_Set);
    list.Add("KVP_Switch", &Self::KVP_Switch);
    list.Add("KELD_StartMiniGame", &Self::KELD_StartMiniGame);
    list.Add("KELD_WaitSeconds", &Self::KELD_WaitSeconds);
    list.Add("UI_DialogueCheckPointStart", &Self::UI_DialogueCheckPointStart);
    list.Add("UI_DialogueCheckPointFinish", &Self::UI_DialogueCheckPointFinish);
    list.Add("ShowTutorialPreChapterEnded", &Self::ShowTutorialPreChapterEnded);
    list.Add("ShowChapterEnded", &Self::ShowChapterEnded);

    // Backgrounds and panels
    list.Add("UI_ChangeBackground", &Self::UI_ChangeBackground);
    list.Add("UI_ChangeBackgroundSplit", &Self::UI_ChangeBackgroundSplit);
    list.Add("UI_ChangeBackgroundReset", &Self::UI_ChangeBackgroundReset);
    list.Add("UI_ChangeBackgroundSplitReset", &Self::UI_ChangeBackgroundSplitReset);
    // The KELD_ variants are given a picture instead of a name. WithNameOf passes on the picture's
    // name, or an empty one when there is no picture.
    list.Add("KELD_ChangeBackground", &Self::WithNameOf<&Self::UI_ChangeBackground>);
    list.Add("KELD_ChangeBackgroundSplit", &Self::WithNameOf<&Self::UI_ChangeBackgroundSplit>);
    list.Add("KELD_ChangeBackgroundReset", &Self::WithNameOf<&Self::UI_ChangeBackgroundReset>);
    list.Add("KELD_ChangeBackgroundSplitReset", &Self::WithNameOf<&Self::UI_ChangeBackgroundSplitReset>);
    list.Add("UI_HideBackground", &Self::UI_HideBackground);
    list.Add("UI_HideAllCharacter", &Self::UI_HideAllCharacter);
    list.Add("HideAllCharacters", &Self::HideAllCharacters);
    list.Add("UI_ShowAllCharacter", &Self::UI_ShowAllCharacter);
    list.Add("UI_HideDialogueBox", &Self::UI_HideDialogueBox);
    list.Add("UI_ShowBlackOverlay", &Self::UI_ShowBlackOverlay);
    list.Add("UI_HideBlackOverlay", &Self::UI_HideBlackOverlay);
    list.Add("ShowPanelUI", &Self::ShowPanelUI);
    list.Add("HidePanelUI", &Self::HidePanelUI);

    // Sounds, shakes, lights
    list.Add("UI_BackgroundGrayscale", &Self::UI_BackgroundGrayscale);
    list.Add("UI_BackgroundFullcolor", &Self::UI_BackgroundFullcolor);
    list.Add("UI_BackgroundShakes", &Self::UI_BackgroundShakes);
    list.Add("PlaySFX", &Self::PlaySFX);
    list.Add("StopSFXAudio", &Self::StopSFXAudio);
    list.Add("PlayFlashback", &Self::PlayFlashback);
    list.Add("StopFlashback", &Self::StopFlashback);
    list.Add("AddVFXtoBackground", &Self::AddVFXtoBackground);
    list.Add("RemoveVFX", &Self::RemoveVFX);
    list.Add("PlayBGVFXMat", &Self::PlayBGVFXMat);
    list.Add("PlayDistort", &Self::PlayDistort);
    list.Add("Device_Vibrate", &Self::Device_Vibrate);
    list.Add("VFX_CharacterCircleShake", &Self::VFX_CharacterCircleShake);
}

// ---- Jumps

void UIDialogue::UI_GotoDialogueNode(int idNode) {
    KD::SetNode(idNode);
}

void UIDialogue::UI_GotoSubchapter(int subID) {
    int step = KD::step;
    // The side story is put aside during the jump, and kept here in case the jump does not happen.
    std::string sideStory = std::exchange(G::Chapter().subChapterFileName, "");
    G::Chapter().SubChapterCompleteAndGoTo(subID);
    // A changed step shows that the jump took place. Going on from here would then skip a node of
    // the new part.
    if (step != KD::step) return;
    G::Chapter().subChapterFileName = sideStory;  // there is no such part
    KD::Next();
}

void UIDialogue::UI_GotoSubchapter(std::string subID) {
    // Text that is not a number is passed on as -1.
    UI_GotoSubchapter(ParseInt(subID).value_or(-1));
}

void UIDialogue::UI_CompleteSubChapter() {
    if (!KD::isActive || isAnimating || !currentDialoguePanel) return;
    // Outside a chapter there is no sub-chapter to complete, so the player leaves instead.
    if (!IsPlayingChapter()) return ExitDialogue();
    EndDialogue();
    G::Chapter().SubChapterComplete();
}

void UIDialogue::UI_EndDialogue() {
    if (isChapterEnding) return;
    // A test needs both a test path and the online dialogues switched off.
    bool isTest = !G::GameConfig().TestChapterPath().empty() && !G::GameConfig().IsUsingOnlineDialogue();
    if (isTest) return PlayNextTest();
    // Set before the chapter completes, as UI_PlayShard reads it to decide whether to start the
    // shard itself.
    _isEndDialogueInMiddle = true;
    CompleteChapter();
}

void UIDialogue::UI_PlayShard(std::string shardFileName) {
    G::Chapter().subChapterFileName = shardFileName;
    HideAllCharacters();
    // After an end in the middle, only the name is left behind here and the shard is not started.
    if (!_isEndDialogueInMiddle) CheckSubChapter();
}

void UIDialogue::SetSubChapterFileName(std::string newName) {
    G::Chapter().subChapterFileName = newName;
}

void UIDialogue::KELD_WaitSeconds(float seconds) {
    // NextFromHere is called now, at the step of this action, and not when the time is up.
    CallAfter(this, Seconds(seconds), NextFromHere());
}

// ---- What the story remembers: key-value pairs

void UIDialogue::KVP_Set(Variables kvps) {
    G::Data().UserData->SetKeyValues({kvps.begin(), kvps.end()});
}

// "cat > 2": the name is the comment's text.
static bool Holds(const KELD_Data::Comment& condition) {
    const std::string& operation = condition.extraEquation;
    const std::string& value = condition.extraData;
    // A condition that lacks its name, operation or value never holds.
    if (condition.text.empty() || operation.empty() || value.empty()) return false;
    const std::string& stored = G::Data().UserData->GetKeyValue(condition.text)->value;
    if (stored == "undefined") return false;
    // Any other operation compares as text, so "02" is not equal to "2".
    if (operation != ">" && operation != "<") return stored == value;
    // Both sides have to be numbers: for "cat > 2" a stored "3" holds, a stored "many" does not.
    std::optional<int> left = ParseInt(stored), right = ParseInt(value);
    return left && right && (operation == ">" ? *left > *right : *left < *right);
}

// A line goes before an action when both are set.
static std::optional<int> TargetOf(const KELD_Data::DialogueNode* line, const KELD_Data::ActionNode* action) {
    if (line) return line->ID;
    if (action) return action->ID;
    return std::nullopt;
}

// gotoNodes keeps the target an action had when it was first run, since try_emplace does not
// overwrite. If that was -1 and the last run set 12, this run starts from -1 again.
void UIDialogue::KVP_Switch(KELD_Data::ActionNode* action) {
    // The action keeps the way that it took the last time.
    action->gotoNode = gotoNodes.try_emplace(action, action->gotoNode).first->second;
    auto follow = [action](std::optional<int> target) {
        if (target) action->gotoNode = *target;
        return target.has_value();
    };
    // The first condition that holds wins, so their order in the file matters.
    for (const auto& condition : action->comment)
        if (Holds(*condition)) {
            // The search ends here even if this condition leads nowhere; gotoNode then keeps its
            // first value.
            follow(TargetOf(condition->outNode, condition->outAction));
            return;
        }
    CDebug::LogEngine("KVP WAS NOT EXISTENT!");
    // When no condition holds, the action's own exit comes first, then the target it started with,
    // where -1 means none. Only after these does the first condition with a target serve as a way
    // out.
    if (follow(TargetOf(action->outPlayer, action->outAction)) || action->gotoNode != -1) return;
    for (const auto& condition : action->comment)
        if (follow(TargetOf(condition->outNode, condition->outAction))) return;
}

// ---- Levels

void UIDialogue::KELD_StartMiniGame(Variables initValues) {
    // An absent entry reads as an empty string and is refused below, just like text that is not a
    // number.
    std::optional<int> level = ParseInt(initValues["LevelId"]),
                       objects = ParseInt(initValues["NumberObjectsAvailable"]),
                       time = ParseInt(initValues["TimeLimitSeconds"]);
    if (initValues["Module"].empty() || !level || !objects || !time) {
        CDebug::LogError("The dialogue starts a level without saying which");
        // The story passes over a level that cannot be started instead of waiting for it.
        KD::Next();
        return;
    }
    // Both flags are set before the loader begins, so the story is held from then on.
    KD::isPopupOn = true;
    canGoNextNode = false;
    constexpr int FromTheStory = -5;
    int chapter = currentChapter ? currentChapter->ID() : 0;
    // The save carries the mark FromTheStory as its level, while the row below carries the real
    // number from the file.
    LevelMenuChallengeSave save{.Level = FromTheStory, .ChapterId = chapter};
    LevelMenuChallengeDB row{
        .ChapterId = chapter, .Level = *level, .NumberObjectsAvailable = *objects, .TimeLimitSeconds = *time};
    CoreEngineLoader* loader = G::CoreEngineLoader();
    // The challenge has to be in place before LoadGameEngine is called.
    loader->SetChallenge(std::make_shared<LevelMenuChallengeSave>(save),
                         std::make_shared<LevelMenuChallengeDB>(row));
    // The variables are passed on whole, so the module can read more than the entries checked
    // here.
    loader->LoadGameEngine(initValues["Module"], initValues);
}
