#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "ui/framework/UILayout.h"

// The base of all popups: a dimming layer, then the popup itself fades in. Popups are opened by their class
// name through G::Popup(), never by a call of Show.
//
// A popup with arguments has a Show of its own for them, listed under that name; the arguments' number
// chooses the overload. It calls UIPopup::Show to appear:
//
//     #include "platform/ui/Text.h"
//     #include "menus/popups/UIPopup.h"
//
//     class UIPopupHint : public UIPopup {
//     public:
//         CLASS(UIPopupHint, UIPopup)
//         FIELDS(textHint)
//         static void DescribeMethods(MethodList& list) {
//             list.Add("Show", With<std::string>(&UIPopupHint::Show));
//         }
//         using UIPopup::Show;
//         void Show(std::string hint) { textHint->SetText(hint), UIPopup::Show(); }
//         Ref<Text> textHint;
//     };
//
// While it is open, the back key closes it. A popup to which "back" means something else overrides OnBackKey;
// one that must be answered does nothing there.
//
// The fades run in real time, so that a popup can ask something while the game stands still.
class UIPopup : public UILayout {
public:
    CLASS(UIPopup, UILayout)
    FIELDS(layerOpacity, canvasPopup)
    OPTIONAL(layerOpacity, canvasPopup)
    static void DescribeMethods(MethodList& list);

    void Show() override;
    bool ShowStart() override;
    bool ShowFinish() override;
    bool HideStart() override;  // refused while a tutorial runs
    void HideFinish() override;
    void Reset() override;
    virtual void HideAfterCheckingBlock();  // closes even while a tutorial runs
    virtual void Init() { _isInitialized = true; }
    void ForceHide();  // also in the middle of its fade
    // False in its fades and while a tutorial runs. Buttons that grant or buy ask first: then they do it
    // once.
    bool AcceptsInput() const;
    bool IsClosing() const { return isActive && isAnimating; }  // one that opens is not active yet
    virtual void OnBackKey() { Hide(); }

    // Whether the queue may call Show with the next request's content. By default each one stays until it is
    // closed, so that none is missed. A popup that may change under the player's eyes returns `!isAnimating`.
    virtual bool IsReadyToShow() const { return !isAnimating && !isActive; }

    Event<> OnPopupShowFinish;
    Event<> OnPopupHideFinish;  // before it is deactivated

    Ref<Image> layerOpacity;       // dims what lies behind
    Ref<CanvasGroup> canvasPopup;  // fades in after it: the popup's `frame`, or all of it when it has none

protected:
    void Awake() override;
    void FadeOut();
    Sequence& RestartAnimation();  // an empty one, in real time, in place of the one that runs

    bool _isInitialized = false;
    Sequence sequenceAnimation{nullptr};
};
