#include "story/model/Story.h"

#include "core/engine/G.h"
#include "story/managers/EpisodeManager.h"
#include "ui/localization/LocalizationManager.h"

std::string Story::Name() const {
    return G::Localization().GetValue(row->Name);
}

std::vector<Episode*> Story::Episodes() const {
    std::vector<Episode*> own;
    for (const auto& episode : G::Episode().Episodes)
        if (episode->StoryID() == ID()) own.push_back(episode.get());
    return own;
}
