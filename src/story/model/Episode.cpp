#include "story/model/Episode.h"

#include "core/util/ListUtil.h"
#include "story/managers/ChapterManager.h"

std::vector<Chapter*> Episode::Chapters() const {
    return ListUtil::FindAll(G::Chapter().Chapters, &Chapter::EpisodeID, ID());
}
