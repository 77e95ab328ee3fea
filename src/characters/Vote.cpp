/*
 * Reads awards and voting periods from their database rows, and tells whether a time falls into a
 * period.
 */
#include "characters/Vote.h"

#include "core/util/TimeUtil.h"
#include "ui/localization/LocalizationManager.h"

// ---- An award

std::string Vote::Name() const {
    return G::Localization().GetValue(row->Name);
}

std::string Vote::Title() const {
    return G::Localization().GetValue(row->Title);
}

std::string Vote::Description() const {
    return G::Localization().GetValue(row->Description);
}

std::string Vote::ToString() const {
    return "VoteDB : " + ::ToString(*row);
}

// ---- A time in which votes are counted together

std::string VotingPeriode::Name() const {
    return G::Localization().GetValue(row->Name);
}

DateTime VotingPeriode::StartTime() const {
    // An unreadable text gives a default DateTime, which looks like any other; ask IsReadable to
    // tell them apart.
    return TimeUtil::ReadDateTime(row->StartTime).value_or(DateTime());
}

DateTime VotingPeriode::EndTime() const {
    return TimeUtil::ReadDateTime(row->EndTime).value_or(DateTime());
}

bool VotingPeriode::IsReadable() const {
    return TimeUtil::ReadDateTime(row->StartTime) && TimeUtil::ReadDateTime(row->EndTime);
}

bool VotingPeriode::IsActive(DateTime time) const {
    // Without the first test, two unreadable ends would match a default DateTime. A period from
    // 10:00 to 12:00 includes 12:00 itself.
    return IsReadable() && StartTime() <= time && time <= EndTime();
}

std::string VotingPeriode::ToString() const {
    return "VotingPeriodeDB : " + ::ToString(*row);
}
