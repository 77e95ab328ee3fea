/*
 * Fills the level-up popup with portrait, rewards, localized labels and the level, then opens it.
 * The base class's Show comes last, so the content is set before the popup opens. DescribeMethods
 * also offers Show by name, with the level as its argument.
 */
#include "economy/player/UIPopupLevelUp.h"

#include "characters/CharExpression.h"
#include "characters/Character.h"
#include "characters/CharacterPictures.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "platform/ui/SpriteInto.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(UIPopupLevelUp)

void UIPopupLevelUp::DescribeMethods(MethodList& list) {
    list.Add("Show", With<int>(&UIPopupLevelUp::Show));
}

void UIPopupLevelUp::Awake() {
    Super::Awake();
    confirmButton->OnClick += {this, &UIPopupLevelUp::Hide};
}

void UIPopupLevelUp::Show(int level) {
    ShowAvatar();
    rewards->Show(level);
    topLevelUpText->SetText(G::Localization().GetValue("UIPopupLevelUp_LevelUpText"));
    lvText->SetText(G::Localization().GetValue("UIPopupLevelUp_LvText"));
    confrimText->SetText(G::Localization().GetValue("UIPopupLevelUp_ConfirmText"));
    levelText->SetText(ToString(level));
    // Must follow SetText, because the preferred width depends on the digits: 10 usually needs
    // more room than 9.
    levelRT->SetWidth(levelText->PreferredWidth());
    UIPopup::Show();
}

void UIPopupLevelUp::ShowAvatar() {
    const SpriteAtlas& atlas = *G::UI()->atlasUI;
    // Set first, so that the default picture stands when the player has no avatar.
    charImage->sprite = atlas.GetSprite("icon_default_character");
    CharExpression* avatar = G::Player().Avatar();
    if (!avatar) return;

    avatar->FetchSprite(SpriteInto(charImage));
    // An avatar without a character leaves the circle as it is.
    if (const Character* character = avatar->Character())
        charCircle->sprite = atlas.GetSprite(CircleOf(character->Type()));
}
