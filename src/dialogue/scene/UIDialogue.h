#pragma once

#include <array>
#include <map>

#include "dialogue/panels/UIDialogueCharacter.h"
#include "dialogue/panels/UIDialogueNarative.h"
#include "dialogue/runtime/KELD_Assign.h"
#include "dialogue/runtime/MirrorExpression.h"
#include "dialogue/scene/DialogueVariables.h"
#include "economy/rewards/Reward.h"
#include "platform/audio/AudioSource.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Button.h"
#include "ui/framework/StateMenu.h"

class ActiveItem;
class AssetBundle;
class Chapter;
class ChapterChoice;
class PreviewAvatarExpressionStory;
class RewardInventoryItem;
class RewardItem;
class SubChapter;
class UIDialoguePrefab;
class UILoadingDialogue;
class UIPopupChapterComplete;
class UIPopupChapterEnded;
class Template;
struct StatisticSave;

// The stage on which the story is told. It plays one sub-chapter after the other: it shows each node of the
// dialogue in the panel that it belongs to, takes the player's taps and choices, and does what the dialogue's
// actions ask for by name.
//
// One class over several files: UIDialogue.cpp (begin, nodes, taps, end), DialogueOptions.cpp (choices and
// what follows from them), DialogueNavigation.cpp (to other sub-chapters, and away), DialogueFlow.cpp
// (actions that lead the way), DialogueStage.cpp (backgrounds and panels), DialogueEffects.cpp (sounds,
// shakes, lights).
class UIDialogue : public Component {
public:
    CLASS(UIDialogue, Component)
    FIELDS(keldAssign, loadingDialogue, characterDialogueLeft, characterDialogueRight, dialogueNarative,
           panelOverlay, ContainerDialogue, rewardItem, rewardInventoryItem, panelUI, previewAvatar,
           popupChapterComplete, borderContainer, panelContinue, textContinue, buttonSubChapterPrev,
           buttonSubChapterNext, buttonNextDialogueNode, buttonClose, imageBackground, coverBG, sfxSource,
           distortMat)
    OPTIONAL(loadingDialogue, popupChapterComplete, sfxSource, distortMat)
    static void DescribeMethods(MethodList& list);  // what dialogue files call

    using Variables = std::map<std::string, std::string>;  // of an action

    static Ref<UIDialogue>& myInstance();  // null outside of the dialogue scene
    static bool& canGoNextNode;            // whether a tap may go on; KD's

    // ---- A sub-chapter, from its first node to its end (UIDialogue.cpp)
    void StartSubChapter();
    void SetCurrentSubChapter(SubChapter* subChapter);
    void AssignNewDialogue(std::string fileName, Callback<bool> callback);  // whether it has begun
    void OnDialogueUpdate(KD::NodeDataPtr data);
    void OnDialogueEnd(KD::NodeDataPtr data);
    void CheckSubChapter();                // ends the dialogue and loads the sub-chapter that is current now
    void ButtonPressedNextDialogueNode();  // a tap anywhere
    void CheckNextDialogueNode();
    void UpdateTextContinue();
    void RunAutoPlay();
    Routine AutoPlayWaiting();
    void HideActiveConversations(Action callback);
    void ShowTutorialPreChapterEnded();
    void ShowChapterEnded();
    bool IsChapterEnding() const { return isChapterEnding; }  // who left now would lose what it brings

    // What a node's variables say
    static DialogueActionTypeEnum GetExtraVarDialogueActionType(const KD::NodeData& data);
    static DialogueTypeEnum GetExtraVarDialogueType(const KD::NodeData& data);
    static DialogueOptionTypeEnum GetExtraVarDialogueOptionType(const KD::NodeData& data);
    static DialogueBoxPositionEnum GetDialogueExtraVarPosition(const KD::NodeData& data);
    static std::string GetDialogueExtraVarShowCharacter(const KD::NodeData& data);
    static std::shared_ptr<AuraDB> GetDialogueExtraVarAura(const KD::NodeData& data);
    static bool GetDialogueExtraVarPauseHere(const KD::NodeData& data);
    static bool GetDialogueButtonDisabled(const KD::NodeData& data, int option);
    static bool IsMirroredCharacter(const KD::NodeData& data);

    // ---- Choices (DialogueOptions.cpp)
    void OnEventDialogueOptionChoosed(UIDialoguePanel& panel, int buttonIndex);
    void UI_DialogueCheckPointStart(int choiceNumber);
    void UI_DialogueCheckPointFinish(int index);
    std::string checkPointNodeDataID;  // of the options that all have to be visited; empty: none
    std::vector<bool> listCheckpoint;  // those that have been

