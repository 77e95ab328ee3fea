/*
 * Connects the popup's buttons to their handlers at the start. InitMainPanel closes the page on
 * top before showing the popup, so that it opens on the track.
 */
#include "economy/rewards/UIPopupGoldenTicket.h"

REGISTER_CLASS(UIPopupGoldenTicket)

void UIPopupGoldenTicket::Start() {
    Super::Start();
    mainCloseButton->OnClick += {this, &UIPopupGoldenTicket::Hide};
    activateButton->OnClick += {this, &UIPopupGoldenTicket::OnClickActivateButton};
    activateCloseButton->OnClick += {this, &UIPopupGoldenTicket::OnClickActivateCloseButton};
    activateBuyButton->OnClick += {this, &UIPopupGoldenTicket::OnClickActivateBuyButton};
}

void UIPopupGoldenTicket::InitMainPanel() {
    activatePanel->SetActive(false);
    Show();
}
