/*
 * Keeps the news items built from the table and walks a sorted subset of them with one shared
 * index. Reloading picks the items for the present moment, repairs the index, recounts the read
 * ones and raises OnNewsReloaded; displaying and moving raise events of their own, so a panel
 * reacts to events instead of polling. SetUp has to come first, as ActiveNews points into items
 * that News owns. Button texts of news enter through Act, which looks them up in a fixed table and
 * calls back into the manager.
 */
#include "accounts/news/NewsManager.h"

#include <algorithm>

#include "accounts/news/UIPanelNews.h"
#include "backend/GameDBEngine.h"
#include "core/config/IGameConfig.h"
#include "core/records/db/GameDB.h"
#include "core/util/Util.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/app/Device.h"
#include "platform/text/ParseNumber.h"
#include "story/managers/StoryManager.h"

REGISTER_CLASS(NewsManager)

NewsManager& G::News() {
    return NewsManager::Instance();
}

Engines NewsManager::Dependencies() {
    return {&G::GameDB(), &G::Player()};
}

void NewsManager::SetUp() {
    // ActiveNews holds plain pointers to the items that News owns, so it is emptied before they
    // are destroyed.
    ActiveNews.clear();
    News.clear();
    for (const auto& row : G::GameDB().DB->News) News.push_back(std::make_unique<Item>(row));
    CDebug::Log("NewsList[", News.size(), "] ##############################\n");
    ReloadActiveNews();
}

// ---- Which run

// Screens get a list of their own: one that closes an item meanwhile causes the next reload.
void NewsManager::ReloadActiveNews() {
    ActiveNews = GetActiveOrUnreadNews(ODateTime::Now());
    // Both -1 (nothing chosen yet) and an index past a list that has shrunk become 0. With an
    // empty list the index is left alone, and CurrentActiveNews brings it down to -1.
    if (!ActiveNews.empty() && (index < 0 || index >= TotalActiveNews())) index = 0;
    // Recounted before the event, so that listeners find a TotalRead that fits the new list.
    calcTotalRead();
    OnNewsReloaded(Items(ActiveNews));
}

NewsManager::Items NewsManager::GetActiveOrUnreadNews(DateTime now) const {
    Items active;
    for (const auto& item : News)
        if (item->IsActive(now)) active.push_back(item.get());
    // The sort is stable: items with the same start time keep their order from the table.
    std::ranges::stable_sort(active, {}, &Item::StartTime);
    return active;
}

NewsManager::Item* NewsManager::GetNews(int id) const {
    // Searches all items, not just the active ones; an unknown id gives null.
    auto found = std::ranges::find(News, id, &Item::ID);
    return found == News.end() ? nullptr : found->get();
}

// ---- Turning them over

NewsManager::Item* NewsManager::CurrentActiveNews() {
    // Pulls an index that is too large back to the last item. An empty list gives min(index, -1),
    // which is -1 and therefore null.
    index = std::min(index, TotalActiveNews() - 1);
    return index < 0 ? nullptr : ActiveNews[size_t(index)];
}

void NewsManager::DisplayNews() {
    Item* current = CurrentActiveNews();
    if (!current) return;
    // Marked before the recount, so the number sent with the event already includes this item.
    current->Save().IsRead = true;
    calcTotalRead();
    OnNewsDisplayed(*current, TotalRead);
}

// A single item is shown again.
void NewsManager::MoveNext() {
    int last = TotalActiveNews() - 1;
    // An empty list has last = -1, and as index is never below that, the move fails here. From
    // index -1 in a longer list the move goes to 0.
    if (last != 0 && index >= last)
        return FailToMove("MoveNext", CDebug::Join(index, " >= ", TotalActiveNews()));
    index = last == 0 ? 0 : index + 1;
    OnNewsMoveNext(CurrentActiveNews(), index, TotalActiveNews());
}

void NewsManager::MovePrevious() {
    // Like MoveNext, a single item "moves" to itself and still raises the event; in a longer list
    // the first item is the end.
    bool isSingle = TotalActiveNews() == 1;
    if (!isSingle && index <= 0) return FailToMove("MovePrevious", CDebug::Join(index, " <= 0"));
    index = isSingle ? 0 : index - 1;
    OnNewsMovePrevious(CurrentActiveNews(), index, TotalActiveNews());
}

