/*
 * Adds sharing to the large view: a press hands the picture and a localized line to the social
 * service.
 */
#include "characters/portraits/PreviewExpression.h"

#include "accounts/ThirdPartyManager.h"
#include "platform/data/LocalizedString.h"

REGISTER_CLASS(PreviewExpression)

void PreviewExpression::Awake() {
    Super::Awake();
    testBtn->OnClick += {this, &PreviewExpression::ClickTestBtn};
}

void PreviewExpression::ClickTestBtn() {
    // Nothing is shared during the closing zoom.
    if (!AcceptsInput()) return;
    LocalizedString text("String-Portraits", "Lets Play Thornwake!");
    G::ThirdParty()->ShareSocial.ShareImageWithText(" ", *avatar, text.Fetch().text);
}
