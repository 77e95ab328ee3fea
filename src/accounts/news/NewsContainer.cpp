/*
 * Shows one item of the news and turns to another by sliding two items that swap roles at the end.
 * A turn renders the incoming item in the hidden one, moves both, and lets EndSlide restore their
 * places. The strip with button and timer is filled by Render alone, so a turn must be followed by
 * Render for the new item.
 */
#include "accounts/news/NewsContainer.h"

#include <utility>

#include "accounts/news/NewsManager.h"
#include "accounts/news/NewsText.h"
#include "core/util/TextUtil.h"
#include "menus/popups/UIPopup.h"
#include "platform/base/Trim.h"

REGISTER_CLASS(NewsContainer)

void NewsContainer::Awake() {
    rightPos = _hidden->object->LocalPosition();
    centerPos = _displayed->object->LocalPosition();
    // Mirrors the right place about the centre: with the centre at 100 and the right at 900, the
    // left is at -700.
    leftPos = {2 * centerPos.x - rightPos.x, centerPos.y, 0};
    _buttonAction->OnClick += {this, &NewsContainer::ButtonAction_Click};
}

void NewsContainer::OnDisable() {
    if (IsMoving()) EndSlide();
}

// ---- An item

void NewsContainer::Render(News& news) {
    CDebug::Log("UIPanelNews.Render : ", news);
    _displayed->Render(news);
    bool isMaintenance = news.Row().Type == NewsType::Maintenance;
    _maintenanceGO->SetActive(isMaintenance);
    _textTimerInfo->SetText(isMaintenance ? "NewsItem_TimerInfo_GoingForMaintenance"
                                          : "NewsItem_TimerInfo_NonMaintenance");
    _newsDetailGO->SetActive(true);
    RenderAction(news.Row().Action);
    RenderTimer(news);
}

void NewsContainer::Clear() {
    _displayed->Clear();
    _newsDetailGO->SetActive(false);
}

void NewsContainer::RenderAction(const std::string& action) {
    // The action is a label and an expression parted by '$': "Play$Foo" shows "Play" and runs
    // "Foo". Without '$' the expression is empty and a press is only logged; a blank label hides
    // the button.
    std::vector<std::string> pieces = TextUtil::Split(action, '$');
    std::string label = pieces.empty() ? "" : pieces[0];
    _actionExpression = pieces.size() > 1 ? pieces[1] : "";
    _textAction->SetText(label);
    _buttonAction->object->SetActive(!Trim(label).empty());
}

// Empty for its first second, rather than with the time of the item before.
void NewsContainer::RenderTimer(News& news) {
    // Otherwise the countdown of the former item would go on writing into the same text.
    countDown.Stop();
    _textTimer->SetText("");
    _timerRT->SetActive(news.Row().ShowTimer);
    if (news.Row().ShowTimer) countDown = StartRoutine(CountDown(&news, _textTimer));
}

void NewsContainer::ButtonAction_Click() {
    if (!object->GetComponentInParents<UIPopup>()->AcceptsInput()) return;
    CDebug::Log("ACTION : ", _actionExpression);
    if (_actionExpression.empty()) return CDebug::Log("No action to be invoked !!!");
    CDebug::Log("RESULT : ", G::News().Act(_actionExpression));
}

// ---- Turning over

void NewsContainer::MoveNext(News& next, Action onAnimationFinish) {
    Slide(next, rightPos, leftPos, std::move(onAnimationFinish));
}

void NewsContainer::MovePrevious(News& previous, Action onAnimationFinish) {
    Slide(previous, leftPos, rightPos, std::move(onAnimationFinish));
}

void NewsContainer::Slide(News& incoming, Vector3 from, Vector3 to, Action onAnimationFinish) {
    // A turn still under way is brought to its end first, which frees the hidden item for the new
    // one. The callback of that earlier turn is not called.
    if (IsMoving()) EndSlide();
    _newsDetailGO->SetActive(false);
    _hidden->object->SetLocalPosition(from);
    _hidden->Render(incoming);
    auto finish = [this, onAnimationFinish] {
        // The swap comes before the callback, so that Shown already returns the incoming item
        // there.
        EndSlide();
        onAnimationFinish();
    };
    slide = Sequence(this)
                .Append(MoveLocalXTo(_hidden->object, centerPos.x, _animationDuration))
                .Join(MoveLocalXTo(_displayed->object, to.x, _animationDuration))
                .OnComplete({this, finish});
}

// Also when the popup closes on the way: the next time finds both in their places.
void NewsContainer::EndSlide() {
    slide.Kill();
    // Only the references change hands: the item that slid in is now the displayed one, and the
    // old one goes back to wait on the right, emptied.
    std::swap(_displayed, _hidden);
    _displayed->object->SetLocalPosition(centerPos);
    _hidden->object->SetLocalPosition(rightPos);
    _hidden->Clear();
    _newsDetailGO->SetActive(true);
}
