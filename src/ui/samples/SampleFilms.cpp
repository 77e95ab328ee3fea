#include "ui/samples/SampleFilms.h"

#include "economy/missions/PlayerMissionManager.h"

#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(SampleFilms)

void SampleFilms::Start() {
    for (size_t i = 0; i < shardPictures.size(); ++i) {
        ShardItem* item = Instantiate(shard);
        item->Init(ShardItem::ShardState(i));
        shardPictures[i]->texture = item->GetTexture();
    }
    stream->PlayVideo(film, false);
}

void SampleFilms::PlayFilm() {
    stream->StopVideo();
    stream->_coroutinePlayVideo = stream->StartRoutine(stream->PrepareVideo());
}

void SampleFilms::ShowDaily() {
    const auto& missions = G::PlayerMission().ListPlayerMission;
    if (missions.empty()) return;
    PlayerMission* mission = missions.size() > 2 ? missions[2].get() : missions.back().get();
    G::Popup()->ShowFloatingMainMenu();  // what is claimed flies there
    dailyCollect->Hide();
    popupDaily->parentCanvas->alpha = 1;
    activeDailyItem->Init(mission, false);
    popupDaily->Show();
}

void SampleFilms::ClaimDaily() {
    activeDailyItem->object->SetActive(false);
    dailyCollect->Init(activeDailyItem, popupDaily);
}
