#pragma once

#include "accounts/news/News.h"
#include "core/engine/AbstractEngine.h"

// The news about the game: which of them run now, what the player has read, and the place where they are
// turned over.
class NewsManager : public AbstractEngine<NewsManager> {
public:
    CLASS(NewsManager, PlainEngine)
    using Item = ::News;
    using Items = std::vector<Item*>;  // by start time

    // ---- Which run
    std::vector<std::unique_ptr<Item>> News;  // all, as in the table
    Items ActiveNews;                         // at the last reload
    void ReloadActiveNews();
    Event<const Items&> OnNewsReloaded;
    Items GetActiveOrUnreadNews(DateTime now) const;
    Item* GetNews(int id) const;

    // ---- Turning them over
    int ActiveIndex() const { return index; }  // -1: none
    int TotalActiveNews() const { return int(ActiveNews.size()); }
    Item* CurrentActiveNews();
    void DisplayNews();                 // the current one counts as read from then on
    Event<Item&, int> OnNewsDisplayed;  // and how many were read
    void MoveNext();                    // these two mark nothing as read
    void MovePrevious();
    Event<Item*, int, int> OnNewsMoveNext, OnNewsMovePrevious;  // the item, its index, and of how many
    Event<std::string> OnNewsMoveFailed;
    void ResetIndex();  // after news that opened by themselves, the next time begins with the first one

    // ---- What was read
    void Read(int id);
    void calcTotalRead();
    int TotalRead = 0;  // at the last recount
    int TotalUnread() const { return TotalActiveNews() - TotalRead; }
    bool isOnUnreadNews = false;  // the news opened by themselves

    // ---- What their buttons do
    // "News.GotoStory(1)"; others are logged and ignored. Tells whether it was done.
    bool Act(const std::string& action);
    void GotoStory(int storyId);
    void GotoAwards();  // where players vote
    void GotoFacebookPage();
    void CloseNews();  // the current one, for good
    void CloseNews(Item& item);

    Engines Dependencies() override;

protected:
    void SetUp() override;

private:
    void FailToMove(const char* move, const std::string& message);

    int index = -1;
};

namespace G {
NewsManager& News();
}
