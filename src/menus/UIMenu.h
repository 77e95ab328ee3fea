#pragma once

#include "platform/ui/Image.h"
#include "ui/framework/UIPanel.h"

// The pages of the home scene, of which one is shown.
class UIMenu : public Component {
public:
    CLASS(UIMenu, Component)
    FIELDS(imageBackground, listUIPanel)

    // Fades the present page out, then `value` in. The last request wins.
    void OnGotoPanel(PanelMenuType value);
    void OnPanelShowFinish();
    void OnPanelHideFinish();
    void RefreshActivePanel();  // for those that covered the page and close
    void UpdateUI();

    void CreateVFX(SceneObject* effect);  // a template, shown behind the pages instead of the former one
    void RemoveVFX();

    Ref<Image> imageBackground;
    std::vector<Ref<UIPanel>> listUIPanel;  // by PanelMenuType
    bool isFromMap = false;  // the level page was opened from the chapter map, and closes to it
    Ref<SceneObject> currentVFX;

protected:
    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    UIPanel* Page(PanelMenuType value) const;
    void SwitchPages();

    PanelMenuType _statePanelMenu = PanelMenuType::main;
    bool hasStarted = false;
    bool isSwitching = false;  // waits for a page to come or go
};
