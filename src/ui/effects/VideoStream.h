#pragma once

#include "platform/ui/Image.h"
#include "platform/video/VideoPlayer.h"

// Plays a video with its sound in a picture.
class VideoStream : public Component {
public:
    CLASS(VideoStream, Component)
    FIELDS(image)

    // Only chooses it; PrepareVideo then plays it and ends with it.
    void PlayVideo(std::shared_ptr<VideoClip> videoClip, bool isLooping);
    Routine PrepareVideo();
    void StopVideo();

    Ref<RawImage> image;
    Ref<VideoPlayer> videoPlayer;  // both are made at the start
    Ref<AudioSource> audioSource;
    RoutineHandle _coroutinePlayVideo;  // for whoever starts PrepareVideo, so that StopVideo ends it

protected:
    void Awake() override;
};
