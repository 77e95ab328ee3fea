#pragma once

#include "platform/object/Component.h"
#include "ui/effects/ShardItem.h"
#include "ui/effects/VideoStream.h"

// A film with sound, a video that marks something, and shards in their three states.
class SampleFilms : public Component {
public:
    CLASS(SampleFilms, Component)
    FIELDS(stream, film, shard, shardPictures)
    METHODS(PlayFilm, StopFilm)

    void PlayFilm();
    void StopFilm() { stream->StopVideo(); }

    Ref<VideoStream> stream;
    std::shared_ptr<VideoClip> film;
    Ref<ShardItem> shard;  // a template, filmed once for each picture
    std::vector<Ref<RawImage>> shardPictures;

protected:
    void Start() override;
    void Update() override;
    void OnDisable() override;
};
