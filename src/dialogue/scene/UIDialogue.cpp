/*
 * Runs the scene in which the story is read: it starts a part's dialogue, shows its nodes in three
 * panels, answers taps and leads on to the next part, the chapter's end or out. KD drives it by
 * events. A node comes in through OnDialogueUpdate and passes ShowNode to ShowIn, and a tap goes
 * back to KD::Next. Starting is asynchronous, and the counter `beginning` discards answers for a
 * start that was given up. While isAnimating or isChapterEnding is set, taps or further endings
 * are held back.
 */
#include "dialogue/scene/UIDialogue.h"

#include "accounts/ThirdPartyManager.h"
#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "characters/portraits/PreviewAvatarExpressionStory.h"
#include "core/config/IGameConfig.h"
#include "core/config/OnlineConfig.h"
#include "core/engine/MainThread.h"
#include "core/records/save/UserData.h"
#include "core/util/Helper.h"
#include "core/util/ListUtil.h"
#include "devtools/DebugConsole.h"
#include "dialogue/loading/UILoadingDialogue.h"
#include "dialogue/panels/RewardInventoryItem.h"
#include "dialogue/scene/UIDialoguePrefab.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/rewards/RewardItem.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialType.h"
#include "platform/app/Application.h"
#include "platform/base/Time.h"
#include "platform/ui/UiTween.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/model/ChapterFinds.h"
#include "story/screens/UIPopupChapterComplete.h"
#include "story/screens/UIPopupChapterEnded.h"

REGISTER_CLASS(UIDialogue)

bool& UIDialogue::canGoNextNode = KD::canGoNextNode;

Ref<UIDialogue>& UIDialogue::myInstance() {
    static Ref<UIDialogue> instance;
    return instance;
}

// ---- The scene

void UIDialogue::Awake() {
    myInstance() = this;
    KD::EndDialogue();  // what another scene has left
    KD::isPopupOn = false;
    // This is KD's own flag, shared by reference. A false left over from another scene would make
    // taps do nothing here.
    canGoNextNode = true;
    G::UI()->UpdateAndroidBackButton({this, &UIDialogue::ButtonPressedExit});
    buttonClose->OnClick += {this, &UIDialogue::ButtonPressedExit};
    buttonSubChapterNext->OnClick += {this, &UIDialogue::ButtonPressedSubChapterNext};
    buttonSubChapterPrev->OnClick += {this, &UIDialogue::ButtonPressedSubChapterPrev};
    buttonNextDialogueNode->OnClick += {this, &UIDialogue::ButtonPressedNextDialogueNode};
    panelOverlay->GetComponent<Button>()->OnClick += {this, &UIDialogue::ButtonPressedNextDialogueNode};
}

// The order is stored with the player's place: speakers are noted and recalled by index. Another
// order would put the people of a noted place into the wrong panels.
std::array<UIDialoguePanel*, 3> UIDialogue::Panels() const {
    return {characterDialogueLeft, characterDialogueRight, dialogueNarative};
}

void UIDialogue::OnEnable() {
    Listen(true);
    if (loopAudio) sfxSource->Play();  // silenced by a level that lay over the story
    UpdateSubChapterNavigation();      // the travel in time may have ended there
}

void UIDialogue::OnDisable() {
    Listen(false);
}

