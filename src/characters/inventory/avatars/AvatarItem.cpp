/*
 * Draws one tile of the avatar grid and handles its button. With a portrait, the button shows a
 * price until it is bought, then whether it is worn; without one, the tile leads to the gallery. A
 * null expression is what tells the two apart after Init. Choosing or previewing a portrait clears
 * its mark as new, and the owning panel updates its badge and tiles.
 */
#include "characters/inventory/avatars/AvatarItem.h"

#include "backend/AssetBundleManager.h"
#include "characters/AvatarSelection.h"
#include "characters/CharacterPictures.h"
#include "characters/inventory/avatars/PanelInventoryAvatar.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/text/Format.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(AvatarItem)

void AvatarItem::Init(PanelInventoryAvatar& owner, CharExpression* portrait) {
    panel = &owner;
    avatarContainer->SetActive(portrait);
    changeAvatar->SetActive(!portrait);
    if (portrait) {
        imageBackground->sprite = G::AssetBundle()->GetSprite(PortraitFrameOf(portrait->CurrencyType()));
        Super::Init(*portrait);
    } else {
        // Init may run again on a tile that held a portrait. Were the old one kept, ClickSetBtn
        // would act on it instead of opening the gallery.
        expression = nullptr;
        ShowLabel("ButtonExpression_ChangeAvatar", false);
    }
}

// ---- Its button

void AvatarItem::SetBtnLabel() {
    // Needs a portrait; the tile for the gallery gets its label straight from Init.
    if (!expression->Bought()) return ShowPrice();
    bool isAvatar = IsSelectedAvatar(*expression);
    ShowLabel(isAvatar ? "ButtonExpression_Selected" : "ButtonExpression_Unselected", isAvatar);
}

void AvatarItem::ShowLabel(const std::string& key, bool isSelected) {
    textButton->SetText(key);
    textButton->object->SetActive(true);
    textPrice->object->SetActive(false);
    currencyImage->object->SetActive(false);

    auto normal = SpriteOfStory("buttonAvatar-"), selected = SpriteOfStory("buttonAvatarWorn-");
    auto shown = isSelected ? selected : normal;
    setBtn->GetComponent<Image>()->sprite = shown;
    // While pressed, the button looks worn, whichever state it is in.
    setBtn->sprites = {.highlighted = shown, .pressed = selected, .disabled = shown};
}

void AvatarItem::ShowPrice() {
    // Called for the button's pictures and to reset the tile. It also shows the label and hides
    // the price, so the lines below must follow it.
    ShowLabel("", false);
    textButton->object->SetActive(false);
    textPrice->object->SetActive(true);
    textPrice->SetText(FormatNumber(expression->Price()));
    bool isVivuziv = expression->CurrencyType() == CurrencyType::Vivuziv;
    currencyImage->object->SetActive(true);
    currencyImage->sprite = SpriteOfStory(isVivuziv ? "iconVivuziv-" : "iconCash-");
}

void AvatarItem::ClickSetBtn() {
    if (G::UI()->IsBlocked()) return;
    // Has to precede ClearNew, which reads the expression.
    if (!expression) return G::UI()->ChangeState(StateMenu::characterGallery);
    ClearNew();
    Super::ClickSetBtn();
}

void AvatarItem::ClearNew() {
    expression->Save().IsNew = false;
    iconNew->SetActive(false);
}

void AvatarItem::OnAvatarSelected() {
    // The whole grid is refreshed, since the tile worn until now has to change its label as well.
    panel->RefreshSelectedStatus();
    LeaveGallery();
}

void AvatarItem::Preview(std::shared_ptr<Sprite> picture) {
    // Comes before the badge, which counts the portraits still marked as new.
    ClearNew();
    panel->refreshNotifBadge();
    G::StatusBar()->PreviewAvatarExpression(std::move(picture));
}
