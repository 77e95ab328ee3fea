#include "menus/status/ChestProgress.h"

#include "core/records/Ladder.h"
#include "hidden_object/meta/ChestGroup.h"
#include "hidden_object/meta/CommanderChests.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/WayOn.h"

REGISTER_CLASS(ChestProgress)

static constexpr int BarLength = 500;

// At home those to which its ladder leads, once the player knows what levels are.
static const Chapter* FindChapter() {
    if (G::UI()->currentStateMenu != StateMenu::home) return G::Chapter().CurrentChapter();
    return HasWonLevels(*G::Data().UserData) ? WayOn::Find().FindLevelsBeside() : nullptr;
}

void ChestProgress::UpdateUI() {
    if (!G::Data().UserData) return;
    const Chapter* chapter = FindChapter();
    auto group = chapter ? ChestGroup::Find(chapter->ID()) : std::nullopt;
    content->SetActive(group.has_value());
    if (group) group->Show(*imageChestBar, chestRewardButtons, BarLength);
}

void ChestProgress::Update() {
    if (Time::Now() < nextTryAt) return;
    nextTryAt = Time::Now() + 0.5;
    if (!G::Popup()->IsPopupActive()) CommanderChests::OpenNext();
}
