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
    const Chapter* chapter = G::Data().UserData ? G::Chapter().CurrentChapter() : nullptr;
    auto group = chapter ? ChestGroup::Find(chapter->ID()) : std::nullopt;
    if (!group && chapter && !chapter->IsHOAvailable()) content->SetActive(false);
    if (!group) return;
    content->SetActive(true);
    group->Show(*imageChestBar, chestRewardButtons, BarLength);
}

void ChestProgress::Update() {
    if (Time::Now() < nextTryAt) return;
    nextTryAt = Time::Now() + 0.5;
    if (!G::Popup()->IsPopupActive()) CommanderChests::OpenNext();
}
