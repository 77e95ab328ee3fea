#pragma once

#include "accounts/news/NewsItem.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Button.h"

// Holds the item of the news that is shown, and another one that waits beside it until the page is turned.
// Below lies a strip with what one can do about it and how long it lasts.
class NewsContainer : public Component, public PointerDownHandler {
public:
    CLASS(NewsContainer, Component)
    FIELDS(_displayed, _hidden, _animationDuration, _buttonAction, _newsDetailGO, _maintenanceGO, _timerRT,
           _textAction, _textTimer, _textTimerInfo)

    void Render(News& news);
    void Clear();
    News* Shown() const { return _displayed->Shown(); }

    // `onAnimationFinish` is not called when the popup is closed on the way.
    void MoveNext(News& next, Action onAnimationFinish);
    void MovePrevious(News& previous, Action onAnimationFinish);
    bool IsMoving() const { return slide.IsRunning(); }

    void ButtonAction_Click();
    Event<> OnTouched;
    void OnPointerDown(PointerEvent) override { OnTouched(); }

    Ref<NewsItem> _displayed, _hidden;
    Seconds _animationDuration = 0.4_s;
    Ref<Button> _buttonAction;
    Ref<SceneObject> _newsDetailGO;   // the strip
    Ref<SceneObject> _maintenanceGO;  // its sign
    Ref<SceneObject> _timerRT;
    Ref<Text> _textAction, _textTimer, _textTimerInfo;

protected:
    void Awake() override;
    void OnDisable() override;

private:
    void RenderAction(const std::string& action);
    void RenderTimer(News& news);
    void Slide(News& incoming, Vector3 from, Vector3 to, Action onAnimationFinish);
    void EndSlide();

    Vector3 leftPos, centerPos, rightPos;  // of the two items
    std::string _actionExpression;         // what the button does; empty: nothing
    RoutineHandle countDown;
    Tween slide;
};
