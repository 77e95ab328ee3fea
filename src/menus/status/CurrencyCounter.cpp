/*
 * Keeps a label on the displayed balance of one currency and marks it while the count is under
 * way. A notice for that currency refreshes the number; a missing amount other than zero brings
 * colour and beat, and zero brings Rest.
 */
#include "menus/status/CurrencyCounter.h"

#include "economy/player/CurrencyBalance.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/text/Format.h"

REGISTER_CLASS(CurrencyCounter)

static constexpr Color risingColor = {1, 0.85f, 0.54f, 1}, fallingColor = {1, 0.7f, 0.73f, 1};

void CurrencyCounter::OnEnable() {
    G::Currency().OnCurrencyChanged += {this, &CurrencyCounter::OnCurrencyChanged};
    UpdateUI();
}

void CurrencyCounter::OnDisable() {
    G::Currency().OnCurrencyChanged -= {this, &CurrencyCounter::OnCurrencyChanged};
    // Once unsubscribed, the closing notice with nothing missing does not arrive, so the look is
    // reset here.
    Rest();
}

void CurrencyCounter::UpdateUI() {
    if (!G::Player().Initialized()) return;
    label->SetText(FormatNumber(DisplayedBalance(currency), format));
}

void CurrencyCounter::OnCurrencyChanged(double, double missing, CurrencyType type) {
    if (type != currency) return;
    UpdateUI();
    if (missing == 0) return Rest();
    label->color = missing > 0 ? risingColor : fallingColor;
    // A beat takes 0.35 s, and notices during it must not start another on the same icon.
    if (!beat) beat = Sequence().Append(ScaleTo(icon, 1.16f, 0.1_s)).Append(ScaleTo(icon, 1, 0.25_s));
}

void CurrencyCounter::Rest() {
    // Completing instead of killing leaves the icon at scale 1, the end of the beat.
    beat.Complete();
    label->color = Color::White;
}
