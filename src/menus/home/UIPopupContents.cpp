#include "menus/home/UIPopupContents.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "menus/Doors.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/ui/Button.h"
#include "saves/DataManager.h"
#include "story/features/QuestionManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/ChapterShardItem.h"

REGISTER_CLASS(UIPopupContents)

void UIPopupContents::Awake() {
    Super::Awake();
    for (Button* button : object->GetComponentsInChildren<Button>(Inactive::Include))
        button->OnClick += {this, [this, button] { Open(button->object->name); }};
    sideStories->GetComponent<Button>()->OnClick += {this, &UIPopupContents::OpenSideStories};
}

static std::vector<const ShardDB*> FoundPages() {
    std::vector<const ShardDB*> found;
    if (const auto& db = G::GameDB().DB)
        for (const auto& page : db->Shards)
            if (ChapterShardItem::IsFound(*page)) found.push_back(page.get());
    return found;
}

static bool IsUnread(const ShardDB* page) {
    return !G::Data().UserData->GetShardSave(page->Id)->Played;
}

// The newest one, but rather one that is still to be read.
static const ShardDB* FindPage() {
    std::vector<const ShardDB*> pages = FoundPages();
    auto unread = std::find_if(pages.rbegin(), pages.rend(), IsUnread);
    if (unread != pages.rend()) return *unread;
    return pages.empty() ? nullptr : pages.back();
}

int UIPopupContents::UnreadSideStories() {
    return int(std::ranges::count_if(FoundPages(), IsUnread));
}

void UIPopupContents::Show() {
    quiz->SetActive(G::Question().HasQuizzes());
    sideStories->SetActive(FindPage());
    sideStoriesNotif->SetUnread(UnreadSideStories());
    Super::Show();
}

void UIPopupContents::Open(const std::string& name) {
    auto page = ParseEnumExactly<PanelMenuType>(name);
    auto state = ParseEnumExactly<StateMenu>(name);
    if (!MayAnswer() || (!page && !state)) return;
    Hide();
    G::UI()->isStoryMode = true;  // also when the player comes from the levels
    if (page) GoToPage(*page);
    if (state) G::UI()->ChangeState(*state);
}

// Each chapter has a page of its own for them. Home stays with the chapter that it shows.
void UIPopupContents::OpenSideStories() {
    const Chapter* shown = G::Chapter().CurrentChapter();
    if (!MayAnswer() || !shown) return;
    Hide();
    G::Chapter().GoToChapter(FindPage()->ChapterId);
    G::Popup()->ShowChapterShardsPopup([shown] { G::Chapter().GoToChapter(shown->ID()); });
}
