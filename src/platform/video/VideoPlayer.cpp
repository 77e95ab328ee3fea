/*
 * Plays a clip by the real clock: the frame that is due follows from the time since `begin`, and
 * pictures and sound are made to follow it. Each Update with a running renderer takes a finished
 * picture from the decoding thread, starts the next one and draws a new one into the target. One
 * decoding runs at a time, held in `next` and numbered by `nextFrame`; setting that to -1 makes
 * its result unwanted.
 */
#include "platform/video/VideoPlayer.h"

#include <algorithm>

#include "platform/base/Time.h"
#include "platform/draw/Renderer.h"

REGISTER_CLASS(VideoPlayer)

VideoPlayer::~VideoPlayer() {
    DropDecoder();
}

void VideoPlayer::SetClip(std::shared_ptr<VideoClip> newClip) {
    if (newClip == clip) return;
    // Stop comes before DropDecoder, as it recognises its picture in the camera by `picture`,
    // which the other clears.
    Stop();
    DropDecoder();
    clip = std::move(newClip);
}

void VideoPlayer::OnEnable() {
    StayAt(firstFrame, state);  // played before its object was shown, it begins now
    if (playOnAwake) Play();
}

void VideoPlayer::OnDisable() {
    if (IsPlaying()) Pause();
    ShowInCamera(false);
}

// ---- The clock

long VideoPlayer::FramesPlayed() const {
    if (!IsPlaying()) return firstFrame;
    // The little more is for frames of the game that end just when one of the video does.
    return firstFrame + long((Time::RealNow() - begin) * clip->frameRate + 1e-6);
}

int VideoPlayer::Frame() const {
    if (!clip) return 0;
    long played = FramesPlayed();
    // With 100 frames, 250 played are frame 50 in a loop and otherwise the last, 99.
    return int(loop ? played % clip->frameCount : std::min<long>(played, clip->frameCount - 1));
}

Seconds VideoPlayer::PlayTime() const {
    return Seconds(clip ? Frame() / clip->frameRate : 0);
}

void VideoPlayer::StayAt(long frame, State newState) {
    firstFrame = frame;
    begin = Time::RealNow();
    state = newState;
}

void VideoPlayer::Play() {
    if (!clip || IsPlaying()) return;
    bool isAtEnd = firstFrame >= clip->frameCount - 1;
    StayAt(isAtEnd ? 0 : firstFrame, State::Playing);
    StartSound();
}

void VideoPlayer::Pause() {
    // The frame is worked out before the state changes, as the clock counts only while playing.
    StayAt(Frame(), State::Paused);
    if (audioSource) audioSource->Pause();
}

void VideoPlayer::Stop() {
    StayAt(0, State::Stopped);
    nextFrame = -1;
    if (audioSource) audioSource->Stop();
    ShowInCamera(false);
}

void VideoPlayer::SetFrame(int frame) {
    if (!clip) return;
    StayAt(std::clamp(frame, 0, clip->frameCount - 1), state);
    nextFrame = -1;
    if (IsPlaying()) StartSound();
}

void VideoPlayer::Update() {
    if (clip && clip->HasEnded()) SetClip(nullptr);
    if (!clip) return;
    if (IsPlaying() && !loop && FramesPlayed() >= clip->frameCount)
        StayAt(clip->frameCount - 1, State::Stopped);
    // During a hitch the sound went on without the pictures.
    bool isOutOfSync = FramesPlayed() / clip->frameCount != soundRound || Time::RealDelta() >= Time::MaxDelta;
    if (IsPlaying() && isOutOfSync) StartSound();
    ShowInCamera(mode == VideoMode::Camera && state != State::Stopped);
    if (!Renderer::IsRunning()) return;
    // Read once, so that the loop below waits for a fixed frame while time goes on.
    long now = FramesPlayed();
    UpdatePicture(now);
    while (waitsForPictures && shownFrame != now) {
        next.wait();
        UpdatePicture(now);
    }
}

// Each round of a loop starts the sound anew, so that it never drifts away from the pictures.
void VideoPlayer::StartSound() {
    // Noted also for a silent clip, or Update would find it out of sync again each time.
    soundRound = FramesPlayed() / clip->frameCount;
    if (!audioSource || !clip->sound) return;
    audioSource->Stop();
    audioSource->SetClip(clip->sound);
    audioSource->SetPlayTime(PlayTime());
    audioSource->Play();
}

// ---- Pictures

const std::shared_ptr<Texture>& VideoPlayer::Picture() {
    if (!picture) picture = std::make_shared<Texture>(Pixels{1, 1, {0, 0, 0, 0}});
    return picture;
}

void VideoPlayer::ShowInCamera(bool shown) {
    if (!camera) return;
    if (shown)
        camera->front = {Picture(), fit};
    else if (camera->front.texture == picture)
        camera->front = {};
}

void VideoPlayer::UpdatePicture(long now) {
    // Taking comes first, as it empties `next` and lets DecodeNext start in the same update.
    bool isNew = TakePicture(now);
    DecodeNext(now);
    if (!target || !IsPrepared() || (!isNew && filledTarget == target.get())) return;
    filledTarget = target.get();
    Renderer::Begin(0, 0, Color::Clear, target.get());
    Renderer::DrawTexture(picture.get(), {}, {0, 0, float(target->Width()), float(target->Height())},
                          Color::White);
    Renderer::End();
}

bool VideoPlayer::TakePicture(long now) {
    if (!next.valid() || next.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    if (nextFrame == now + 1) return false;  // its time comes
    // Taken out even when unwanted, since DecodeNext starts nothing while `next` is full.
    Pixels pixels = next.get();
    if (nextFrame < 0 || nextFrame > now) return false;  // nobody wants it any more
    // Set before the check for damage, or the same frame would be asked for again and again.
    shownFrame = nextFrame;
    if (pixels.rgba.empty()) return false;  // damaged
    Picture()->SetPixels(std::move(pixels));
    return true;
}

void VideoPlayer::DecodeNext(long now) {
    if (next.valid()) return;
    // When 7 is due and shown, 8 is decoded ahead; when 5 is still shown, 7 is next and 6 is
    // skipped.
    nextFrame = shownFrame == now ? now + 1 : now;
    if (nextFrame > now && (!IsPlaying() || (!loop && nextFrame >= clip->frameCount))) return;
    if (!decoder) decoder = std::make_unique<VideoDecoder>(clip->data);
    next = std::async(std::launch::async, &VideoDecoder::Decode, decoder.get(),
                      int(nextFrame % clip->frameCount));
}

void VideoPlayer::DropDecoder() {
    // The thread works on a raw pointer to the decoder, so it must have ended before that is
    // destroyed; cancelling makes the wait short.
    if (decoder) decoder->isCancelled = true;
    next = {};  // waits for the picture at work
    decoder = nullptr;
    picture = nullptr;
    shownFrame = nextFrame = -1;
}
