/*
 * Runs a sample scene with a film, shard pictures and the end of a daily login. Start fills the
 * pictures and plays the film, and Update mutes the game's music for as long as the film runs. For
 * the daily login, ShowDaily has to come before ClaimDaily, since it builds the mission that is
 * claimed.
 */
#include "ui/samples/SampleFilms.h"

#include "audio/AudioController.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(SampleFilms)

void SampleFilms::Start() {
    for (size_t i = 0; i < shardPictures.size(); ++i) {
        ShardItem* item = Instantiate(shard);
        // The picture's index is taken as the shard's state, so the list must follow the order of
        // that enum.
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
    // Update no longer runs once this is disabled, so the music would stay mute without this.
    MuteMusic(false);
}

void SampleFilms::PlayFilm() {
    stream->StopVideo();
    stream->_coroutinePlayVideo = stream->StartRoutine(stream->PrepareVideo());
}

void SampleFilms::ShowDaily() {
    auto make = [](RewardType type, double value) {
        auto reward = std::make_shared<Reward>(type, "");
        reward->RewardValueInDouble = value;
        return reward;
    };
    PlayerMissionDB day{.Name = "The third evening"};
    // Kept as a member because the daily item gets only a plain pointer to it.
    mission = std::make_unique<PlayerMission>(std::make_shared<PlayerMissionDB>(day));
    mission->listReward = {make(RewardType::Key, 1), make(RewardType::Money, 2500),
                           make(RewardType::VivUziv, 40)};
    G::Popup()->ShowFloatingMainMenu();  // what is claimed flies there
    dailyCollect->Hide();
    popupDaily->parentCanvas->alpha = 1;
    activeDailyItem->Init(mission.get(), false);
    popupDaily->Show();
}

void SampleFilms::ClaimDaily() {
    activeDailyItem->object->SetActive(false);
    dailyCollect->Init(activeDailyItem, popupDaily);
}
