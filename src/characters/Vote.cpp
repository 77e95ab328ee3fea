#include "characters/Vote.h"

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

std::string Vote::ToText() const {
    return "VoteDB : " + ::ToText(*row);
}

// ---- A time in which votes are counted together

static std::optional<DateTime> ReadTime(const std::string& text) {
    return DateTime::Parse(text, "yyyyMMdd HH:mm:ss");
}

std::string VotingPeriode::Name() const {
    return G::Localization().GetValue(row->Name);
}

DateTime VotingPeriode::StartTime() const {
    return ReadTime(row->StartTime).value_or(DateTime());
}

DateTime VotingPeriode::EndTime() const {
    return ReadTime(row->EndTime).value_or(DateTime());
}

bool VotingPeriode::IsReadable() const {
    return ReadTime(row->StartTime) && ReadTime(row->EndTime);
}

bool VotingPeriode::IsActive(DateTime time) const {
    return IsReadable() && StartTime() <= time && time <= EndTime();
}

std::string VotingPeriode::ToText() const {
    return "VotingPeriodeDB : " + ::ToText(*row);
}
