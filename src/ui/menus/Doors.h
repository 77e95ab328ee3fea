#pragma once

#include <string>

#include "platform/base/Callback.h"

// For buttons that lead to a popup: opens it, or says politely that it is not there yet.
//
//     OpenDoor("UIPanelMap", [] { G::Popup()->ShowMapPanel(); });
void OpenDoor(const std::string& popupName, const Action& open);
void ShowPopupOnDevelopment();  // the notice alone
