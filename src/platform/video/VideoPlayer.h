#pragma once

#include <future>

#include "platform/audio/AudioSource.h"
#include "platform/draw/Camera.h"
#include "platform/video/VideoClip.h"
#include "platform/video/VideoDecoder.h"

ENUM(VideoMode, Texture, Camera)

// Plays a video, like sounds at real speed whatever the time scale is. It pauses while its object is not
// active. Pictures are decoded ahead on another thread, and no frame waits for one: a slow machine shows
// fewer of them.
class VideoPlayer : public Component {
public:
    CLASS(VideoPlayer, Component)
    FIELDS(clip, loop, playOnAwake, mode, camera, fit, audioSource)
    OPTIONAL(clip, camera, audioSource)
    ~VideoPlayer() override;

    const std::shared_ptr<VideoClip>& Clip() const { return clip; }
    void SetClip(std::shared_ptr<VideoClip> clip);  // another one stops the player

    void Play();  // from the present frame; from the beginning after the end
    void Pause();
    void Stop();  // back to the beginning
    bool IsPlaying() const { return state == State::Playing; }
    bool IsPaused() const { return state == State::Paused; }

    int FrameCount() const { return clip ? clip->frameCount : 0; }
    int Frame() const;
    void SetFrame(int frame);  // clamped; also shows it while nothing plays
    Seconds PlayTime() const;

    // Shows the present frame as large as the clip is; the same object until there is another clip.
    const std::shared_ptr<Texture>& Picture();
    bool IsPrepared() const { return shownFrame >= 0; }  // there is something to show

    // For tests and scripts, whose time runs faster than real time: each frame waits for its picture.
    static inline bool waitsForPictures = false;

    bool loop = false;
    bool playOnAwake = false;
    VideoMode mode = VideoMode::Texture;
    std::shared_ptr<RenderTexture> target;  // Texture mode: the picture is stretched over it as well
    Ref<Camera> camera;                     // Camera mode: plays in front of all that it sees
    PictureFit fit = PictureFit::Inside;    // there
    Ref<AudioSource> audioSource;           // plays the clip's sound; silent without

protected:
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

private:
    enum class State { Stopped, Playing, Paused };

    long FramesPlayed() const;
    void StayAt(long frame, State newState);
    void StartSound();
    void ShowInCamera(bool shown);
    void UpdatePicture(long now);
    bool TakePicture(long now);
    void DecodeNext(long now);
    void DropDecoder();

    std::shared_ptr<VideoClip> clip;
    State state = State::Stopped;
    // Frames are counted on over the rounds of a loop.
    long firstFrame = 0;  // where it stands; while it plays, where it did at `begin`
    double begin = 0;     // in real time
    long soundRound = 0;

    std::shared_ptr<Texture> picture;
    long shownFrame = -1;
    Ref<RenderTexture> filledTarget;  // has the picture already
    std::unique_ptr<VideoDecoder> decoder;
    std::future<Pixels> next;
    long nextFrame = -1;  // what `next` brings; below 0 when nobody wants it any more
};