// Adding and removing go through one list, so whatever is tied on enabling is untied on disabling.
// A handler added elsewhere in OnEnable without its counterpart would be tied again each time a
// level closes, and run twice.
void UIDialogue::Listen(bool listens) {
    auto to = [this, listens](auto& event, auto method) {
        listens ? event.Add({this, method}) : event.Remove({this, method});
    };
    CDebug::Log(*this, listens ? " enabled" : " disabled");
    to(G::Chapter().OnNextSubChapter, &UIDialogue::OnNextSubChapter);
    to(G::Chapter().OnChapterCompleted, &UIDialogue::OnChapterCompleted);
    to(G::Chapter().OnFetchReward, &UIDialogue::OnFetchReward);
    for (UIDialoguePanel* panel : Panels()) {
        if (!panel) continue;
        panel->dialogue = this;
        to(panel->OnEventDialogueOptionChoosed, &UIDialogue::OnEventDialogueOptionChoosed);
        to(panel->OnEventShowCharacterCard, &UIDialogue::OnEventShowCharacterCard);
    }
    to(KD::OnNodeChange, &UIDialogue::OnDialogueUpdate);
    to(KD::OnEnd, &UIDialogue::OnDialogueEnd);
    to(KD::OnError, &UIDialogue::LeaveBrokenDialogue);
    to(G::ActiveItem().OnActiveItemStopped, &UIDialogue::CheckTimeTravel);
    to(G::ActiveItem().OnActiveItemActivated, &UIDialogue::CheckTimeTravel);
    to(G::Statistic().OnStatisticChanged, &UIDialogue::OnStatisticChanged);
    if (UIManager* ui = G::UI()) to(ui->OnChangeStateFinished, &UIDialogue::OnStateChanged);
}

void UIDialogue::Start() {
    panelContinue->alpha = 0;
    HideControls();
    for (UIDialoguePanel* panel : Panels()) panel->object->SetActive(false);
    panelOverlay->object->SetActive(false);
    coverBG->object->SetActive(false);

    CDebug::Log("DIALOGUE START");
    // Comes before the start, because the dialogue file and the chapter's prefab are both found
    // through currentChapter.
    TakeCurrentChapter();
    // The button may outlive this scene, when another one of its kind follows.
    Action complete([] {
        if (UIDialogue* stage = myInstance()) stage->UI_CompleteSubChapter();
    });
    if (DebugConsole* console = G::DebugConsole())
        console->AddButton("Complete Sub Chapter", complete, DebugCategory::Story);
    if (!loadingDialogue) return StartSubChapter();
    loadingDialogue->Show();
    loadingDialogue->Init();
}

void UIDialogue::OnDestroy() {
    if (AssetBundleManager* bundles = G::AssetBundle())
        bundles->UnloadAssetBundle("list_assetbundle_dialogue");
    // The next scene may have awoken already and taken the instance over. Ending the dialogue then
    // would end the one of that scene.
    if (myInstance() == this) KD::EndDialogue();
}

void UIDialogue::HideControls() {
    for (Button* button : {buttonSubChapterPrev.Get(), buttonSubChapterNext.Get()})
        button->object->SetActive(false);
    panelContinue->object->SetActive(false);
}

// ---- A sub-chapter begins

void UIDialogue::StartSubChapter() {
    // More than one way leads here, so a call while a dialogue runs or the player is leaving does
    // nothing.
    if (KD::isActive || isLeaving) return;
    _isEndDialogueInMiddle = false;
    isChapterEnding = false;
    isAnimating = false;
    // Has to come before FetchChapterPrefab, which takes the prefab's name from the chapter that
    // is current by then.
    std::string file = FindDialogueFile();  // may lead into another chapter
    FetchEffects();
    // The script has to hear the first line's actions.
    int begun = ++beginning;
    // Both the loaded prefab and the timer call this, and the first one wins by raising the
    // counter. With `begun` at 5, the first call finds 5 and makes it 6, and the second finds 6
    // and stops. EndDialogue raises it as well, so a start that was given up does not come late.
    Action begin(this, [this, begun, file] {
        if (begun != beginning) return;
        ++beginning;
        BeginSubChapter(file);
    });
    FetchChapterPrefab([begin] { MainThread::Instance()->ExecuteAsync(begin); });
    CallAfter(this, 10_s, begin);  // without it, when it cannot be had
}

void UIDialogue::FetchEffects() {
    G::AssetBundle()->GetManifest("assetbundles_story-" + std::to_string(G::UI()->currentStoryID()));
    Episode* episode = G::Episode().CurrentEpisode();
    std::string name = "vfx_story-" + std::to_string(episode ? episode->ID() : 0);
    // A bundle that was found is kept for later parts. When the fetch gave nothing it is still
    // null, and the next part asks again.
    if (bundle || !G::GameDB().GetResource(name)) return;
    auto keep = [this](std::shared_ptr<AssetBundle> found) {
        bundle = found;
        if (!bundle) return;
        CDebug::Log("Asset count : ", bundle->Count());
        for (const std::string& asset : bundle->Names()) CDebug::Log(asset);
    };
    G::AssetBundle()->GetBundle(name, {this, keep});
}

