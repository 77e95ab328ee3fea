/*
 * Writes the player's keys, money and Vivuziv into the status bar. It listens for changes only
 * while enabled, so enabling also refreshes at once to catch up on what it missed.
 */
#include "ui/menus/UIStatus.h"

#include "accounts/TrackingManager.h"
#include "core/engine/CDebug.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/text/Format.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(UIStatus)

void UIStatus::OnEnable() {
    G::UI()->OnUpdatePanelStatusPlayer += {this, &UIStatus::UpdateUI};
    G::Currency().OnCurrencyChanged += {this, &UIStatus::UpdateUI};
    UpdateUI();
}

void UIStatus::OnDisable() {
    // The UIManager may already be gone when the bar is disabled, hence the check that OnEnable
    // does without.
    if (UIManager* ui = G::UI()) ui->OnUpdatePanelStatusPlayer -= {this, &UIStatus::UpdateUI};
    G::Currency().OnCurrencyChanged -= {this, &UIStatus::UpdateUI};
}

void UIStatus::UpdateUI() {
    // Until the player is initialized the texts keep what they show.
    if (!G::Player().Initialized()) return;
    textKey->SetText(FormatNumber(G::Player().Key(), "f0"));
    textMoney->SetText(FormatNumber(G::Player().Money(), "n0"));
    textVivuziv->SetText(FormatNumber(G::Player().VivUziv(), "n0"));
}

void UIStatus::UI_PressedSetting() {
    if (G::UI()->IsBlocked()) return;
    if (!uiSetting) return CDebug::LogError("The status bar has no settings");
    uiSetting->Show();
    G::Tracking()->DoTrack("SettingsTapped");
}
