/*
 * Wires the popup's one button: an accepted press first marks the like in the player's save, then
 * opens the page.
 */
#include "accounts/invites/UIPopupFacebookLike.h"

#include "accounts/news/NewsManager.h"
#include "economy/player/PlayerManager.h"

REGISTER_CLASS(UIPopupFacebookLike)

void UIPopupFacebookLike::Awake() {
    Super::Awake();
    goToButton->OnClick += {this, &UIPopupFacebookLike::OnClickGoTo};
}

void UIPopupFacebookLike::OnClickGoTo() {
    if (!AcceptsInput()) return;
    G::Player().Save().HasLikedFacebook = true;
    G::News().GotoFacebookPage();
}
