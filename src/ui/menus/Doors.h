#pragma once

#include <string>

#include "platform/base/Callback.h"

class UIPopupManager;

// For buttons that lead to a popup: opens it, or says politely that it is not there yet.
//
//     OpenDoor("UIPanelMap", &UIPopupManager::ShowMapPanel);
void OpenDoor(const std::string& popupName, const Action& open);
void OpenDoor(const std::string& popupName, void (UIPopupManager::*open)());
bool HasPopup(const std::string& popupName);
void OpenLadder();              // the home scene's page; out of a level, if one is open
void ShowPopupOnDevelopment();  // the notice alone
