/*
 * Switches the home scene between its pages. A request goes through OnGotoPanel, which records the
 * wanted page here and in the UI manager; SwitchPages then hides the others and shows it. Pages
 * animate, so isSwitching marks an unfinished change, and Update repeats SwitchPages until nothing
 * is in the way. The pages' own events are heard between OnEnable and OnDisable, so a page that
 * hides by itself sets off the same step.
 */
#include "menus/UIMenu.h"

#include "backend/AssetBundleManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/ui/Layout.h"

REGISTER_CLASS(UIMenu)

void UIMenu::Awake() {
    G::Popup()->ShowFloatingMainMenu();
    if (UIPanelFloatingMainMenu* floating = G::Popup()->floatingMainMenu) {
        floating->OnChangeState(G::UI()->currentStateMenu);
        floating->panelStatus->UpdateUI();
    }
    G::UI()->UpdatePanelStatusPlayer();
}

void UIMenu::OnEnable() {
    // Each handler added here has its counterpart in OnDisable; without it, a page would call the
    // handler twice after the menu was enabled again. Empty slots in the list are allowed.
    for (UIPanel* page : listUIPanel) {
        if (!page) continue;
        page->OnGotoPanel += {this, &UIMenu::OnGotoPanel};
        page->OnShowFinish += {this, &UIMenu::OnPanelShowFinish};
        page->OnHideFinish += {this, &UIMenu::OnPanelHideFinish};
    }
    // At the first enable Start has not run yet and opens the main page itself. Later enables
    // return to the page last asked for.
    if (hasStarted) OnGotoPanel(_statePanelMenu);
    UpdateUI();
}

void UIMenu::Start() {
    hasStarted = true;
    G::UI()->menu = this;
    for (UIPanel* page : listUIPanel)
        if (page) page->Reset();
    OnGotoPanel(PanelMenuType::main);
}

void UIMenu::OnDisable() {
    for (UIPanel* page : listUIPanel) {
        if (!page) continue;
        page->OnGotoPanel -= {this, &UIMenu::OnGotoPanel};
        page->OnShowFinish -= {this, &UIMenu::OnPanelShowFinish};
        page->OnHideFinish -= {this, &UIMenu::OnPanelHideFinish};
    }
}

void UIMenu::OnDestroy() {
    if (AssetBundleManager* bundles = G::AssetBundle())
        bundles->UnloadAssetBundle("list_assetbundle_mainMenu");
}

// ---- Pages

UIPanel* UIMenu::Page(PanelMenuType value) const {
    size_t index = size_t(value);
    return index < listUIPanel.size() ? listUIPanel[index].Get() : nullptr;
}

void UIMenu::OnGotoPanel(PanelMenuType value) {
    CDebug::Log("OnGotoPanel ", EnumName(value), " | current panel ", EnumName(_statePanelMenu));
    // Checked before anything is stored, so a request for a missing page leaves both records as
    // they were.
    if (!Page(value)) {
        CDebug::LogError("There is no page ", EnumName(value));
        return;
    }
    // The same page is not turned away: RefreshActivePanel relies on this to have it shown again.
    if (value != _statePanelMenu) CDebug::Log("hide then show ", EnumName(value));
    _statePanelMenu = value;
    G::UI()->currentPanelMenuType = value;
    SwitchPages();
}

void UIMenu::Update() {
    if (isSwitching) SwitchPages();
}

// Hides the other pages and then shows the chosen one. A page that is busy refuses both, so this waits for
// it.
void UIMenu::SwitchPages() {
    // Cleared first and set again only while an animation runs. A page that refuses to hide thus
    // does not cause a new try in every frame.
    isSwitching = false;
    UIPanel* chosen = Page(_statePanelMenu);
    if (!chosen) return;
    for (UIPanel* page : listUIPanel) {
        if (!page || page == chosen) continue;
        if (page->isActive && !page->isAnimating) page->Hide();
        // Read anew after Hide, which may have started an animation, finished at once or been
        // refused.
        if (page->isAnimating)
            isSwitching = true;
        else if (page->isActive)
            return;  // it does not want to go
    }
    if (chosen->isAnimating && chosen->isActive) isSwitching = true;
    if (!isSwitching) chosen->Show();
}

void UIMenu::OnPanelShowFinish() {
    CDebug::Log("UIMenu show : [", EnumName(_statePanelMenu), "] finish");
}

void UIMenu::OnPanelHideFinish() {
    CDebug::Log("UIMenu OnPanelHideFinish");
    isSwitching = true;  // also when the page went by itself
}

void UIMenu::RefreshActivePanel() {
    PanelMenuType present = G::UI()->currentPanelMenuType;
    if (Page(present)) OnGotoPanel(present);
}

void UIMenu::UpdateUI() {
    if (object->Parent()) Layout::Rebuild(object->Parent());
}

// ---- The effect behind them

void UIMenu::CreateVFX(SceneObject* effect) {
    RemoveVFX();
    currentVFX = Instantiate(effect, imageBackground->object);
    CDebug::Log("<color=red>CREATE VFX : ", effect->name, "</color>");
}

void UIMenu::RemoveVFX() {
    if (!currentVFX) return;
    currentVFX->Destroy();
    currentVFX = nullptr;
    CDebug::Log("<color=orange>NO VFX FOR BACKGROUND</color>");
}
