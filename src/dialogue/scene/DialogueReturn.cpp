/*
 * Notes where the player is reading and what stands on the stage in a record on the device, and
 * later rebuilds the stage from it. NotePlace gathers the record through FindPlace, NoteStage and
 * Note. ComeBack looks it up, compares file and play number, restores the background and leaves
 * panels, effects and the line to ReturnTo. The two halves mirror each other, so a new field needs
 * a line in both. They share placeKey: NotePlace writes nothing until ComeBack has set it.
 */
#include "core/config/IGameConfig.h"
#include "dialogue/runtime/SerializeHelper.h"
#include "dialogue/scene/ReadingPlace.h"
#include "dialogue/scene/UIDialogue.h"
#include "dialogue/scene/UIDialoguePrefab.h"
#include "dialogue/scene/UIPrefabManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "menus/UIManager.h"
#include "platform/data/Preferences.h"
#include "platform/text/Crc32c.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

// Whoever leaves in the middle of a part, or whose phone ends the game there, comes back to the same line.
//
// The way to it is not walked again: what it has changed and cost is in the player's save. The stage is set
// as it was noted. Only actions run again whose pictures are still to be seen, and one that had not done its
// work.

void ReadingPlace::ForgetAll() {
    // Chapters and side stories share this prefix, so the places of both go.
    for (const std::string& key : Preferences::Keys())
        if (key.starts_with(Key)) Preferences::Delete(key);
}

// The pointer is declared outside the guarded call, so it is still null when the reading does not
// get as far as assigning it.
static std::shared_ptr<ReadingPlace> FindNoted(const std::string& key) {
    std::shared_ptr<ReadingPlace> place;
    Guarded("reading the place in the story", [&] { place = Preferences::GetRecord<ReadingPlace>(key); });
    return place;
}

// In a later part no record is needed, since a part before the current one is proof enough. In the
// first part only a record of the same play counts: one noted in play 1 is ignored once the
// chapter is at play 2.
bool ReadingPlace::IsIn(const Chapter& chapter) {
    const SubChapter* part = chapter.CurrentSubChapter();
    std::shared_ptr<ReadingPlace> place = FindNoted(Key + std::to_string(chapter.ID()));
    return chapter.Started() &&
           ((part && part->Prev) || (place && place->playNumber == chapter.PlayNumber()));
}

// ---- The place is noted, with each save

void UIDialogue::NotePlace() {
    // Before ComeBack has chosen a key there is nowhere to write, and while the player leaves, the
    // place noted last stands.
    if (placeKey.empty() || isLeaving) return;
    if (!KD::isActive) return Preferences::Delete(placeKey);  // the part is over
    ReadingPlace place = FindPlace();
    if (place.line.id >= 0) Preferences::SetRecord(placeKey, place);  // else the player is about to come back
}

// A file that is not among the loaded ones gives 0. The noted sum and the one it is compared with
// both come from here, so the narrowing to int cannot make equal texts differ.
static int SumOf(const std::string& file) {
    auto text = std::ranges::find(SerializeHelper::files, file, [](const auto& each) { return each->name; });
    return text == SerializeHelper::files.end() ? 0 : int(Crc32c((*text)->text));
}

// Without a chapter both noting and coming back get 0, so their comparison still holds.
static int PlayOf(const Chapter* chapter) {
    return chapter ? chapter->PlayNumber() : 0;
}

// A panel that has shown nothing gives an empty speaker, which Recall skips by its empty tag. A
// node of another dialogue is noted as -1, because its number would mean a different line in this
// one.
static ReadingPlace::Speaker Note(const UIDialoguePanel& panel) {
    const KD::NodeDataPtr& said = panel.dialogueData;
    if (!said) return {};
    auto character = dynamic_cast<const UIDialogueCharacter*>(&panel);
    bool hasFace = character && character->panelImageCharacter->IsActiveSelf();  // not on the telephone
    bool isOfThisPart = said->dialogue == KD::nodeData->dialogue;
    return {isOfThisPart ? said->nodeID : -1, said->tag, said->sprite ? said->sprite->name : "",
            hasFace && panel.IsOnStage()};
}

// The latest speaker is the number of speakers pushed so far, taken before its own push: 1 when
// the right-hand panel is the current one. It stays at -1 when no panel is.
ReadingPlace UIDialogue::FindPlace() const {
    ReadingPlace place{.fileSum = SumOf(keldAssign->assignedDialogue),
                       .playNumber = PlayOf(currentChapter),
                       .line = KD::Here()};
    place.line.isOver = KD::isPopupOn && G::CoreEngineLoader()->isOver;
    NoteStage(place);
    for (const UIDialoguePanel* panel : Panels()) {
        if (panel == currentDialoguePanel) {
            place.latestSpeaker = int(place.speakers.size());
            place.isLineShown = panel->IsLineShown();
        }
        place.speakers.push_back(Note(*panel));
    }
    return place;
}

void UIDialogue::NoteStage(ReadingPlace& place) const {
    if (imageBackground->sprite) place.background = imageBackground->sprite->name;
    if (loopAudio) place.loop = loopAudio->name;
    place.isSplit = _isSplitBackground;
    place.isGrey = imageBackground->material && imageBackground->material == G::UI()->materialGrayScale;
    place.isFlashback = isFlashback;
    place.isBlack = panelOverlay->object->IsActiveSelf();
    place.isLeft = _isShowDialogueLeft;
    place.checkpoint = checkPointNodeDataID;
    place.checkpointOptions.assign(listCheckpoint.begin(), listCheckpoint.end());
    for (SceneObject* pictures : SceneObject::FindAll("UIPrefabManager"))
        if (auto manager = pictures->GetComponent<UIPrefabManager>())
            place.effects = manager->LastingActions();
    // Appended after the loop, whose assignment would overwrite it.
    if (_currentDialoguePrefab && _currentDialoguePrefab->lastingAction >= 0)
        place.effects.push_back(_currentDialoguePrefab->lastingAction);
    // For the narrator's panel, or none, the cast gives null and the message stays empty, which
    // ReturnTo takes as nothing to show.
    if (auto speaker = dynamic_cast<const UIDialogueCharacter*>(currentDialoguePanel.Get())) {
        place.message = speaker->lineBefore;
        place.isMessageLeft = speaker->authorBefore == characterDialogueLeft;
    }
}

