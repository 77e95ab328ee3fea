#include "ui/menus/status/UIStatus.h"

#include "accounts/TrackingManager.h"
#include "accounts/UIPanelSettingNew.h"
#include "core/engine/CDebug.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/text/Format.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(UIStatus)

void UIStatus::UpdateUI() {
    if (!G::Player().Initialized()) return;
}

void UIStatus::UI_PressedSetting() {
    if (G::UI()->IsBlocked()) return;
    if (!uiSetting) return CDebug::LogError("The status bar has no settings");
    uiSetting->Show();
    G::Tracking()->DoTrack("SettingsTapped");
}

UIPanelSettingNew* UIStatus::GetUIPanelSetting() const {
    return uiSetting;
}
