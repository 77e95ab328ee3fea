/*
 * Holds the analytics events back until the privacy question is settled. Start hides the panel,
 * makes the tracking manager wait and starts CheckPrivacy, which shows the panel once the player's
 * data is there, if an answer is still due. The buttons or an answer found in the save end the
 * waiting.
 */
#include "accounts/UIPanelPrivacy.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "economy/player/PlayerManager.h"

REGISTER_CLASS(UIPanelPrivacy)

void UIPanelPrivacy::Start() {
    PrivacyContainer->SetActive(false);
    G::Tracking()->WaitForAgreement();
    StartRoutine(CheckPrivacy());
}

Routine UIPanelPrivacy::CheckPrivacy() {
    while (!G::Player().Initialized()) co_await NextFrame();
    if (G::Player().PrivacyAgreementAccepted() || !G::Player().ShowPrivacyAgreement()) {
        G::Tracking()->OnAgreementAnswered(true);
        object->SetActive(false);
        co_return;
    }
    AcceptButton->OnClick += {this, &UIPanelPrivacy::AcceptPressed};
    QuitButton->OnClick += {this, &UIPanelPrivacy::QuitPressed};
    PrivacyText->SetText(G::Player().PrivacyAgreement());
    PrivacyContainer->SetActive(true);
    // A save that arrives from the cloud may bring the answer along.
    while (!G::Player().PrivacyAgreementAccepted()) co_await NextFrame();
    // After AcceptPressed this finds an empty list and sends nothing twice.
    G::Tracking()->OnAgreementAnswered(true);
    object->SetActive(false);
}

void UIPanelPrivacy::AcceptPressed() {
    // CheckPrivacy watches this flag to end its loop.
    G::Player().Save().PrivacyAgreementAccepted = true;
    // Answered before the next call, so what has waited is sent ahead of the funnel event.
    G::Tracking()->OnAgreementAnswered(true);
    G::Tracking()->DoTrackOnce("funnel__02_privacy_policy_accepted");
    UnbindButtons();
    object->SetActive(false);
}

void UIPanelPrivacy::QuitPressed() {
    G::Tracking()->OnAgreementAnswered(false);
    G::Tracking()->DoTrackOnce("funnel__02_privacy_policy_rejected");
    UnbindButtons();
    G::ThirdParty()->Native.QuitApplication();
}

void UIPanelPrivacy::UnbindButtons() {
    AcceptButton->OnClick -= {this, &UIPanelPrivacy::AcceptPressed};
    QuitButton->OnClick -= {this, &UIPanelPrivacy::QuitPressed};
}
