/*
 * Gives a background its text in the player's language and defines how backgrounds are ordered on
 * the timeline.
 */
#include "story/model/StoryBackground.h"

#include "ui/localization/LocalizationManager.h"

std::string StoryBackground::Description() const {
    return G::Localization().GetValue(row->Description);
}

std::string StoryBackground::ToString() const {
    return "StoryBackground ##########\nStoryBackgroundDB : " + ::ToString(*row);
}

// Orders by year and, within a year, by ID. The difference of the two comparisons gives 1, 0 or
// -1: (1990, 7) against (1990, 3) is 1 - 0 = 1.
int StoryBackgroundComparer::Compare(const StoryBackground& first, const StoryBackground& second) const {
    auto sortKey = [](const StoryBackground& background) {
        return std::pair(background.Year(), background.ID());
    };
    return (sortKey(first) > sortKey(second)) - (sortKey(first) < sortKey(second));
}
