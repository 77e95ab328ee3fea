/*
 * Plays a chapter of two dialogue parts that a test writes to files. The constructor adds the rows
 * and gives both parts a one-line ending, Write replaces these, and Open then starts the chapter
 * and loads the scene. After that Next and Choose act once, let Settle run frames until the panel
 * waits, and return what Shown reads.
 */
#include "support/StageGame.h"

#include "core/config/LocalConfig.h"
#include "dialogue/runtime/LocalDialogues.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "platform/data/Files.h"
#include "platform/object/Template.h"
#include "support/OwnContent.h"

StageGame::StageGame() {
    LocalConfig::Instance().GameSettingList[0].IsUsingOnlineDialogue = false;
    UseContentIn(folder / "content");  // with dialogues of the test's own
    AddEpisode(10101, {First});
    Add(db.ActiveItems, {.Id = 1, .EventHandler = "TimeTravelEvent", .InitNumOfItem = 1});
    G::ActiveItem().PreInit();
    // AddEpisode adds the sub-chapters in order of their parts, so part 1 is row 0 and reads
    // "part1".
    for (int part : {1, 2}) db.SubChapters[size_t(part) - 1]->DialogueFile = "part" + std::to_string(part);
    for (int part : {1, 2}) Write(part, "1 (Narrative) the end");
}

void StageGame::WriteFile(int part, Json file) {
    std::string name = "part" + std::to_string(part);
    std::filesystem::path path = "texts/" + LocalDialogues::GetLocalDialoguePath(name);
    // Each node needs a sprite entry of its own; the name is one of those that Open registers.
    for (int i = 0; i < *file.Find("playerDiags")->AsInt(); ++i)
        file.Set("pd_sprite_" + std::to_string(i), "ansel-calm");
    Files::Write(Folders::Content() / path / (name + ".json"), file.Write());
}

UIDialogue& StageGame::Open() {
    Begin();
    At(First)->Save().Unlocked = true;
    G::Chapter().ChapterStart(At(First));
    for (const char* name : {"ansel-calm", "iris-calm"}) {
        KD::spriteDatabase.push_back(std::make_shared<Sprite>());
        KD::spriteDatabase.back()->name = name;
    }
    Load("Dialogue/UIDialogue")->name = "UIDialogue";
    Settle();
    return Stage();
}

void StageGame::Settle() {
    auto isReady = [this] {
        const UIDialoguePanel* panel = Stage().currentDialoguePanel;
        bool isWaiting = panel && (panel->panelState == DialoguePanelStateEnum::idle ||
                                   panel->panelState == DialoguePanelStateEnum::showOption);
        return KD::isActive && isWaiting && !Stage().isAnimating && UIDialogue::canGoNextNode;
    };
    // One frame runs first, so that a tap or choice just made is taken up before isReady is asked
    // about the state it left.
    Frame();
    RunUntil(isReady, 10_s);
}

std::string StageGame::Shown() const {
    const UIDialoguePanel* panel = Stage().currentDialoguePanel;
    return panel && KD::isActive ? panel->dialogueData->comments[size_t(panel->dialogueData->commentIndex)]
                                 : "";
}

void StageGame::Tap() {
    Stage().buttonNextDialogueNode->OnClick();
}

std::string StageGame::Next() {
    Tap();
    Settle();
    return Shown();
}

std::string StageGame::Choose(int option) {
    Stage().currentDialoguePanel->OnPressedOption(option);
    Settle();
    return Shown();
}
