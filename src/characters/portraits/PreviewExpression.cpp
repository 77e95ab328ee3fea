#include "characters/portraits/PreviewExpression.h"

#include "accounts/ThirdPartyManager.h"

REGISTER_CLASS(PreviewExpression)

void PreviewExpression::Awake() {
    Super::Awake();
    testBtn->OnClick += {this, &PreviewExpression::ClickTestBtn};
}

void PreviewExpression::ClickTestBtn() {
    if (MayAnswer()) G::ThirdParty()->ShareSocial.ShareImageWithText(" ", *avatar, "Lets Play Thornwake!");
}