void NewsManager::FailToMove(const char* move, const std::string& message) {
    // Reaching an end is an ordinary outcome: it is logged as a notice, and listeners decide what
    // to do with it.
    std::string overflow = "Index overflow : '" + message + "'";
    CDebug::LogNotice(move, " failed : ", overflow);
    OnNewsMoveFailed(overflow);
}

void NewsManager::ResetIndex() {
    // Works only while isOnUnreadNews is still set, so call it before clearing that flag. The next
    // reload that finds news turns -1 into 0.
    if (isOnUnreadNews) index = -1;
}

// ---- What was read

void NewsManager::Read(int id) {
    // Unknown ids are ignored. TotalRead keeps its value until the next calcTotalRead.
    if (Item* item = GetNews(id)) item->Save().IsRead = true;
}

void NewsManager::calcTotalRead() {
    TotalRead = int(std::ranges::count_if(ActiveNews, [](Item* item) { return item->Save().IsRead; }));
}

// ---- What their buttons do

static const struct {
    // Compared exactly, case included, with what stands before the bracket.
    const char* name;
    // Decides how Act checks the argument: a number is required, or the brackets must be empty.
    bool takesNumber;
    // Gets 0 when the action takes no number.
    void (*run)(int number);
} actions[] = {
    {"News.GotoStory", true, [](int storyId) { G::News().GotoStory(storyId); }},
    {"News.GotoAwards", false, [](int) { G::News().GotoAwards(); }},
    {"News.GotoFacebookPage", false, [](int) { G::News().GotoFacebookPage(); }},
    {"News.CloseNews", false, [](int) { G::News().CloseNews(); }},
};

bool NewsManager::Act(const std::string& text) {
    // Spaces are dropped first, so "News.GotoStory( 1 )" is read as "News.GotoStory(1)".
    std::string action = Util::RemoveWhiteSpace(text);
    size_t bracket = action.find('(');
    if (bracket == action.npos || !action.ends_with(')'))
        return CDebug::LogError("[NewsManager].Not an action : ", text), false;

    // The -2 leaves out both brackets: in "News.GotoStory(1)" the bracket is at 14 and the size is
    // 17, so one character is taken from 15, "1".
    std::string argument = action.substr(bracket + 1, action.size() - bracket - 2);
    for (const auto& known : actions) {
        if (action.substr(0, bracket) != known.name) continue;
        std::optional<int> number = ParseInt(argument);
        // "News.GotoStory()" and "News.CloseNews(3)" are both refused here, the first for lacking
        // a number and the second for having one.
        if (known.takesNumber ? number.has_value() : argument.empty())
            return known.run(number.value_or(0)), true;
        return CDebug::LogError("[NewsManager].Wrong argument : ", text), false;
    }
    return CDebug::LogError("[NewsManager].Unknown action : ", text), false;
}

static void LeaveNewsFor(StateMenu state) {
    // Without a floating menu there is no panel to hide, and only the state changes.
    if (UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu) menu->panelNews->Hide();
    G::UI()->ChangeState(state);
}

void NewsManager::GotoStory(int storyId) {
    if (G::Story().GetStory(storyId)) G::UI()->loadStoryID = storyId;
    G::Story().StartStory(storyId);
    LeaveNewsFor(StateMenu::loadingStory);
}

void NewsManager::GotoAwards() {
    LeaveNewsFor(StateMenu::characterAward);
}

void NewsManager::GotoFacebookPage() {
    Device::OpenLink(G::GameConfig().FacebookPageUrl());
}

void NewsManager::CloseNews() {
    // With no current item there is nothing to close.
    if (Item* current = CurrentActiveNews()) CloseNews(*current);
}

// The next item takes its place immediately, and then the one after that is turned to.
void NewsManager::CloseNews(Item& item) {
    item.Save().Closed = true;
    // The reload runs its listeners before MoveNext does. With A, B and C and the index at 0,
    // closing A gives B and C with B at 0; MoveNext then turns to C.
    ReloadActiveNews();
    MoveNext();
}
