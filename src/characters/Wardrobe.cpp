/*
 * Puts a bought portrait on as the player's avatar once its picture has arrived, and leads out of
 * the character gallery. The requests share one static, wanted, so that of several pending fetches
 * only the portrait asked for last can take effect.
 */
#include "characters/Wardrobe.h"

#include "characters/CharExpression.h"
#include "characters/cards/UIPopupCharacterCard.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"

bool IsWorn(const CharExpression& portrait) {
    const CharExpression* worn = G::Player().Avatar();
    return worn && worn->ID() == portrait.ID();
}

static Ref<CharExpression> wanted;

void Wear(CharExpression& portrait, Action onWorn) {
    wanted = &portrait;
    portrait.FetchSprite({&portrait, [&portrait, onWorn](std::shared_ptr<Sprite> picture) {
                              if (wanted != &portrait) return;  // the player has chosen another one since
                              // Checked on arrival and not at the press, as things may have
                              // changed during the fetch. If it stops here, onWorn is not called.
                              if (!picture || !portrait.Bought() || IsWorn(portrait)) return;
                              G::Player().ChangeAvatar(portrait);
                              G::UI()->UpdatePanelStatusPlayer();
                              onWorn();
                          }});
}

void LeaveGallery() {
    if (G::UI()->currentStateMenu != StateMenu::characterGallery) return;
    if (auto card = G::Popup()->Popup<UIPopupCharacterCard>()) card->Hide();
    G::UI()->ChangeState(StateMenu::home);
}
