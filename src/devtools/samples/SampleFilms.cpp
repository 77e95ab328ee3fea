/*
 * Shows one shard template in its different states as pictures, then plays a film and mutes the
 * master music while the player reports it as playing.
 */
#include "devtools/samples/SampleFilms.h"

#include "audio/AudioController.h"

REGISTER_CLASS(SampleFilms)

void SampleFilms::Start() {
    for (size_t i = 0; i < shardPictures.size(); ++i) {
        ShardItem* item = Instantiate(shard);
        item->Init(ShardItem::ShardState(i));
        shardPictures[i]->texture = item->GetTexture();
    }
    stream->PlayVideo(film, false);
}

// The film has music of its own.
static void MuteMusic(bool mute) {
    AudioController* audio = G::AudioController();
    if (audio && audio->MasterMusicAudioSource) audio->MasterMusicAudioSource->mute = mute;
}

void SampleFilms::Update() {
    MuteMusic(stream->videoPlayer->IsPlaying());
}

void SampleFilms::OnDisable() {
    // Update stops with the component, so without this the music could stay mute.
    MuteMusic(false);
}

void SampleFilms::PlayFilm() {
    stream->StopVideo();
    stream->_coroutinePlayVideo = stream->StartRoutine(stream->PrepareVideo());
}