void UIDialogue::FetchChapterPrefab(Action callback) {
    std::string file = currentChapter ? currentChapter->PrefabFile() : "";
    // CreateChapterPrefab names the object after its file, and by that name a prefab that can stay
    // is told from one of another chapter.
    if (_currentDialoguePrefab && _currentDialoguePrefab->object->name != file) {  // another chapter's
        _currentDialoguePrefab->object->Destroy();
        _currentDialoguePrefab = nullptr;
    }
    // The callback also comes when there is nothing to load, since the part begins from it.
    if (_currentDialoguePrefab || file.empty()) return callback();
    auto create = [this, file, callback](std::shared_ptr<Template> found) {
        // The chapter may have changed during the loading, or another request may have been
        // quicker. A late prefab is dropped, but its callback still runs.
        bool isWanted = currentChapter && currentChapter->PrefabFile() == file;
        if (isWanted && !_currentDialoguePrefab) CreateChapterPrefab(file, found);
        callback();
    };
    G::AssetBundle()->FetchAssetAsync<Template>(file, {this, create});
}

void UIDialogue::CreateChapterPrefab(const std::string& file, const std::shared_ptr<Template>& source) {
    SceneObject* stage = source ? Instantiate(source, ContainerDialogue) : nullptr;
    // A template without this component leaves null. That is logged, and the part begins without a
    // prefab.
    _currentDialoguePrefab = stage ? stage->GetComponent<UIDialoguePrefab>() : nullptr;
    if (!_currentDialoguePrefab)
        return CDebug::LogError("Check chapter prefab is created in the project! e.g chapter_s01e01c01");
    _currentDialoguePrefab->dialogue = this;
    stage->name = file;  // dialogues address it
}

void UIDialogue::BeginSubChapter(const std::string& file) {
    AssignNewDialogue(file, {this, [this](bool hasBegun) {
                                 hasBegun ? UpdateSubChapterNavigation() : LeaveBrokenDialogue();
                             }});
}

// Developers and side stories play a file by its name.
std::string UIDialogue::FindDialogueFile() {
    std::string& file = G::Chapter().subChapterFileName;
    std::string tested = G::GameConfig().TestChapterPath();
    if (file.empty() && tested.empty()) {
        SubChapter* part = currentChapter ? currentChapter->CurrentSubChapter() : nullptr;
        return part ? part->DialogueFile() : "";
    }
    // Written through the reference, so the chapter manager keeps the name and IsPlayingChapter
    // turns false. PlayNextTest clears it for the next file.
    if (file.empty()) file = Helper::ExtractChapterName(tested);
    SubChapter* part = tested.empty() ? nullptr : G::Chapter().FindPlayedFile();
    if (part)
        SetCurrentSubChapter(part);
    else
        CDebug::LogNotice("[UIDialogue] chapter and subchapter not found from this dialogue file ", tested,
                          ":", file);
    return file;
}

// currentChapter is only a remembered answer of the manager. Whoever changes the chapter has to
// call this, or file names and rewards follow the former one.
void UIDialogue::TakeCurrentChapter() {
    currentChapter = G::Chapter().CurrentChapter();
    if (currentChapter) G::UI()->currentChapterID = currentChapter->ID();
}

void UIDialogue::SetCurrentSubChapter(SubChapter* subChapter) {
    // When the chapter cannot be entered, the current part stays as it was.
    if (!G::Chapter().GoToChapter(subChapter->ChapterID())) return;
    G::Chapter().GetChapter(subChapter->ChapterID())->SetCurrentSubChapter(subChapter);
    TakeCurrentChapter();
}

