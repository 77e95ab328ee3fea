/*
 * Offers the vote tickets and buys them. Everything goes by position: button i, offer i and ticket
 * ID i + 1 belong together. RefreshShopVoteTicket draws all offers and notes the discounts and
 * counts it has shown; Update compares these with the present ones each frame and redraws only
 * what differs. A press goes through the confirmation popup, if one is wanted, to
 * UI_ConfirmBuyVoteTicket, where the purchase is made.
 */
#include "characters/awards/AwardTicketShop.h"

#include <algorithm>

#include "audio/SoundManager.h"
#include "backend/AssetBundleManager.h"
#include "characters/VotingManager.h"
#include "characters/awards/UICharacterAward.h"
#include "economy/shop/GameItemManager.h"
#include "economy/shop/UIPopupConfirmationBuyItem.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/Format.h"
#include "platform/ui/SpriteInto.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(AwardTicketShop)

static int OwnedTickets(size_t index) {
    // The first position is ticket 1. A ticket that does not exist counts as none owned.
    const VotingTicket* ticket = G::Voting().GetVotingTicket(int(index) + 1);
    return ticket ? ticket->NumOfTicket() : 0;
}

void AwardTicketShop::Awake() {
    screen = object->GetComponentInParents<UICharacterAward>();
    for (size_t i = 0; i < buttonsBuy.size(); ++i)
        buttonsBuy[i]->OnClick += {this, [this, i] { UI_PressedBuyVoteTicket(int(i)); }};
}

// ---- The offers

std::vector<GameItem*> AwardTicketShop::Offers() {
    return G::GameItem().GetGameItemByRewardType(RewardType::VotingTicket);
}

void AwardTicketShop::RefreshShopVoteTicket() {
    std::vector<GameItem*> offers = Offers();
    // Sized before the loop, as ShowPrice and ShowOwned write into these lists by position.
    shownOwned.assign(buttonsBuy.size(), 0);
    shownDiscounts.assign(buttonsBuy.size(), nullptr);
    for (size_t i = 0; i < buttonsBuy.size(); ++i) {
        // The parent holds the whole offer, so all of it disappears when there are fewer offers
        // than buttons: with four buttons and three offers the fourth is hidden.
        buttonsBuy[i]->object->Parent()->SetActive(i < offers.size());
        if (i < offers.size()) ShowOffer(i, *offers[i]);
    }
}

void AwardTicketShop::ShowOffer(size_t i, GameItem& offer) {
    arrayTextShopVoteTicketName[i]->SetText(offer.Name());
    arrayTextShopVoteTicketDescription[i]->SetText(offer.Description());
    G::AssetBundle()->FetchSpriteAsync(G::UI()->GetFilenameByStory(offer.ImageName()),
                                       SpriteInto(arraySpriteShopVoteTicket[i]));
    ShowPrice(i, offer);
    ShowOwned(i);
}

void AwardTicketShop::ShowPrice(size_t i, const GameItem& offer) {
    // The same discount sets the price and the label, so the two agree, and it is noted for Update
    // to compare with.
    const GameItemDiscount* discount = shownDiscounts[i] = offer.GetCurrentDiscount();
    Price price = offer.PriceAt(discount);
    arrayTextShopVoteTicketPrice[i]->SetText(FormatNumber(price.Value, "n0"));
    arrayIconShopVoteTicketPrice[i]->sprite = G::UI()->GetSpriteCurrency(price.CurrencyType);
    arrayTextShopVoteTicketDiscount[i]->SetText(discount ? discount->Name() : "");
    arrayTextShopVoteTicketDiscount[i]->object->Parent()->SetActive(discount);
}

void AwardTicketShop::ShowOwned(size_t i) {
    shownOwned[i] = OwnedTickets(i);
    G::TableLocalization()->SetStringFormat(
        arrayTextShopVoteTicketRemaining[i],
        {"String-Ballot", "UICharacterAward_Owned", {FormatNumber(shownOwned[i], "n0")}});
}

// Tickets arrive with their payment, some frames after the purchase. A discount can begin or end meanwhile.
void AwardTicketShop::Update() {
    // Until the shop has been drawn once, both noted lists are empty and neither loop does
    // anything.
    std::vector<GameItem*> offers = Offers();
    for (size_t i = 0; i < std::min(offers.size(), shownDiscounts.size()); ++i)
        if (offers[i]->GetCurrentDiscount() != shownDiscounts[i]) ShowPrice(i, *offers[i]);
    for (size_t i = 0; i < shownOwned.size(); ++i) {
        if (shownOwned[i] == OwnedTickets(i)) continue;
        // Notes the new count as well, so the text shakes once for each change and not in every
        // frame.
        ShowOwned(i);
        PunchScale(arrayTextShopVoteTicketRemaining[i]->object, {0.3f, 0.3f, 0}, 0.35_s, 3);
    }
}

// ---- Buying

void AwardTicketShop::UI_PressedBuyVoteTicket(int index) {
    std::vector<GameItem*> offers = Offers();
    // The offers are fetched anew at the press, so the position has to be checked against the
    // present list.
    if (!screen->AcceptsInput() || size_t(index) >= offers.size()) return;
    Ref<GameItem> offer = offers[size_t(index)];
    if (!UIPopupConfirmationBuyItem::IsWantedFor(RewardType::VotingTicket))
        return UI_ConfirmBuyVoteTicket(offer);
    // The popup may stay open for a while. The offer is held by a Ref and tested again before it
    // is bought.
    Action buy(this, [this, offer] { UI_ConfirmBuyVoteTicket(offer); });
    G::Popup()->ShowConfirmationBuyItem(offer, Action::Named("buy " + offer->Name(), buy));
}

// A popup says so when there is too little.
void AwardTicketShop::UI_ConfirmBuyVoteTicket(Ref<GameItem> offer) {
    // A failed purchase ends here, without the sound and without redrawing the shop.
    if (!offer || !G::GameItem().BuyGameItem(offer->ID())) return;
    G::Sound()->PlaySFX("SFX/purchase");
    RefreshShopVoteTicket();
}

void AwardTicketShop::UI_PressedBuyVoteTicketClose() {
    if (screen->AcceptsInput()) screen->ChangeState(UICharacterAwardState::SetVote);
}