    // ---- To other sub-chapters, and away (DialogueNavigation.cpp)
    void UpdateSubChapterNavigation();
    void ButtonPressedSubChapterPrev();
    void ButtonPressedSubChapterNext();
    void ButtonPressedExit();
    void ExitDialogue();
    void LeaveBrokenDialogue();  // it cannot go on: home, with a notification. The prologue can be retried
    bool isLeaving = false;      // nothing begins any more

    // ---- Actions that lead the way (DialogueFlow.cpp)
    void UI_GotoDialogueNode(int idNode);
    void UI_GotoSubchapter(int subID);
    void UI_GotoSubchapter(std::string subID);
    void UI_CompleteSubChapter();
    void UI_EndDialogue();
    void UI_PlayShard(std::string shardFileName);
    void SetSubChapterFileName(std::string newName);
    void KVP_Set(Variables kvps);
    void KVP_Switch(KELD_Data::ActionNode* action);
    void KELD_StartMiniGame(Variables initValues);
    void KELD_WaitSeconds(float seconds);

    // ---- Backgrounds and panels (DialogueStage.cpp)
    // For actions that take a while: leads on, unless the player has gone elsewhere meanwhile.
    static Action NextFromHere();
    void ChangeBackground(std::string name, Action callback, Seconds fadeinDuration, Seconds fadeoutDuration);
    void ChangeBackgroundReset(std::string name, Action callback);
    void HideBackground(Action callback, Seconds transitionDuration);
    Routine HideAllCharacter(Action callback);  // the three panels
    void HideAllCharacters();
    void UI_ChangeBackground(std::string name);
    void UI_ChangeBackgroundSplit(std::string name);
    void UI_ChangeBackgroundReset(std::string name);
    void UI_ChangeBackgroundSplitReset(std::string name);
    void UI_HideBackground();
    void UI_HideAllCharacter();
    void UI_ShowAllCharacter(std::string nodes);
    void UI_HideDialogueBox();
    void UI_ShowBlackOverlay();
    void UI_HideBlackOverlay();
    void ShowPanelUI();
    void HidePanelUI();

    // ---- Sounds, shakes, lights (DialogueEffects.cpp)
    void UI_BackgroundGrayscale();
    void UI_BackgroundFullcolor();
    void UI_BackgroundShakes(float duration);
    void UI_BackgroundShake(float duration, Action callback);
    void PlaySFX(std::string name);
    void PlayAudioClipSFX(std::shared_ptr<AudioClip> clip, std::string condition);
    void StopSFXAudio();
    void PlayFlashback();
    void StopFlashback();
    void AddVFXtoBackground();
    void RemoveVFX();
    void CreateVFX(SceneObject* original);
    void PlayBGVFXMat(std::string type);
    void PlayDistort();
    void Device_Vibrate();
    void VFX_CharacterCircleShake(std::string parameter);
    void UpdateCharacterCircleShake();

    // ---- The scene
    Ref<KELD_Assign> keldAssign;
    Ref<UILoadingDialogue> loadingDialogue;  // without one, each sub-chapter begins immediately
    Ref<UIDialogueCharacter> characterDialogueLeft, characterDialogueRight;
    Ref<UIDialogueNarative> dialogueNarative;
    Ref<CanvasGroup> panelOverlay;       // black, with a button
    Ref<SceneObject> ContainerDialogue;  // of the chapter's own effects
    Ref<RewardItem> rewardItem;
    Ref<RewardInventoryItem> rewardInventoryItem;
    Ref<CanvasGroup> panelUI;
    Ref<PreviewAvatarExpressionStory> previewAvatar;
    Ref<UIPopupChapterComplete> popupChapterComplete;
    Ref<SceneObject> borderContainer;
    Ref<CanvasGroup> panelContinue;  // the hint to tap
    Ref<Text> textContinue;
    Ref<Button> buttonSubChapterPrev, buttonSubChapterNext, buttonNextDialogueNode, buttonClose;
    Ref<Image> imageBackground, coverBG;
    Ref<AudioSource> sfxSource;
    std::shared_ptr<Material> distortMat;

