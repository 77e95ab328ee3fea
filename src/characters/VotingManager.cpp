/*
 * Builds the awards, tickets and voting periods from the database, finds the period for a given
 * time, and sells tickets. Dated periods are searched in database order, with the all-time one as
 * the fallback when none is in force. The period on show is kept apart from the active one, so
 * browsing does not change where votes go.
 */
#include "characters/VotingManager.h"

#include "accounts/TrackingManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "core/util/ODateTime.h"
#include "economy/player/PlayerManager.h"
#include "menus/popups/UIPopupManager.h"

REGISTER_CLASS(VotingManager)

VotingManager& G::Voting() {
    return VotingManager::Instance();
}

Engines VotingManager::Dependencies() {
    return {&G::Player()};
}

template <class Model, class Row>
static void Create(const char* name, std::vector<std::unique_ptr<Model>>& models, const Table<Row>& rows) {
    models.clear();
    for (const std::shared_ptr<Row>& row : rows) models.push_back(std::make_unique<Model>(row));
    CDebug::Log(name, "[", models.size(), "] ##############################3\n");
}

void VotingManager::SetUp() {
    GameDB& db = *G::GameDB().DB;
    // Has to run before the models are made from the table, or what it adds would get none.
    db.AddAllPeriode();
    Create("VoteList", Votes, db.Votes);
    Create("VotingTicketList", VotingTickets, db.VotingTickets);
    Create("\n\nVotingPeriodeList", VotingPeriodes, db.VotingPeriodes);
    // Such a period stays in the list and can be found by its ID, but no search by time returns it
    // as being in force.
    for (const auto& period : VotingPeriodes)
        if (!period->IsReadable()) CDebug::LogError("[VotingManager].This is never in force : ", *period);
}

// ---- Finding

Vote* VotingManager::GetVote(int id) const {
    return ListUtil::FindByID(Votes, id);
}

VotingTicket* VotingManager::GetVotingTicket(int id) const {
    return ListUtil::FindByID(VotingTickets, id);
}

VotingPeriode* VotingManager::GetVotingPeriode(int id) const {
    return ListUtil::FindByID(VotingPeriodes, id);
}

VotingPeriode* VotingManager::GetVotingPeriode(DateTime time) const {
    // The all-time period is passed over here, so it cannot hide a dated one. Where two periods
    // share a moment, the earlier in the list wins.
    for (const auto& period : VotingPeriodes)
        if (period->ID() != VotingPeriode::AllTime && period->IsActive(time)) return period.get();
    return GetVotingPeriode(VotingPeriode::AllTime);
}

VotingPeriode* VotingManager::GetPreviousVotingPeriode(DateTime time) const {
    VotingPeriode* former = GetVotingPeriode(VotingPeriode::AllTime);
    const VotingPeriode* present = GetVotingPeriode(time);
    // Outside all dated periods the loop below would run up to the all-time one and return the
    // dated period before it; this returns the all-time one instead.
    if (present == former) return former;
    // Relies on the order of the list. With A, B, C in it, a time in B gives A, while a time in A
    // stops at once and gives the all-time period.
    for (const auto& period : VotingPeriodes) {
        if (period.get() == present) break;
        former = period.get();
    }
    return former;
}

VotingPeriode* VotingManager::GetActivePeriode() const {
    return GetVotingPeriode(ODateTime::Now());
}

VotingPeriode* VotingManager::CurrentVotingPeriode() const {
    // Picked once and then remembered, so it does not move on when another period begins; setting
    // null makes the next call pick again.
    if (!currentVotingPeriode) currentVotingPeriode = GetActivePeriode();
    return currentVotingPeriode;
}

void VotingManager::SetCurrentVotingPeriode(VotingPeriode* period) {
    currentVotingPeriode = period;
}

// ---- Buying

bool VotingManager::BuyVotingTicket(int id, int numOfTicket) {
    VotingTicket* ticket = GetVotingTicket(id);
    // A count below 1 would make the total zero or negative, and a negative one would add
    // currency.
    if (!ticket || numOfTicket < 1) return false;
    // The whole order is checked at once: 4 tickets at 3 need 12, and with 11 none is sold.
    double total = ticket->Price() * numOfTicket;
    bool isShort = G::Player().InsufficientCurrency(ticket->CurrencyType(), total);
    CDebug::Log("Price : ", ticket->Price(), ", num : ", numOfTicket, ", total : ", total,
                ", insufficient : ", isShort);
    if (isShort) {
        G::Popup()->ShowNotEnoughCurrencyPopup(ticket->CurrencyType());
        return false;
    }
    // Tickets and currency both change before the event, so its listeners see the finished
    // purchase.
    ticket->AddTickets(numOfTicket);
    G::Player().AddCurrencyValue(ticket->CurrencyType(), -total);
    G::Tracking()->TrackEventSpendVirtualCurrency(ticket->Name(), ticket->CurrencyType(), total);
    OnBuyTicket(*ticket);
    return true;
}
