/*
 * Shows the manager's current item and turns the player's taps into calls on the manager. Opening
 * ends in ShowFinish, which reloads; OnNewsReloaded then has the item displayed, and
 * OnNewsDisplayed draws it. A move goes from the manager's event to a slide in newsContainer, and
 * only the end of the slide displays the new item and so marks it as read. The index lives in the
 * manager alone, and the listeners are attached only while the panel is enabled.
 */
#include "accounts/news/UIPanelNews.h"

#include <utility>

#include "menus/UIManager.h"

REGISTER_CLASS(UIPanelNews)

static constexpr Seconds newsDuration = 20_s;

void UIPanelNews::Awake() {
    Super::Awake();
    prevBtn->btn->OnClick += {this, &UIPanelNews::ClickBtnPrev};
    nextBtn->btn->OnClick += {this, &UIPanelNews::ClickBtnNext};
    closeBtn->OnClick += {this, &UIPanelNews::ClickClose};
    newsContainer->OnTouched += {this, &UIPanelNews::ClickContainerBtn};
}

void UIPanelNews::OnEnable() {
    // Each listener added here is removed in OnDisable; keep the two lists alike, or a listener
    // would be attached again every time the panel is enabled.
    NewsManager& news = G::News();
    news.OnNewsReloaded += {this, &UIPanelNews::OnNewsReloaded};
    news.OnNewsDisplayed += {this, &UIPanelNews::OnNewsDisplayed};
    news.OnNewsMoveNext += {this, &UIPanelNews::OnNewsMoveNext};
    news.OnNewsMovePrevious += {this, &UIPanelNews::OnNewsMovePrevious};
    news.OnNewsMoveFailed += {this, &UIPanelNews::OnNewsMoveFailed};
}

void UIPanelNews::OnDisable() {
    NewsManager& news = G::News();
    news.OnNewsReloaded -= {this, &UIPanelNews::OnNewsReloaded};
    news.OnNewsDisplayed -= {this, &UIPanelNews::OnNewsDisplayed};
    news.OnNewsMoveNext -= {this, &UIPanelNews::OnNewsMoveNext};
    news.OnNewsMovePrevious -= {this, &UIPanelNews::OnNewsMovePrevious};
    news.OnNewsMoveFailed -= {this, &UIPanelNews::OnNewsMoveFailed};
}

// ---- Opening

void UIPanelNews::CheckUnreadNewsForFirstTimeOnly() {
    // The flag is set on the first call even if nothing turns out to be unread, so later calls do
    // nothing.
    if (std::exchange(isFirstTimeNewsPopupDone, true)) return;
    // Items may have been marked through Read since the last count, which does not recount.
    G::News().calcTotalRead();
    if (G::News().TotalUnread() <= 0) return;
    G::News().isOnUnreadNews = true;
    Show();
}

void UIPanelNews::Show() {
    if (isActive || isAnimating) return;
    UIPopup::Show();
    newsCharContainer->Reset();
    newsContainer->Clear();  // its texts may be in a language that was chosen before
}

bool UIPanelNews::ShowFinish() {
    // The items are chosen when the opening has finished, not when it starts.
    G::News().ReloadActiveNews();
    return Super::ShowFinish();
}

// ---- What it shows

void UIPanelNews::OnNewsReloaded(const NewsManager::Items& activeNews) {
    bool hasNews = !activeNews.empty();
    textNotification->object->SetActive(!hasNews);
    textNotification->SetText("NewsItem_Empty");
    newsContainer->object->SetActive(hasNews);
    newsCharContainer->object->SetActive(hasNews);
    prevBtn->object->SetActive(hasNews);
    nextBtn->object->SetActive(hasNews);
    if (!hasNews) return;

    // Comes before DisplayNews, whose event marks a page among these indicators.
    indicatorContainer->ReLoad(G::News().TotalActiveNews(), G::News().ActiveIndex());
    G::News().DisplayNews();
    // Set anew by each reload that has news, so closing an item lets the carousel run again if two
    // or more remain.
    isAutoScroll = activeNews.size() > 1;
    if (isAutoScroll && !autoScroll.IsRunning()) autoScroll = StartRoutine(AutoScroll());
}