// ---- The player is back

// False when there is nothing to come back to: the part begins.
bool UIDialogue::ComeBack() {
    if (!G::GameConfig().TestChapterPath().empty()) return false;  // authors try a file from its beginning
    const std::string& file = keldAssign->assignedDialogue;
    std::string story = IsPlayingChapter() ? std::to_string(currentChapter->ID()) : file;
    // The exchange sets this part's key and hands back the former one. The noted place is tried
    // only when there was none; a later part begins at its first line, but NotePlace already has
    // its new key.
    bool hasReadHere = !std::exchange(placeKey, ReadingPlace::Key + story).empty();
    if (hasReadHere) return false;

    std::shared_ptr<ReadingPlace> place = FindNoted(placeKey);
    bool isHere = place && place->fileSum == SumOf(file) && place->playNumber == PlayOf(currentChapter);
    // KD::Open stands last, so the dialogue is opened only for a place that fits.
    if (!isHere || !KD::Open(keldAssign)) return false;

    // Set before ChangeBackground, because ShowBackground derives the picture's width from it.
    _isSplitBackground = place->isSplit;
    if (place->isGrey) UI_BackgroundGrayscale();
    if (place->isFlashback) PlayFlashback();
    if (!place->loop.empty()) PlaySFX(place->loop + "#true");
    // The rest waits for the background, or runs at once when none was noted. Holding the shared
    // pointer keeps the record alive until then.
    Action goOn = KD::FromHere({this, [this, place] { ReturnTo(*place); }});
    if (place->background.empty())
        goOn();
    else
        ChangeBackground(place->background, goOn, 0.5_s, 1_s);
    return true;
}

void UIDialogue::ReturnTo(const ReadingPlace& place) {
    for (int action : place.effects) KD::Repeat(action);
    panelOverlay->object->SetActive(place.isBlack);
    if (place.isBlack) panelOverlay->alpha = 1;
    checkPointNodeDataID = place.checkpoint;
    listCheckpoint.assign(place.checkpointOptions.begin(), place.checkpointOptions.end());
    _isShowDialogueLeft = place.isLeft;
    // Who speaks now comes with the line.
    for (size_t i = 0; i < std::min(place.speakers.size(), Panels().size()); ++i)
        if (place.line.isAction || place.speakers[i].node != place.line.id)
            Recall(*Panels()[i], place.speakers[i]);
    // Needed only for an action, since a line chooses its panel itself when it is shown. A
    // latestSpeaker of -1 becomes a huge size_t and fails the same bounds check.
    if (place.line.isAction && size_t(place.latestSpeaker) < Panels().size()) {
        currentDialoguePanel = Panels().at(size_t(place.latestSpeaker));
        if (place.isLineShown) RecallLine(place.line.line);
    }
    KD::ReturnTo(place.line);

    // Asked after KD::ReturnTo, because the line may have made another panel the current one.
    auto speaker = dynamic_cast<UIDialogueCharacter*>(currentDialoguePanel.Get());
    if (speaker && !place.message.empty())
        speaker->ShowMessageBefore(place.message,
                                   place.isMessageLeft ? *characterDialogueLeft : *characterDialogueRight);
}

// The latest line stays while an action takes its time. What it has led to is done.
void UIDialogue::RecallLine(int line) {
    KD::NodeDataPtr said = currentDialoguePanel->dialogueData;
    if (!said) return;
    // The changes go into a copy. On the shared node, the new comment index and the erased
    // variables would also be seen by whoever else holds it.
    said = std::make_shared<KD::NodeData>(*said);
    said->commentIndex = line;
    for (const char* done : {"action", "optionType", "pauseHere", "easterEgg"}) said->extraVars.erase(done);
    currentDialoguePanel->Show(said);
}

// Who has spoken before listens.
void UIDialogue::Recall(UIDialoguePanel& panel, const ReadingPlace::Speaker& speaker) {
    if (speaker.tag.empty()) return;
    // When the line was not of this part, a blank node carries the tag and picture. That is enough
    // for ChooseSide to find who stands where.
    KD::NodeDataPtr said =
        speaker.node >= 0 ? KD::GetNodeData(speaker.node) : std::make_shared<KD::NodeData>();
    if (!said) return;
    said->tag = speaker.tag;
    auto picture = std::ranges::find(KD::spriteDatabase, speaker.picture, &Sprite::name);
    if (picture != KD::spriteDatabase.end()) said->sprite = *picture;
    auto character = dynamic_cast<UIDialogueCharacter*>(&panel);
    // The narrator, or somebody who was off the stage, gets the data only, and nothing becomes
    // visible.
    if (!character || !speaker.isShown) {
        panel.dialogueData = said;
        return;
    }
    // The left side faces with 1 and the right with -1, and a mirrored node turns that round:
    // mirrored on the right gives 1.
    float direction = character == characterDialogueLeft ? 1 : -1;
    character->showCharacter(said, direction > 0);
    character->SetMirror(IsMirroredCharacter(*said) ? -direction : direction);
    character->isActive = true;
}
