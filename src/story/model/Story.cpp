#include "story/model/Story.h"

#include "core/util/ListUtil.h"
#include "story/managers/EpisodeManager.h"
#include "ui/localization/LocalizationManager.h"

std::string Story::Name() const {
    return G::Localization().GetValue(row->Name);
}

std::vector<Episode*> Story::Episodes() const {
    return ListUtil::FindAll(G::Episode().Episodes, &Episode::StoryID, ID());
}
