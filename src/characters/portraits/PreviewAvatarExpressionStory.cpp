/*
 * Shows a portrait from the story with at most one of two buttons, to buy it or to make it the
 * avatar. Show looks up the expression and chooses the button. Buying asks in a popup first and,
 * on success, swaps the buy button for the set button; setting hides that one and shows a banner.
 * Both buttons act on `expression` and do nothing while it is null.
 */
#include "characters/portraits/PreviewAvatarExpressionStory.h"

#include "backend/AssetBundleManager.h"
#include "characters/AvatarSelection.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/Format.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(PreviewAvatarExpressionStory)

void PreviewAvatarExpressionStory::Awake() {
    Super::Awake();
    buttonCharacterBuy->OnClick += {this, &PreviewAvatarExpressionStory::ButtonCharacterBuyPressed};
    buttonCharacterSet->OnClick += {this, &PreviewAvatarExpressionStory::ButtonCharacterSetPressed};
}

void PreviewAvatarExpressionStory::Show(std::shared_ptr<Sprite> expressionSprite, int id) {
    // Checked here as well as in the base class, since the sprite's name is read below.
    if (!expressionSprite) return;
    characterID = id;
    object->SetAsLastSibling();  // or the story's way out would lie above it
    Super::Show(expressionSprite);
    // Both are hidden first, because the view may still have the last portrait's buttons and some
    // paths below return early.
    buttonCharacterBuy->object->SetActive(false);
    buttonCharacterSet->object->SetActive(false);

    G::TableLocalization()->SetStringFormat(
        textCharacterBuy, {"String-UI-Popup", "UIPopupNotEnoughCurrency_GoToShopButton", {""}});

    // The sprite's name is the key. If no expression has it as asset name, the picture stays open
    // without buttons.
    expression = G::Character().GetExpressionByAssetName(expressionSprite->name);
    if (!expression) {
        if (CDebug::IsUsingDebugLog())
            CDebug::LogError("[PreviewAvatarExpressionStory] Expression is null ", expressionSprite->name);
        return;
    }
    CurrencyType currency = expression->CurrencyType();
    imageBackground->sprite = G::AssetBundle()->GetSprite(PortraitFrameOf(currency));
    if (expression->Bought()) {
        // Neither button shows if the player has no avatar or this portrait already is it.
        buttonCharacterSet->object->SetActive(G::Player().Avatar() && !IsSelectedAvatar(*expression));
        return;
    }
    iconPrice->sprite = G::UI()->GetSpriteCurrency(currency);
    textPrice->SetText("x" + FormatNumber(expression->Price(), "n0"));
    buttonCharacterBuy->object->SetActive(true);
}

void PreviewAvatarExpressionStory::ButtonCharacterBuyPressed() {
    if (!AcceptsInput() || !expression) return;
    // The popup may have to wait in the queue, and the player look at somebody else meanwhile.
    Action buy(this, [this, wanted = expression] { BuyExpression(wanted); });
    G::Popup()->AddPopup({.type = PopupType::Confirmation,
                          .sDescription = "UIPopupCharCustom_AreYouSureBuyExpression",
                          .sOptionYES = "TextYes",
                          .sOptionNO = "TextNo",
                          .callbackAccept = Action::Named("buy " + expression->ID(), buy)});
}

void PreviewAvatarExpressionStory::BuyExpression(Ref<CharExpression> wanted) {
    // The purchase comes before the last comparison, so it goes through even if another portrait
    // is shown by now. In that case the buttons stay as they are, since they belong to the other
    // one.
    if (!wanted || !G::Character().BuyExpression(wanted->ID()) || wanted != expression) return;
    buttonCharacterBuy->object->SetActive(false);
    buttonCharacterSet->object->SetActive(true);
}

void PreviewAvatarExpressionStory::ButtonCharacterSetPressed() {
    if (AcceptsInput() && expression)
        SelectAvatar(*expression, {this, &PreviewAvatarExpressionStory::OnAvatarSelected});
}

void PreviewAvatarExpressionStory::OnAvatarSelected() {
    buttonCharacterSet->object->SetActive(false);
    G::Popup()->ShowNotificationBanner("String-UI-Popup", "UIPopupCharCustom_SuccessDesc");
}
