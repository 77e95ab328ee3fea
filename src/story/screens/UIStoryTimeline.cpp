#include "story/screens/UIStoryTimeline.h"

#include "ui/framework/UIManager.h"

REGISTER_CLASS(UIStoryTimeline)

void UIStoryTimeline::InitStoryBackground() {
    G::UI()->UpdateAndroidBackButton({this, &UIStoryTimeline::UI_Exit});
}

void UIStoryTimeline::UI_Exit() {
    G::UI()->ChangeState(StateMenu::home);
}
