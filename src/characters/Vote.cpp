#include "characters/Vote.h"

#include "ui/localization/LocalizationManager.h"

std::string Vote::Name() const {
    return G::Localization().GetValue(row->Name);
}
