#include "story/model/Episode.h"

#include "core/engine/G.h"
#include "story/managers/ChapterManager.h"

std::vector<Chapter*> Episode::Chapters() const {
    std::vector<Chapter*> own;
    for (const auto& chapter : G::Chapter().Chapters)
        if (chapter->EpisodeID() == ID()) own.push_back(chapter.get());
    return own;
}
