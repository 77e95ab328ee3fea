#pragma once

#include "accounts/news/ArrowBtn.h"
#include "accounts/news/IndicatorContainer.h"
#include "accounts/news/NewsCharContainer.h"
#include "accounts/news/NewsContainer.h"
#include "accounts/news/NewsManager.h"
#include "menus/popups/UIPopup.h"

// The news, one item at a time. It lies in the floating menu and opens from there. Two or more are a carousel
// that scrolls by itself, there and back, until the player touches one.
class UIPanelNews : public UIPopup {
public:
    CLASS(UIPanelNews, UIPopup)
    FIELDS(prevBtn, nextBtn, indicatorContainer, newsContainer, newsCharContainer, closeBtn, textNotification)

    void Show() override;
    bool ShowFinish() override;
    // Opens by itself when something is unread, at most once a run.
    void CheckUnreadNewsForFirstTimeOnly();

    void ClickBtnPrev();
    void ClickBtnNext();
    void ClickContainerBtn();  // anywhere on the item
    void ClickClose();
    void OnBackKey() override { ClickClose(); }

    Ref<ArrowBtn> prevBtn, nextBtn;
    Ref<IndicatorContainer> indicatorContainer;
    Ref<NewsContainer> newsContainer;
    Ref<NewsCharContainer> newsCharContainer;
    Ref<Button> closeBtn;
    Ref<Text> textNotification;  // in place of the news when there are none

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnNewsReloaded(const NewsManager::Items& activeNews);
    void OnNewsDisplayed(News& news, int totalRead);
    void OnNewsMoveNext(News* next, int index, int total);
    void OnNewsMovePrevious(News* previous, int index, int total);
    void OnNewsMoveFailed();
    void OnNewsTransitionFinish();

    Routine AutoScroll();
    void MoveByItself();

    bool isAutoScroll = false;  // until the player touches something
    bool isGoPrev = false;      // on its way back
    bool isFirstTimeNewsPopupDone = false;
    RoutineHandle autoScroll;
};
