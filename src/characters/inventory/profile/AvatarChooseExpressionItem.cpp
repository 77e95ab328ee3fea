/*
 * Shows one portrait in one of four states, and lets the player set it as the avatar or buy it.
 * Init stores the popup and the portrait, applies a possible overload to the portrait's data, and
 * then picks the state. A purchase updates this tile alone, while a new avatar concerns the whole
 * grid.
 */
#include "characters/inventory/profile/AvatarChooseExpressionItem.h"

#include "backend/GameDBEngine.h"
#include "characters/AvatarSelection.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "characters/inventory/profile/PanelInventoryChooseAvatar.h"
#include "core/records/db/GameDB.h"
#include "menus/UIManager.h"
#include "platform/text/Format.h"
#include "story/managers/ChapterManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(AvatarChooseExpressionItem)

void AvatarChooseExpressionItem::Awake() {
    setAsAvatarButton->OnClick += {this, &AvatarChooseExpressionItem::OnClickSetAvatar};
    buyExpressionButton->OnClick += {this, &AvatarChooseExpressionItem::OnClickBuyAvatar};
}

void AvatarChooseExpressionItem::Init(PanelInventoryChooseAvatar* parent, CharExpression& expression) {
    _panelInventoryChooseAvatar = parent;
    _expression = &expression;
    ShowCircle(charTypeImage, expression.Character());
    ShowPortrait(charImage, &expression);
    // Must come before the state is chosen, since the overload may change the chapter and the
    // price that it depends on.
    ApplyOverload();
    UpdateButtonState();
}

// Here some portraits open earlier, or cost something else.
void AvatarChooseExpressionItem::ApplyOverload() {
    auto overload =
        FindRow(G::GameDB().DB->ExpressionOverloads, &ExpressionOverloadsDB::Id, _expression->AssetName());
    if (!overload) return;
    // A reference to the portrait's own row, so the change outlasts this tile. Applying it again
    // writes the same values.
    ExpressionDB& row = _expression->Row();
    if (overload->UnlockChapterId > 0) row.ChapterId = overload->UnlockChapterId;
    // The currency changes only together with the price. An overload with UnlockChapterId 7 and
    // Price 0 moves the portrait to chapter 7 and leaves price and currency alone.
    if (overload->Price <= 0) return;
    row.Price = overload->Price;
    row.CurrencyType = overload->CurrencyType;
}

void AvatarChooseExpressionItem::UpdateButtonState() {
    const Chapter* chapter = G::Chapter().GetChapter(_expression->ChapterID());
    // The order of these tests matters. The present avatar wins over being bought, and a bought
    // portrait stays usable whatever its chapter says. Only then does the chapter decide between a
    // price and a lock; a chapter that isn't found means locked.
    if (IsSelectedAvatar(*_expression)) return ShowOnly(currentAvatarGO);
    if (_expression->Bought()) return ShowOnly(setAsAvatarButton->object);
    if (chapter && chapter->Completed()) return ShowPrice();
    ShowUnlockAt(chapter);
}

// Shows one of the four looks and hides the other three. Any other object would hide all four.
void AvatarChooseExpressionItem::ShowOnly(const SceneObject* look) {
    for (SceneObject* each :
         {currentAvatarGO.Get(), setAsAvatarButton->object, unlockAtGO.Get(), buyExpressionButton->object})
        each->SetActive(each == look);
    // Both looks of an owned portrait are in colour; for sale or locked, it is grey.
    bool isOwned = look == currentAvatarGO || look == setAsAvatarButton->object;
    charImage->material = charTypeImage->material = isOwned ? nullptr : G::UI()->materialGrayScale;
}

void AvatarChooseExpressionItem::ShowPrice() {
    G::TableLocalization()->SetStringFormat(
        buyingPriceText,
        {"String-Panel-Inventory", "Buy_character", {FormatNumber(_expression->Price(), "n0")}});
    // Any currency but Money gets the other icon.
    bool isCash = _expression->CurrencyType() == CurrencyType::Money;
    cashIconGO->SetActive(isCash);
    vivuzivIconGO->SetActive(!isCash);
    ShowOnly(buyExpressionButton->object);
}

// No chapter to name when the portrait belongs to none.
void AvatarChooseExpressionItem::ShowUnlockAt(const Chapter* chapter) {
    if (chapter)
        G::TableLocalization()->SetStringFormat(
            unlockAtText,
            {"String-Panel-Inventory", "Unlock in Chapter", {G::UI()->GetChapterNumber(*chapter)}});
    else
        unlockAtText->SetText("");
    ShowOnly(unlockAtGO);
}

// ---- What the player presses, also while a tutorial runs

void AvatarChooseExpressionItem::OnClickSetAvatar() {
    // A press does nothing while the popup isn't active.
    if (!_panelInventoryChooseAvatar->isActive) return;
    // The callback refreshes the whole grid, because the former avatar's tile has to change along
    // with this one.
    SelectAvatar(*_expression,
                 {_panelInventoryChooseAvatar.Get(), &PanelInventoryChooseAvatar::UpdateAllAvatarStateItems});
}

void AvatarChooseExpressionItem::OnClickBuyAvatar() {
    if (!_panelInventoryChooseAvatar->isActive) return;
    // When the purchase doesn't succeed, the tile keeps showing its price.
    if (G::Character().BuyExpression(_expression->ID())) UpdateButtonState();
}
