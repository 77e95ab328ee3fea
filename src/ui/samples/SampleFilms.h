#pragma once

#include "economy/missions/PlayerMission.h"
#include "ui/effects/DailyCollectAnimation.h"
#include "ui/effects/ShardItem.h"
#include "ui/effects/VideoStream.h"

// A film with sound, a video that marks something, shards in their three states, and the daily login's end.
class SampleFilms : public Component {
public:
    CLASS(SampleFilms, Component)
    FIELDS(stream, film, shard, shardPictures, popupDaily, activeDailyItem, dailyCollect)
    METHODS(PlayFilm, StopFilm, ShowDaily, ClaimDaily)

    void PlayFilm();
    void StopFilm() { stream->StopVideo(); }
    void ShowDaily();
    void ClaimDaily();

    Ref<VideoStream> stream;
    std::shared_ptr<VideoClip> film;
    Ref<ShardItem> shard;  // a template, filmed once for each picture
    std::vector<Ref<RawImage>> shardPictures;
    Ref<UIPopupDailyLogin> popupDaily;
    Ref<DailyItem> activeDailyItem;
    Ref<DailyCollectAnimation> dailyCollect;

protected:
    void Start() override;
    void Update() override;
    void OnDisable() override;

private:
    std::unique_ptr<PlayerMission> mission;
};
