#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "ui/framework/StateMenu.h"
#include "ui/framework/UILayout.h"

// A page of a menu. It fades in and out. The menu calls Show also to refresh a page that is to be seen
// already, so pages fill themselves there:
//
//     void Show() override { Super::Show(), UpdateUI(), UpdateLocalization(); }
class UIPanel : public UILayout {
public:
    CLASS(UIPanel, UILayout)

    bool ShowStart() override;
    bool HideStart() override;
    void Reset() override;
    void GotoPanel(PanelMenuType value);  // asks the menu for another page

    Event<> OnShowFinish;  // before ShowFinish runs
    Event<> OnHideFinish;  // before the page is deactivated
    Event<PanelMenuType> OnGotoPanel;

    Ref<CanvasGroup> canvasPanel;

    static bool& isFromEpisode();  // the chapter page was opened from the episode page and leads back to it

protected:
    void Awake() override;

private:
    void FindCanvasPanel();
    void EndShow();
    void EndHide();

    Tween fade;
};