// Three steps follow each other: the file is assigned, its dialogue is fetched, and then it
// begins. The callback gets false when one of them fails. An answer that arrives after EndDialogue
// is dropped, and its callback does not run at all.
void UIDialogue::AssignNewDialogue(std::string fileName, Callback<bool> callback) {
    int begun = beginning;
    auto begin = [this, fileName, callback, begun](bool isThere) {
        if (begun != beginning) return;  // the player has left, or gone elsewhere
        CDebug::Log("FetchDiagByName : ", isThere);
        if (!isThere) CDebug::LogError("FetchDiagByName failed !!!");
        // Taken beforehand to see whether anything has run. If BeginDialogue returns false but the
        // step has moved, say from 40 to 41, the part did begin, and BeginSubChapter must not
        // leave it as broken.
        int step = KD::step;
        // It may be over already when this returns: its first action can lead to another part.
        callback(isThere && (KD::BeginDialogue(keldAssign) || step != KD::step));
    };
    auto fetch = [this, fileName, callback, begin](bool exists) {
        KD::ResetDiags();
        if (exists) return KD::FetchDiagByName(fileName, {this, begin});
        CDebug::LogError("Failed to keldAssign.AssignNew(", fileName, ") !!!");
        callback(false);
    };
    keldAssign->AssignNew(fileName, {this, fetch});
}

// Also what is about to begin.
void UIDialogue::EndDialogue() {
    ++beginning;
    autoPlayRoutine.Stop();
    KD::EndDialogue();
}

// ---- A node is shown

void UIDialogue::OnDialogueUpdate(KD::NodeDataPtr data) {
    // The first node that is not a narrator's check is remembered as the beginning of the
    // dialogue; checks before it are passed over.
    bool isCheck = GetExtraVarDialogueActionType(*data) == DialogueActionTypeEnum::narratorCheck;
    if (!KD::isBeginDialogue && !isCheck) {
        KD::isBeginDialogue = true;
        KD::beginingDialogueNodeID = data->nodeID;
    }
    auto mirror = MirrorExpression::Of(G::Chapter().CurrentChapter());
    // The exchange marks the node, so its data is mirrored once only. A node that comes through
    // here again, as ShowSpeaker can cause, goes straight on to be shown.
    if (mirror && !std::exchange(data->isMirrored, true))
        StartRoutine(UpdateKeldMirrorData(data, *mirror));
    else
        ShowNode(data);
}

void UIDialogue::ShowNode(KD::NodeDataPtr data) {
    CDebug::Log(std::string(87, '='), "\n[DIALOGUE UPDATE]\nDialogue node id => [", data->nodeID,
                "] tag => [", data->tag, "] comment index [", data->commentIndex, "]\n",
                ListUtil::SafeGet(data->comments, data->commentIndex));
    HideTextContinue();  // it points at the last line, and this one takes its time as well
    panelContinue->object->SetActive(true);
    // A speaker's own tag is none of the enumerators and has to end at Character, which for that
    // reason comes first in the enum.
    switch (ParseEnum<DialoguePanelTypeEnum>(data->tag)) {
        case DialoguePanelTypeEnum::Character: return ShowSpeaker(data);
        case DialoguePanelTypeEnum::Narrative: return ShowNarrator(data, true);
        case DialoguePanelTypeEnum::System: return ShowNarrator(data, false);
    }
}

void UIDialogue::ShowNarrator(KD::NodeDataPtr data, bool isAlone) {
    // True means that the node was dealt with as an action, and no panel is touched.
    if (DialogueActionCheck(*data)) return;
    for (UIDialoguePanel* speaker : {characterDialogueLeft.Get(), characterDialogueRight.Get()})
        if (isAlone && speaker->isActive) speaker->Hide(Action());
    ShowIn(*dialogueNarative, data, 0);
}

