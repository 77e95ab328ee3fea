#include "characters/inventory/avatars/AvatarItem.h"

#include "backend/AssetBundleManager.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "characters/Wardrobe.h"
#include "characters/inventory/UIPanelInventory.h"
#include "characters/inventory/avatars/PanelInventoryAvatar.h"
#include "platform/text/Format.h"
#include "story/screens/FetchPicture.h"
#include "ui/framework/UIManager.h"
#include "ui/menus/status/UIStatus.h"

REGISTER_CLASS(AvatarItem)

void AvatarItem::Awake() {
    setBtn->OnClick += {this, &AvatarItem::ClickSetBtn};
    avatarBtn->OnClick += {this, &AvatarItem::ClickAvatarBtn};
}

void AvatarItem::Init(PanelInventoryAvatar& owner, CharExpression* shown) {
    panel = &owner;
    expression = shown;
    ID = shown ? shown->ID() : "";
    avatarContainer->SetActive(shown);
    changeAvatar->SetActive(!shown);
    if (!shown) return ShowLabel("ButtonExpression_ChangeAvatar", false);

    imageBackground->sprite = G::AssetBundle()->GetSprite(PortraitFrameOf(shown->CurrencyType()));
    ShowCircle(imageSelected, shown->Character());
    ShowPortraitOrLock(imageCharacter, shown);
    UpdateNotificationIsNew();
    SetBtnLabel();
}

void AvatarItem::UpdateNotificationIsNew() {
    iconNew->SetActive(expression->IsNew());
}

// ---- Its button

void AvatarItem::SetBtnLabel() {
    bool isWorn = IsWorn(*expression);
    imageSelected->SetEnabled(isWorn);
    if (!expression->Bought()) return ShowPrice();
    ShowLabel(isWorn ? "ButtonExpression_Selected" : "ButtonExpression_Unselected", isWorn);
}

void AvatarItem::ShowLabel(const std::string& key, bool isSelected) {
    textButton->SetText(key);
    textButton->object->SetActive(true);
    textPrice->object->SetActive(false);
    currencyImage->object->SetActive(false);

    auto normal = SpriteOfStory("buttonAvatar-"), selected = SpriteOfStory("buttonAvatarWorn-");
    auto shown = isSelected ? selected : normal;
    setBtn->GetComponent<Image>()->sprite = shown;
    setBtn->sprites = {.highlighted = shown, .pressed = selected, .disabled = shown};
}

void AvatarItem::ShowPrice() {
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
    if (!expression) return G::UI()->ChangeState(StateMenu::characterGallery);

    expression->Save().IsNew = false;
    UpdateNotificationIsNew();
    if (expression->Bought())
        Wear(*expression, {this, &AvatarItem::OnWorn});
    else if (G::Character().BuyExpression(ID))
        SetBtnLabel();
}

void AvatarItem::OnWorn() {
    panel->RefreshSelectedStatus();
    LeaveGallery();
}

void AvatarItem::ClickAvatarBtn() {
    if (G::UI()->IsBlocked() || !expression) return;
    expression->FetchSprite({this, [this](std::shared_ptr<Sprite> picture) {
                                 if (!picture) return;
                                 expression->Save().IsNew = false;
                                 UpdateNotificationIsNew();
                                 panel->refreshNotifBadge();
                                 G::StatusBar()->panelInventory->PreviewExpression(picture);
                             }});
}
