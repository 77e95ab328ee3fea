#pragma once

#include <string>

#include "platform/base/Callback.h"

class Chapter;
class UIPopupManager;
enum class PanelMenuType;

// For buttons that lead to a popup: opens it, or says politely that it is not there yet.
//
//     OpenDoor("UIPanelInventoryNew", &UIPopupManager::ShowInventoryNewPanel);
void OpenDoor(const std::string& popupName, const Action& open);
void OpenDoor(const std::string& popupName, void (UIPopupManager::*open)());
bool HasPopup(const std::string& popupName);
void OpenNews();
void ShowPopupOnDevelopment();  // the notice alone

void GoToPage(PanelMenuType page);                // of the home scene, if that is open
void OpenLadder();                                // also out of a level
void GoOnIn(const Chapter* chapter);              // to its story or its levels, whichever was chosen last
const char* NameOfWayOn(const Chapter& chapter);  // for the button that does so
