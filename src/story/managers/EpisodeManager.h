#pragma once

#include <memory>
#include <vector>

#include "core/engine/AbstractEngine.h"
#include "story/model/Episode.h"

// The episodes of all stories, and the one that is played.
class EpisodeManager : public AbstractEngine<EpisodeManager> {
public:
    CLASS(EpisodeManager, PlainEngine)

    std::vector<std::unique_ptr<Episode>> Episodes;  // in the order of the database

    Episode* CurrentEpisode() const { return currentEpisode; }  // none until the episodes are there
    void SetCurrentEpisode(Episode* episode) { currentEpisode = episode; }
    Episode* GetEpisode(int id) const;  // none when there is no such episode

    Engines Needs() override;

protected:
    void SetUp() override;

private:
    Episode* currentEpisode = nullptr;
};

namespace G {
EpisodeManager& Episode();
}
