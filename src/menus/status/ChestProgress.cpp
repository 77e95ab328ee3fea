/*
 * Shows the chest group of the current chapter when UpdateUI is called, and regularly lets the
 * next commander chest open while no popup is active.
 */
#include "menus/status/ChestProgress.h"

#include "hidden_object/meta/ChestGroup.h"
#include "hidden_object/meta/CommanderChests.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(ChestProgress)

static constexpr int BarLength = 500;

void ChestProgress::UpdateUI() {
    if (!G::Data().UserData) return;
    const Chapter* chapter = G::Chapter().CurrentChapter();
    auto group = chapter ? ChestGroup::Find(chapter->ID()) : std::nullopt;
    // Without a chapter or a group for it the content is hidden, and the bar keeps its old state
    // unseen.
    content->SetActive(group.has_value());
    if (group) group->Show(*imageChestBar, chestRewardButtons, BarLength);
}

void ChestProgress::Update() {
    if (Time::Now() < nextTryAt) return;
    // Set before the attempt, so a busy screen also waits half a second for the next one.
    nextTryAt = Time::Now() + 0.5;
    if (!G::Popup()->IsPopupActive()) CommanderChests::OpenNext();
}
