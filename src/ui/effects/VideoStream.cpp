/*
 * Awake adds a player and its sound source to the object, and the other methods rely on both.
 * PlayVideo sets the clip, PrepareVideo plays it as a routine that lasts as long as the video, and
 * StopVideo ends both.
 */
#include "ui/effects/VideoStream.h"

#include "core/engine/CDebug.h"
#include "platform/app/Application.h"

REGISTER_CLASS(VideoStream)

void VideoStream::Awake() {
    // Holds for the whole application, and nothing here sets it back.
    Application::GetSettings().runInBackground = true;
    videoPlayer = object->AddComponent<VideoPlayer>();
    audioSource = object->AddComponent<AudioSource>();
    videoPlayer->audioSource = audioSource;
}

void VideoStream::PlayVideo(std::shared_ptr<VideoClip> videoClip, bool isLooping) {
    videoPlayer->SetClip(std::move(videoClip));
    videoPlayer->loop = isLooping;
    image->texture = videoPlayer->Picture();
    CDebug::Log("tes video ", videoPlayer->FrameCount());
}

Routine VideoStream::PrepareVideo() {
    if (!videoPlayer->IsPrepared()) {
        CDebug::Log("Preparing Video");
        co_await Wait(1_s);
    }
    CDebug::Log("Done Preparing Video");
    // Set again, so that the image has the player's picture as it is after the wait.
    image->texture = videoPlayer->Picture();
    videoPlayer->Play();  // and with it the sound
    CDebug::Log("Playing Video");
    while (videoPlayer->IsPlaying()) {
        CDebug::LogWarning("Video Time: ", int(videoPlayer->PlayTime().value));
        co_await NextFrame();
    }
    CDebug::Log("Done Playing Video");
}

void VideoStream::StopVideo() {
    // Stopped before the player, because a routine still in its wait would start the video again.
    _coroutinePlayVideo.Stop();
    videoPlayer->Stop();
}
