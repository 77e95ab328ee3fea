/*
 * Shows the version at once and, when the engine reports that it is initialized, swaps the loading
 * panel for the ready panel; OpenHome then leads to the home state.
 */
#include "backend/loading/UILoadingInitial.h"

#include "core/engine/G.h"
#include "core/engine/GameEngine.h"
#include "platform/app/Application.h"
#include "platform/ui/UiTween.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(UILoadingInitial)

void UILoadingInitial::Awake() {
    G::Engine()->OnInitialized += {this, &UILoadingInitial::Init};
    textVersion->SetText("version : " + Application::Version());
}

void UILoadingInitial::ShowLoadingMV() {
    panelLoadingMV->SetActive(true);
}

void UILoadingInitial::Init(IEngine&) {
    // An inactive screen skips the change of panels altogether.
    if (IsActiveAndEnabled()) StartRoutine(ShowReady());
}

Routine UILoadingInitial::ShowReady() {
    co_await Wait(1_s);  // on a fast start the spinner would be gone before anyone knows what it was
    panelLoadingMV->SetActive(false);
    panelReady->object->SetActive(true);
    // Starts invisible so that the fade runs from 0 to 1.
    panelReady->alpha = 0;
    FadeTo(panelReady, 1, 0.8_s);
}

void UILoadingInitial::OpenHome() {
    G::UI()->ChangeState(StateMenu::home);
}