void UIDialogue::ShowSpeaker(KD::NodeDataPtr data) {
    CDebug::Log("UIDialgoue data ", data->tag);
    // The narrator has to be gone first. The same node is then sent through OnDialogueUpdate
    // again, and passes here the second time because the narrator's panel is no longer active.
    if (dialogueNarative->isActive && dialogueNarative->object->IsActive())
        return dialogueNarative->Hide(KD::FromHere({this, [this, data] { OnDialogueUpdate(data); }}));
    ChooseSide(*data);
    UIDialogueCharacter& speaker = _isShowDialogueLeft ? *characterDialogueLeft : *characterDialogueRight;
    UIDialogueCharacter& listener = _isShowDialogueLeft ? *characterDialogueRight : *characterDialogueLeft;
    if (listener.object->IsActive()) ScaleTo(listener.panelImageCharacter, listener.ListenerScale, 1_s);
    float direction = _isShowDialogueLeft ? 1 : -1;
    speaker.SetMirror(IsMirroredCharacter(*data) ? -direction : direction);
    // A split background is wider, so it moves with the speaker: to 270 for the left side and to
    // -270 for the right. An ordinary one goes back to 0.
    ShowIn(speaker, data, _isSplitBackground ? direction * 270 : 0);
}

// Who speaks next stands opposite to who spoke last. Whoever is to be seen already stays there.
void UIDialogue::ChooseSide(const KD::NodeData& data) {
    // A position in the node decides alone, and whatever is not "left" means right.
    if (Variant position = VariableOf(data, "position"); !position.IsNull()) {
        _isShowDialogueLeft = position.ToString() == "left";
        return;
    }
    auto shows = [&](const UIDialoguePanel* panel) {
        return panel->dialogueData && panel->dialogueData->tag == data.tag;
    };
    // Who spoke before the narrator has left; during the system's lines everybody stays.
    KD::NodeDataPtr last = currentDialoguePanel ? currentDialoguePanel->dialogueData : nullptr;
    if (last && last->tag != data.tag && last->tag != "Narrative") _isShowDialogueLeft = !_isShowDialogueLeft;
    // The turn above can be wrong after a system line. Say A stands left and B has spoken on the
    // right: the system speaks, then B again. The tags differ, so the side turns to the left, but
    // B is still shown on the right, and it turns back.
    UIDialoguePanel* here = _isShowDialogueLeft ? characterDialogueLeft : characterDialogueRight;
    UIDialoguePanel* there = _isShowDialogueLeft ? characterDialogueRight : characterDialogueLeft;
    if (!shows(here) && shows(there)) _isShowDialogueLeft = !_isShowDialogueLeft;
}

void UIDialogue::ShowIn(UIDialoguePanel& panel, KD::NodeDataPtr data, float backgroundX) {
    currentDialoguePanel = &panel;
    panel.Show(data);
    // RecallLine shows its panel directly and does not pass here, so a line that was brought back
    // is not counted again.
    ++G::Data().UserData->GetStatisticSave(UserData::LinesRead)->Value;
    MoveLocalXTo(imageBackground->object, backgroundX, 0.5_s);
    // Asked after Show, when the panel's state can tell whether the line offers a choice.
    UpdateTextContinue();
}

void UIDialogue::OnEventShowCharacterCard(std::shared_ptr<Sprite> sprite, int characterID) {
    CDebug::Log("OnEventShowCharacterCard ", object->name);
    previewAvatar->Show(sprite, characterID);
}

// ---- The player taps

void UIDialogue::ButtonPressedNextDialogueNode() {
    if (G::UI()->IsBlocked()) return;
    // Comes before canGoNextNode is asked, because the action that hangs may be the one that keeps
    // it false.
    if (IsStalled()) {
        KD::Next();
        return;
    }
    if (!canGoNextNode) return;
    rewardInventoryItem->AnimateHide();
    // When auto-play itself has called this, it stops its own routine, which has nothing left to
    // do at that point.
    autoPlayRoutine.Stop();
    CheckNextDialogueNode();
}

// The watchdog: an action may wait for a picture or sound that never comes, or for nobody at all.
bool UIDialogue::IsStalled() const {
    // Only a step that KD still marks as stalled counts, and Update notes the time whenever the
    // step changes. A step that began at second 100 can be pushed on by a tap after second 110.
    // Real time is used, so slowed or stopped game time does not delay this.
    constexpr double timeout = 10;
    return KD::stalledStep == KD::step && Time::RealNow() > timeOfStep + timeout;
}