void UIPanelNews::OnNewsDisplayed(News& news, int) {
    News* shown = newsContainer->Shown();
    // Closing reloads while the closed item is still on screen. Drawing the new one now would
    // replace it without a slide.
    if (shown && shown->Save().Closed) return;  // it slides away next, and another one comes
    int index = G::News().ActiveIndex();
    // At index 0 of three only "next" is usable, at 1 both are, and at 2 only "previous".
    prevBtn->SetUsable(index > 0);
    nextBtn->SetUsable(index < G::News().TotalActiveNews() - 1);
    indicatorContainer->MarkPage(index);
    newsContainer->Render(news);
    newsCharContainer->ShowChar(news);
}

// ---- Turning over

void UIPanelNews::OnNewsMoveNext(News* next, int, int) {
    newsCharContainer->HideChar();
    // The new item is not displayed until the slide reports its end.
    if (next) newsContainer->MoveNext(*next, {this, &UIPanelNews::OnNewsTransitionFinish});
}

void UIPanelNews::OnNewsMovePrevious(News* previous, int, int) {
    newsCharContainer->HideChar();
    if (previous) newsContainer->MovePrevious(*previous, {this, &UIPanelNews::OnNewsTransitionFinish});
}

// The one that was closed may have had none behind it to move to. The one before it slides in as well, so
// that a second tap on "Later" does not reach its button.
void UIPanelNews::OnNewsMoveFailed() {
    // Closing B among A, B and C leaves A and C with the index at 1, the end, so MoveNext fails. C
    // is current but B is still shown, so C slides in. An ordinary failure at an end finds the
    // current item already shown and changes nothing.
    News* current = G::News().CurrentActiveNews();
    if (!current)
        newsContainer->Clear();
    else if (current != newsContainer->Shown())
        OnNewsMovePrevious(current, 0, 0);
}

void UIPanelNews::OnNewsTransitionFinish() {
    G::News().DisplayNews();
}

// The handle tells whether it runs, as it ends with the popup in the middle of a wait.
Routine UIPanelNews::AutoScroll() {
    while (true) {
        co_await Wait(newsDuration);
        // While scrolling is off the loop idles on, so a later reload can switch it on without a
        // second routine.
        if (isAutoScroll) MoveByItself();
    }
}

void UIPanelNews::MoveByItself() {
    // A turn that falls into a slide is skipped, and the next try comes after another full wait.
    if (newsContainer->IsMoving()) return;
    int index = G::News().ActiveIndex();
    // The direction flips at the ends: three items go 0, 1, 2, 1, 0. In between, isGoPrev keeps
    // its value.
    if (index <= 0) isGoPrev = false;
    if (index >= G::News().TotalActiveNews() - 1) isGoPrev = true;
    isGoPrev ? G::News().MovePrevious() : G::News().MoveNext();
}

// ---- Its buttons

void UIPanelNews::ClickBtnPrev() {
    if (G::UI()->IsBlocked()) return;
    // Stops the scrolling even when the tap itself is ignored because a slide is under way.
    isAutoScroll = false;
    if (!newsContainer->IsMoving()) G::News().MovePrevious();
}

void UIPanelNews::ClickBtnNext() {
    if (G::UI()->IsBlocked()) return;
    isAutoScroll = false;
    if (!newsContainer->IsMoving()) G::News().MoveNext();
}

void UIPanelNews::ClickContainerBtn() {
    if (!G::UI()->IsBlocked()) isAutoScroll = false;
}

void UIPanelNews::ClickClose() {
    if (!AcceptsInput()) return;
    Hide();
    // Has to precede the next line, as ResetIndex does nothing once isOnUnreadNews is false.
    G::News().ResetIndex();
    G::News().isOnUnreadNews = false;
}