    Ref<Chapter> currentChapter;  // null when the file that is played belongs to none
    bool isAnimating = false;     // something moves on the stage; taps do nothing. Many set and clear it
    Ref<UIDialoguePanel> currentDialoguePanel;  // null before the first node
    RoutineHandle autoPlayRoutine;

protected:
    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    // Shared between its files
    Ref<UIDialoguePrefab> _currentDialoguePrefab;  // the chapter's own effects
    Ref<UIPopupChapterEnded> _popupChapterEnded;
    bool _isSplitBackground = false;  // a wide one, which follows the speaker
    bool _isEndDialogueInMiddle = false;
    std::shared_ptr<AssetBundle> bundle;  // the episode's effects

    // A sub-chapter, from its first node to its end
    std::array<UIDialoguePanel*, 3> Panels() const;
    void Listen(bool listens);
    void HideControls();
    void FetchEffects();
    void FetchChapterPrefab(Action callback);
    void CreateChapterPrefab(const std::string& file, const std::shared_ptr<Template>& source);
    void BeginSubChapter(const std::string& file);
    std::string FindDialogueFile();
    void TakeCurrentChapter();
    void EndDialogue();
    void ShowNode(KD::NodeDataPtr data);
    void ShowNarrator(KD::NodeDataPtr data, bool isAlone);
    void ShowSpeaker(KD::NodeDataPtr data);
    void ChooseSide(const KD::NodeData& data);
    void ShowIn(UIDialoguePanel& panel, KD::NodeDataPtr data, float backgroundX);
    void OnEventShowCharacterCard(std::shared_ptr<Sprite> sprite, int characterID);
    void PlaceTextContinue();
    bool IsStalled() const;
    void HideTextContinue();
    void PlayNextTest();
    void OnNextSubChapter(SubChapter* subChapter);
    bool GoesOnWithBonus();
    void AskHowToGoOn();
    bool IsPlayingChapter() const;
    void CompleteChapter();
    void OnChapterCompleted(Chapter* chapter);
    void OnFetchReward(Chapter* chapter);
    void OnStatisticChanged(StatisticSave& statistic, double added);

    int beginning = 0;  // changes with each start and end: stale responses for a former one are ignored
    bool isChapterEnding = false;     // once a play
    int latestStep = -1;              // of KD...
    double timeOfStep = 0;            // ...and when it was taken, in real time
    bool _isShowDialogueLeft = true;  // where somebody spoke last
    bool _isShowTextContinue = false;
    double _timerShowTextContinue = 0;  // seconds without a tap
    Sequence _sequenceTextContinue{nullptr};

    // Choices
    void CheckChapterChoices(UIDialoguePanel& panel, int buttonIndex);
    void ConfirmPrice(UIDialoguePanel& panel, const ChapterChoice& choice, Action accept);
    void TakeChoice(UIDialoguePanel& panel, const ChapterChoice& choice, const std::string& key,
                    int buttonIndex);
    void OptionSelected(UIDialoguePanel& panel, int buttonIndex);
    void RememberChoice(const UIDialoguePanel& panel, int buttonIndex);
    Routine CheckReward(RewardList rewards);
    bool DialogueActionCheck(KD::NodeData& data);
    bool NarratorCheck(KD::NodeData& data);
    bool EndingCheck(KD::NodeData& data);
    Routine UpdateKeldMirrorData(KD::NodeDataPtr data, MirrorExpression mirror);

    // To other sub-chapters
    void CheckTimeTravel(ActiveItem& item);
    bool MayTravel() const;
    void OnStateChanged(StateMenu state);
    void OnSubChapterNavigationPressed();
    bool isTravelling = false;  // one load is enough

    // Actions that lead the way
    template <auto method>
    void WithNameOf(std::shared_ptr<Sprite> sprite);
    std::map<Ref<KELD_Data::ActionNode>, int> gotoNodes;  // as the file has them, for KVP_Switch

    // Backgrounds
    Routine ShowBackground(std::shared_ptr<Sprite> picture, Seconds fadeIn, Seconds fadeOut, Action callback);
    void LetFormerBackgroundFade(Seconds duration);
    Routine CloseCover(Seconds duration, Action callback);
    void ClearBackground();
    void ClearStage(Action callback, Seconds duration = 1.5_s);  // first the panels, then the background
    int backgroundChange = 0;  // its number: what belongs to a former one is ignored

    // Effects
    Routine PlayAndWait(std::shared_ptr<AudioClip> clip);
    Routine ShowVFX(std::shared_ptr<Template> effect, std::shared_ptr<Sprite> background);
    std::shared_ptr<AudioClip> loopAudio;
    int loopsStopped = 0;  // how often
    bool isFlashback = false;
    Ref<SceneObject> flashbackObj, currentVFX;
    Tween backgroundShake;
    std::string _parameterCharacterCircleShake;  // for a line to come
};