void UIDialogue::CheckNextDialogueNode() {
    if (!KD::isActive || isAnimating) return;
    if (UIDialoguePanel* panel = currentDialoguePanel) {
        using enum DialoguePanelStateEnum;
        // What a tap does depends on the panel. While the box opens or options are shown it does
        // nothing. While the text is still being written it completes the text, and only the next
        // tap leads on. A hidden or minimized panel keeps the story where it is.
        DialoguePanelStateEnum state = panel->panelState;
        if (state == animatingBox || state == showOption) return;
        HideTextContinue();
        if (state == animatingText) return panel->AnimateTextFinish();
        if (state == minimize || state == hide) return;
    }
    KD::Next();
}

// ---- Whoever does not tap for a while is told to

void UIDialogue::Update() {
    if (std::exchange(latestStep, KD::step) != KD::step) timeOfStep = Time::RealNow();
    if (_isShowTextContinue || !panelContinue->object->IsActive()) return;
    // Counts only while the hint is due but not shown yet. After 5 seconds it starts to pulse: one
    // second in, one second out and two seconds of rest, until HideTextContinue stops it.
    _timerShowTextContinue += Time::Delta();
    if (_timerShowTextContinue < 5) return;
    _isShowTextContinue = true;
    PlaceTextContinue();
    _sequenceTextContinue = Sequence(panelContinue);
    _sequenceTextContinue.Append(FadeTo(panelContinue, 1, 1_s))
        .Append(FadeTo(panelContinue, 0, 1_s))
        .AppendInterval(2_s)
        .SetLoops(Endless);
}

// Where the line ends: the player is looking there.
void UIDialogue::PlaceTextContinue() {
    SceneObject* box = currentDialoguePanel ? currentDialoguePanel->OpenBox() : nullptr;
    // Without an open box the hint stays where it was placed last.
    if (!box) return;
    Vector3 corners[4];
    box->GetWorldCorners(corners);
    panelContinue->object->SetPosition(corners[3]);
}

void UIDialogue::HideTextContinue() {
    // Killed first, since the endless sequence would go on setting the alpha.
    _sequenceTextContinue.Kill();
    panelContinue->alpha = 0;
    _isShowTextContinue = false;
    _timerShowTextContinue = 0;
}

void UIDialogue::UpdateTextContinue() {
    bool isChoice =
        currentDialoguePanel && currentDialoguePanel->panelState == DialoguePanelStateEnum::showOption;
    textContinue->SetText(isChoice ? "UIDialogue_Continue_Choose" : "UIDialogue_Continue_Tap");
}

// ---- Auto-play

void UIDialogue::RunAutoPlay() {
    // At most one wait runs, so each call counts from its own beginning.
    autoPlayRoutine.Stop();
    autoPlayRoutine = StartRoutine(AutoPlayWaiting());
}

// It counts anew after whatever has kept the player from reading.
Routine UIDialogue::AutoPlayWaiting() {
    constexpr Seconds waits[] = {10_s, 6_s, 3_s};  // by speed
    auto isDistracted = [this] {
        return isAnimating || Application::IsPaused() || G::UI()->IsBlocked() ||
               G::Popup()->IsPopupActive() || previewAvatar->object->IsActive();
    };
    for (bool isDone = false; !isDone;) {
        // The setting can be switched off during a wait, so it is asked in each round and once
        // more before the tap.
        if (!G::Player().IsAutoPlay()) co_return;
        // A speed outside the table is clamped: 5 counts as 2 and waits 3 seconds.
        co_await WaitReal(waits[std::clamp(G::Player().AutoPlaySpeed(), 0, 2)]);
        // Only the moment when the wait ends matters. At speed 1, a popup open after 6 seconds
        // makes the routine wait until it closes and then for 6 seconds more, while one that
        // opened and closed in between changes nothing.
        isDone = !isDistracted();
        while (isDistracted()) co_await NextFrame();
    }
    if (G::Player().IsAutoPlay()) ButtonPressedNextDialogueNode();
}

// ---- The end of a sub-chapter

