/*
 * Shows the running maintenance item as a title, paragraphs and a countdown. Show asks the manager
 * to reload, and its OnNewsReloaded event leads to Render, which finds the item anew and rebuilds
 * the content. Any later reload does the same while the object is active, so Render has to be
 * repeatable.
 */
#include "accounts/news/UIPanelInitialMaintenanceNews.h"

#include <algorithm>

#include "accounts/news/NewsManager.h"
#include "accounts/news/NewsText.h"
#include "core/util/Util.h"
#include "platform/object/Template.h"
#include "platform/text/Utf8.h"
#include "platform/ui/UiTween.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPanelInitialMaintenanceNews)

void UIPanelInitialMaintenanceNews::Awake() {
    Super::Awake();
    G::News().OnNewsReloaded += {this, &UIPanelInitialMaintenanceNews::Render};
}

void UIPanelInitialMaintenanceNews::Show() {
    Super::Show();
    // After Super::Show, because Render does nothing while the object is inactive.
    G::News().ReloadActiveNews();
}

void UIPanelInitialMaintenanceNews::Render() {
    FindNews();
    if (!_news || !object->IsActive()) return;

    // The title may hold several keys separated by '$'; only the first is shown.
    if (!_news->Row().Title.empty()) _title->SetText(Util::Split(_news->Row().Title, '$')[0]);
    // Paragraphs of the previous Render go first, or the texts would pile up with each reload.
    for (SceneObject* text : _content->Children()) text->Destroy();
    auto leavePictureOut = [](const std::string&) {};
    ReadNews(
        *_news, [this](const std::string& text) { AddText(text); }, leavePictureOut);
    _timerInfo->SetText("NewsItem_TimerInfo_UnderMaintenance");
    // Blank for the first second, since CountDown waits before it writes.
    _timer->SetText("");
    // Otherwise the routine of an earlier Render would go on writing into the same label.
    countdown.Stop();
    countdown = StartRoutine(CountDown(_news, _timer));
    Blink();
}

// The one that was found before stays while there is no other.
void UIPanelInitialMaintenanceNews::FindNews() {
    // Queried directly from the manager. An item fits when its Title field contains "maintenance"
    // in any case, it shows a timer and that timer has started; the earliest by start time wins.
    NewsManager::Items active = G::News().GetActiveOrUnreadNews(ODateTime::Now());
    auto found = std::ranges::find_if(active, [](const News* item) {
        return Utf8::ContainsIgnoreCase(item->Row().Title, "maintenance") && item->Row().ShowTimer &&
               item->ActiveTimer.State() == TimerState::Started;
    });
    if (found != active.end()) _news = *found;
}

void UIPanelInitialMaintenanceNews::AddText(const std::string& text) {
    Text* copy = Instantiate(paragraph.Get(), _content);
    copy->object->name = "Text";
    // Switched on explicitly, so the paragraph that serves as the template may itself be inactive.
    copy->object->SetActive(true);
    TableLocalizationManager::SetPlainText(copy, text);
}

void UIPanelInitialMaintenanceNews::Blink() {
    // A dot that already blinks is left alone; its endless fade is not started again by another
    // Render.
    for (Image* dot : indicators)
        if (!Tween::IsTweening(dot)) FadeTo(dot, 0, 1_s).SetLoops(Endless, LoopType::PingPong);
}
