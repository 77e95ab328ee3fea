#include "characters/AvatarSelection.h"

#include "characters/CharExpression.h"
#include "characters/cards/UIPopupCharacterCard.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"

bool IsSelectedAvatar(const CharExpression& portrait) {
    const CharExpression* worn = G::Player().Avatar();
    return worn && worn->ID() == portrait.ID();
}

static Ref<CharExpression> wanted;

void SelectAvatar(CharExpression& portrait, Action onSelected) {
    wanted = &portrait;
    portrait.FetchSprite({&portrait, [&portrait, onSelected](std::shared_ptr<Sprite> picture) {
                              if (wanted != &portrait) return;  // the player has chosen another one since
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
