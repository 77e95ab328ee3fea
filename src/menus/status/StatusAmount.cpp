/*
 * Shows what AmountInPurse gives for one currency, following the currency engine from OnEnable to
 * OnDisable. Notices of other currencies are dropped; the rest update the number, tint the label
 * and let the icon beat until nothing is missing any more.
 */
#include "menus/status/StatusAmount.h"

#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/Purse.h"
#include "platform/text/Format.h"

REGISTER_CLASS(StatusAmount)

static constexpr Color risingColor = {1, 0.85f, 0.54f, 1}, fallingColor = {1, 0.7f, 0.73f, 1};

void StatusAmount::OnEnable() {
    G::Currency().OnCurrencyChanged += {this, &StatusAmount::OnCurrencyChanged};
    UpdateUI();
}

void StatusAmount::OnDisable() {
    G::Currency().OnCurrencyChanged -= {this, &StatusAmount::OnCurrencyChanged};
    // Disabled in the middle of a change, the label would otherwise keep its tint and the icon its
    // size.
    Rest();
}

void StatusAmount::UpdateUI() {
    if (!G::Player().Initialized()) return;
    label->SetText(FormatNumber(AmountInPurse(currency), format));
}

void StatusAmount::OnCurrencyChanged(double, double missing, CurrencyType type) {
    if (type != currency) return;
    UpdateUI();
    if (missing == 0) return Rest();
    // The sign tells the direction: 50 still missing gives risingColor, -50 gives fallingColor.
    label->color = missing > 0 ? risingColor : fallingColor;
    if (!beat) beat = Sequence().Append(ScaleTo(icon, 1.16f, 0.1_s)).Append(ScaleTo(icon, 1, 0.25_s));
}

void StatusAmount::Rest() {
    beat.Complete();
    label->color = Color::White;
}
