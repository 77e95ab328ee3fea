/*
 * Changes the player's avatar once a picture has arrived, and leads out of the gallery afterwards.
 * Since pictures may load asynchronously, the last portrait asked for is remembered across calls.
 */
#include "characters/AvatarSelection.h"

#include "characters/CharExpression.h"
#include "characters/cards/UIPopupCharacterCard.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"

bool IsSelectedAvatar(const CharExpression& portrait) {
    const CharExpression* avatar = G::Player().Avatar();
    return avatar && avatar->ID() == portrait.ID();
}

static Ref<CharExpression> latestChoice;

void SelectAvatar(CharExpression& portrait, Action onSelected) {
    latestChoice = &portrait;
    portrait.FetchSprite({&portrait, [&portrait, onSelected](std::shared_ptr<Sprite> picture) {
                              // Choosing A and then B before A's picture arrives drops A,
                              // whichever loads first.
                              if (latestChoice != &portrait) return;
                              // Tested on arrival, not when asked, because the answers may change
                              // during the load.
                              if (!picture || !portrait.Bought() || IsSelectedAvatar(portrait)) return;
                              G::Player().ChangeAvatar(portrait);
                              G::UI()->UpdatePanelStatusPlayer();
                              onSelected();
                          }});
}

void LeaveGallery() {
    if (G::UI()->currentStateMenu != StateMenu::characterGallery) return;
    if (auto card = G::Popup()->Popup<UIPopupCharacterCard>()) card->Hide();
    G::UI()->ChangeState(StateMenu::home);
}
