/*
 * Moves the player between the sub-chapters already visited, and out of the dialogue altogether.
 * Both ways end the running dialogue first; travelling then clears the stage and loads the part
 * that the history points to, while leaving changes to the home state. The flags isTravelling and
 * isLeaving are raised before the dialogue ends, so that code which runs meanwhile can tell why.
 */
#include "accounts/TrackingManager.h"
#include "devtools/DebugConsole.h"
#include "dialogue/scene/UIDialogue.h"
#include "dialogue/scene/UIPrefabManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/UIPopupChapterEnded.h"

// ---- Travelling in time: back to former sub-chapters and forward again

void UIDialogue::UpdateSubChapterNavigation() {
    if (!KD::isActive) return;
    Ref<ActiveItem> travel = G::ActiveItem().TimeTravel.CoreItem();
    CDebug::Log("time travel ", travel);
    bool isOn = IsPlayingChapter() && travel && travel->Activated();
    int index = G::Chapter().indexSubChapterHistory;
    // While travelling is off the count is 0, which hides the button for the next part as well.
    // With three parts and index 1 both buttons show; at index 2 only the one back does.
    int count = isOn ? int(currentChapter->ListSubChapterHistory().size()) : 0;
    buttonSubChapterPrev->object->SetActive(isOn && index > 0);
    buttonSubChapterNext->object->SetActive(index + 1 < count);
}

void UIDialogue::CheckTimeTravel(ActiveItem& item) {
    CDebug::Log("time travel ", item);
    if (item.EventHandler() == "TimeTravelEvent") UpdateSubChapterNavigation();
}

// At the chapter's end the background still fades while the player is asked.
bool UIDialogue::MayTravel() const {
    if (G::UI()->IsBlocked()) return false;
    CDebug::Log("UI_PreviousSubChapter ", isAnimating, " ", currentDialoguePanel, " ", KD::isActive);
    // The chapter's end is let through although it animates, but a panel is needed in either case.
    return (isChapterEnding || !isAnimating) && currentDialoguePanel;
}

// To the beginning of this part first, then to the one before.
void UIDialogue::ButtonPressedSubChapterPrev() {
    if (!MayTravel()) return;
    const KD::NodeDataPtr& shown = currentDialoguePanel->dialogueData;
    isTravelling = true;
    // A panel without a node counts as -1, so it normally leads to the beginning of the present
    // part.
    int first = KD::beginingDialogueNodeID, present = shown ? shown->nodeID : -1;
    // In a part that begins at node 1, a press at node 5 leaves the history alone, so the same
    // part starts again. A second press at node 1 steps back in the history.
    if (present == first)
        G::Chapter().SubChapterHistoryPrev();
    else
        CDebug::Log("ButtonPressedSubChapterPrev Goto begining subchapter ", first, " ", present);
    OnSubChapterNavigationPressed();
}

void UIDialogue::ButtonPressedSubChapterNext() {
    if (!MayTravel()) return;
    isTravelling = true;
    G::Chapter().SubChapterHistoryNext();
    OnSubChapterNavigationPressed();
}

void UIDialogue::OnSubChapterNavigationPressed() {
    EndDialogue();
    // The popup can be the one kept here or the one known to the popup manager. Either may be null
    // or already hidden.
    for (UIPopupChapterEnded* popup : {_popupChapterEnded.Get(), G::Popup()->Popup<UIPopupChapterEnded>()})
        if (popup && popup->isActive) popup->Hide();
    HideControls();
    // Without a panel MayTravel refuses, so further presses are ignored until a new one is there.
    currentDialoguePanel = nullptr;
    // The line that would have taken its pictures away is passed over.
    if (auto* overlay = object->GetComponentInChildren<UIPrefabManager>()) overlay->RemoveAllPrefabs();
    // Passed to ClearStage instead of being run here. The flag falls before CheckSubChapter, which
    // therefore runs as for an ordinary start.
    Action load(this, [this] {
        isTravelling = false;
        CheckSubChapter();
    });
    ClearStage(load);
}

// ---- Leaving

void UIDialogue::ButtonPressedExit() {
    if (G::UI()->IsBlocked()) return;
    PopupData confirmation;
    confirmation.type = PopupType::Confirmation;
    confirmation.sDescription = "UIDialogue_Exit_Desc";
    confirmation.sOptionYES = "UIDialogue_Exit_Yes";
    confirmation.sOptionNO = "UIDialogue_Exit_No";
    // Nothing ends before the player accepts; until then the dialogue stays as it is.
    confirmation.callbackAccept = {this, &UIDialogue::ExitDialogue};
    G::Popup()->AddPopup(confirmation);

    SubChapter* part = currentChapter ? currentChapter->CurrentSubChapter() : nullptr;
    // Tracked when the question is asked, so the event alone does not show that the player left.
    G::Tracking()->DoTrack("ExitStory", {{"StoryId", G::UI()->currentStoryID()},
                                         {"ChapterId", G::UI()->currentChapterID},
                                         {"SubChapterId", part ? part->ID() : 0}});
}

void UIDialogue::ExitDialogue() {
    // Raised first, so that LeaveBrokenDialogue returns at once if it is called while the dialogue
    // is being left.
    isLeaving = true;
    G::Chapter().subChapterFileName.clear();
    EndDialogue();
    if (DebugConsole* console = G::DebugConsole())
        console->DeleteButton("Complete Sub Chapter", DebugCategory::Story);
    G::UI()->ChangeState(StateMenu::home);
}

// A notification can lead away, too. Then the side story ends as well, or its chapter would stay the current
// one.
void UIDialogue::OnStateChanged(StateMenu state) {
    using enum StateMenu;
    // Loading, playing and a level started by the story still belong to the side story, so its
    // name survives these three states.
    if (state != loadDialogue && state != playDialogue && state != CoreGameEngine)
        G::Chapter().subChapterFileName.clear();
}

// Home leads past the prologue, so that can be tried again from here.
void UIDialogue::LeaveBrokenDialogue() {
    if (isLeaving) return;
    PopupData notice{.type = PopupType::Notification,
                     .sTitle = "UIDialogue_Broken_Title",
                     .sDescription = "UIDialogue_Broken_Desc",
                     .sOptionYES = "OK"};
    // In the prologue the player stays here and is asked: accepting loads the dialogue again,
    // while declining or the back key leaves.
    if (currentChapter && currentChapter->ID() == ChapterManager::PrologueID) {
        isLeaving = true;
        EndDialogue();
        notice.sDescription = "UIDialogue_Broken_Prologue";
        notice.sOptionYES = "UILoadingDialogue_OnDownloadError_Yes";
        notice.sOptionNO = "TextCancel";
        notice.callbackAccept = [] { G::UI()->ChangeState(StateMenu::loadDialogue); };
        notice.callbackCancel = {this, &UIDialogue::ExitDialogue};
        notice.backKey = PopupData::BackKey::Cancels;
    } else {
        // The change to home comes before the notice is added below.
        ExitDialogue();
    }
    G::Popup()->AddPopup(notice);
}
