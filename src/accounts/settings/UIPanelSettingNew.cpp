#include "accounts/settings/UIPanelSettingNew.h"

REGISTER_CLASS(UIPanelSettingNew)

void UIPanelSettingNew::OpenPanel(PanelSetting panel) {
    selectedPanel = panel;
    for (auto* parts : {&pages, &selectedButtonGOs})
        for (size_t i = 0; i < parts->size(); ++i) (*parts)[i]->SetActive(int(i) == int(panel));
}