void UIDialogue::OnDialogueEnd(KD::NodeDataPtr) {
    CDebug::Log("DIALOGUE END");
    if (isChapterEnding) return;  // the player is being asked how to go on
    if (!G::GameConfig().TestChapterPath().empty()) return PlayNextTest();
    HideControls();
    // Without a chapter, or in a side story, the first half is true and currentChapter is not
    // touched. Everything below can rely on having one.
    if (!IsPlayingChapter() || currentChapter->IsEndOfSubChapterForChapterEnded()) return CompleteChapter();
    if (_isEndDialogueInMiddle) return;
    if (!currentChapter->Started()) return ExitDialogue();  // testers have reset it
    // Ended before the part is completed, so that no pending start or auto-play tap falls into
    // what follows.
    EndDialogue();
    G::Chapter().SubChapterComplete();
}

void UIDialogue::PlayNextTest() {
    G::GameConfig().NextTestChapter();
    // FindDialogueFile prefers a name that is set already, and would otherwise play the former
    // file again.
    G::Chapter().subChapterFileName.clear();
    EndDialogue();
    HideControls();
    ClearStage({&G::Chapter(), &ChapterManager::MoveNext});
}

void UIDialogue::HideActiveConversations(Action callback) {
    panelContinue->object->SetActive(false);
    StartRoutine(HideAllCharacter(callback));
}

void UIDialogue::OnNextSubChapter(SubChapter*) {
    if (!_isEndDialogueInMiddle && !isTravelling) CheckSubChapter();
}

void UIDialogue::CheckSubChapter() {
    if (isLeaving) return;
    EndDialogue();
    // Otherwise ChooseSide would take the last speaker of the former part as the one before, and
    // change sides at the first line.
    currentDialoguePanel = nullptr;
    TakeCurrentChapter();
    G::Chapter().SubChapterStart();
    loadingDialogue ? loadingDialogue->CheckSubChapterDataReady() : StartSubChapter();
}

// ---- The end of the chapter

// A bonus part that was bought follows wherever the others say that the chapter ends. The parts before it
// count as read, or the next start would lead to those that this play has left out.
bool UIDialogue::GoesOnWithBonus() {
    // Once the end is under way, the bonus part is no longer taken.
    if (isChapterEnding || !IsPlayingChapter()) return false;
    SubChapter* part = currentChapter->CurrentSubChapter();
    SubChapter* bonus = part ? part->Next : nullptr;
    while (bonus && bonus->Type() != SubChapterType::Bonus) bonus = bonus->Next;
    if (!bonus) return false;
    // Completes the current part and those after it, but not the bonus. With the player in part 4
    // and the bonus at 6, parts 4 and 5 are completed.
    for (; part != bonus; part = part->Next) part->Complete();
    // The last two digits of the ID are passed on: 1207 gives 7.
    UI_GotoSubchapter(bonus->ID() % 100);
    return true;
}

void UIDialogue::ShowTutorialPreChapterEnded() {
    // The order matters: the flag is set only when no bonus part follows. A second call finds it
    // set and returns, so the player is asked once.
    if (GoesOnWithBonus() || std::exchange(isChapterEnding, true)) return;
    Action show(this, [this] { HideActiveConversations({this, &UIDialogue::AskHowToGoOn}); });
    G::Popup()->ShowTutorial(TutorialType::TutorialDialogue_PreChapterFinish, {}, show);
}

void UIDialogue::ShowChapterEnded() {
    if (GoesOnWithBonus() || std::exchange(isChapterEnding, true)) return;
    HideActiveConversations({this, &UIDialogue::AskHowToGoOn});
}

void UIDialogue::AskHowToGoOn() {
    _isEndDialogueInMiddle = false;
    if (UIStatus* status = G::StatusBar()) status->HideExtraMenu();
    HideBackground({}, 1.5_s);
    // The popup is made once and kept for later calls. Without it nobody can be asked, and the
    // chapter is completed straight away.
    if (!_popupChapterEnded) {
        SceneObject* source = G::UI()->prefabPopupChapterEnded;
        SceneObject* popup = source ? Instantiate(source, object) : nullptr;
        _popupChapterEnded = popup ? popup->GetComponent<UIPopupChapterEnded>() : nullptr;
    }
    if (!_popupChapterEnded) return CompleteChapter();
    _popupChapterEnded->dialogue = this;
    G::UI()->RearrangeChildToTop(_popupChapterEnded->object);
    _popupChapterEnded->Show({this, &UIDialogue::CompleteChapter});
}

