/*
 * Describes a popup as text for logs, and passes notices and questions on to the queue.
 */
#include "ui/popups/PopupData.h"

#include "core/engine/CDebug.h"
#include "ui/popups/UIPopupManager.h"

std::string PopupData::ToText() const {
    return "PopupData #######\nType : " + EnumName(type) + "\nTitle : " + sTitle +
           "\nDescription : " + sDescription;
}

void UIPopupManager::AddPopup(PopupData data) {
    CDebug::Log("[UIPopupManager] add popup ", data.Id);
    // Throws before anything is queued, so a caller that forgets the type finds out at once.
    if (data.type == PopupType::None) throw std::invalid_argument("Popup type cannot be none!");

    CDebug::Log("Popup '", data.Id, "' added...");
    // Both types share one popup class, which gets the whole PopupData as its only argument.
    bool isNotice = data.type == PopupType::Notification || data.type == PopupType::Confirmation;
    if (isNotice) AddToPriorityPopup("UIPopupConfirmation", {}, {std::move(data)});
}
