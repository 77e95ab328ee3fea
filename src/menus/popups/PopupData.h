#pragma once

#include <optional>

#include "platform/base/Callback.h"
#include "platform/data/LocalizedString.h"
#include "platform/reflect/Enum.h"

ENUM(PopupType, None, Notification, Confirmation, Reward, News)
ENUM(PopupID, UnAssigned, NoInternetError, GuestUserCaution = 3, NewAppVersionAvailable, AdsUnavailable,
     AdsSkipped)

// What a notice says and a confirmation asks. Titles and descriptions are entries of the string tables or
// plain texts; labels are entries only, and without one for the second button there is none.
//
//     PopupData question;
//     question.type = PopupType::Confirmation;
//     question.sTitle = "LeaveStory_Title";
//     question.sOptionYES = "TextYes";
//     question.sOptionNO = "TextNo";
//     question.callbackAccept = {this, &UIDialogue::Leave};
//     G::Popup()->AddPopup(question);
struct PopupData {
    PopupID Id = PopupID::UnAssigned;
    PopupType type = PopupType::None;
    std::string sTitle, sDescription, sOptionYES, sOptionNO;
    // The same with arguments; an entry named by the texts above goes first.
    std::optional<LocalizedString> localizedStringTitle, localizedStringDescription;
    std::optional<LocalizedString> localizedStringOptionAccept, localizedStringOptionCancel;
    Action callbackAccept, callbackCancel;
    // The back key answers like a button, where going on without an answer would do harm.
    enum class BackKey { Closes, Accepts, Cancels } backKey = BackKey::Closes;

    void Reset() { *this = {}; }
    std::string ToString() const;
};