// Side stories belong to a chapter, but complete nothing.
bool UIDialogue::IsPlayingChapter() const {
    return currentChapter && G::Chapter().subChapterFileName.empty();
}

void UIDialogue::CompleteChapter() {
    // Set first, because what follows can end the dialogue, and OnDialogueEnd must not lead back
    // here.
    isChapterEnding = true;
    if (IsPlayingChapter()) return G::Chapter().ChapterComplete();
    if (SubChapter* sideStory = G::Chapter().FindPlayedFile()) sideStory->FetchReward();
    ExitDialogue();
}

void UIDialogue::OnChapterCompleted(Chapter*) {
    CDebug::Log("OnChapterCompleted");
}

// Who was new in the chapter, what its answers brought, and the key for all of its signs. Asked before the
// chapter is reset.
static Action AfterRewards(const Chapter& chapter, Action next) {
    // A popup that cannot be queued is passed over by running what would follow it. Otherwise the
    // chain would break and the player would not get out of the scene.
    auto open = [](const char* popup, const Variants& content, const Action& onHidden) {
        if (!G::Popup()->AddToPriorityPopup(popup, onHidden, content)) onHidden();
    };
    // The chain is built from its end: each step wraps the former `next`, so what is added last
    // opens first. The player sees the new characters or the answers' rewards, then the keys, and
    // then leaves. Each lambda copies `next` before the assignment, and so does not call itself.
    if (double keys = chapter.CalcPlatinumKeyReward(); keys > 0) {
        PopupData data{.sTitle = "UIPopupReward_AllSigns", .sOptionYES = "UIPopupUnlockedChar_ButtonNext"};
        RewardList reward = {RewardFactory::CreateReward(RewardType::PlatinumKey, keys)};
        next = [=] { open("UIPopupReward", {data, reward}, next); };
    }
    RewardList found = AnswerRewards(chapter);
    if (std::vector<Ref<Character>> met = NewCharacters(chapter); !met.empty()) {
        if (found.empty())  // no answer was asked for: the page would be empty
            found = RewardFactory::CreateRewardFromTemplate(chapter.ChapterCompleteRewardTemplateId());
        Variants content = {met, chapter.ID(), found};
        next = [=] { open("UIPopupUnlockedChar", content, next); };
    } else if (!found.empty()) {
        PopupData data{.sTitle = "UIPopupUnlockedChar_Title",
                       .sDescription = "UIPopupUnlockedChar_RewardDesc",
                       .sOptionYES = "UIPopupUnlockedChar_ButtonNext"};
        next = [=] { open("UIPopupReward", {data, found}, next); };
    }
    return next;
}

void UIDialogue::OnFetchReward(Chapter* chapter) {
    CDebug::Log("OnFetchReward");
    HideControls();
    buttonClose->object->SetActive(false);
    EndDialogue();
    // Without the popup there is nothing to show the rewards in, and the scene is left at once.
    if (!popupChapterComplete) return ExitDialogue();
    if (UIStatus* status = G::StatusBar()) {
        status->HideExtraMenu();
        status->currencyContainerGO->SetActive(true);  // the rewards fly there
    }
    Action leave = AfterRewards(*chapter, {this, &UIDialogue::ExitDialogue});
    popupChapterComplete->ShowReward(chapter, leave, chapter->PlayNumber() < 2);
    G::UI()->RearrangeChildToTop(popupChapterComplete->object);
}

void UIDialogue::OnStatisticChanged(StatisticSave& statistic, double) {
    const OnlineConfig* config = G::OnlineConfig();
    if (statistic.Key != "NumOfChapterCompleted" || !config) return;
    int interval = config->AdsNumOfChapterCompletedRequired();
    // An interval of 0 or less turns the ads off, and also keeps the division from being by zero.
    // With 3, they are due at 3, 6 and 9 completed chapters.
    if (interval <= 0 || int(statistic.Value) % interval) return;
    if (G::Player().VivUziv() < config->AdsMaxVivuzivRequired()) G::ThirdParty()->Ads.ShowAdmobInterstitial();
}
