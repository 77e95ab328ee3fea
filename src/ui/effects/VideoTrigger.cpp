/*
 * Plays a video inside the UI, either through a render texture shared by the player and a
 * RawImage, or by way of a camera. Whichever of OnEnable, SetActive and SetFrame comes first runs
 * Init, which picks the way by the player's mode. Each enabling starts StartCo to play the video;
 * the first one also fades the image in and has UpdateRect correct the size once the frame has
 * ended.
 */
#include "ui/effects/VideoTrigger.h"

#include "platform/base/Screen.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(VideoTrigger)

static const Vector2 ownSize{-1, -1};

static void StretchOverParent(SceneObject* object) {
    object->SetAnchors({0, 0}, {1, 1});
    object->SetOffsets({0, 0}, {0, 0});
}

void VideoTrigger::OnEnable() {
    if (!initDone) Init();
    if (!wasShown) {
        StartRoutine(UpdateRect());
        FadeIn();
    }
    wasShown = true;
    StartRoutine(StartCo());
}

void VideoTrigger::OnDisable() {
    fade.Complete();  // the next time it is all there
}

void VideoTrigger::Init() {
    initDone = true;
    if (!_videoPlayer) _videoPlayer = GetComponent<VideoPlayer>();
    if (!_videoPlayer) return;
    if (_videoPlayer->mode == VideoMode::Texture)
        InitTexture();
    else
        InitCamera();
}

void VideoTrigger::InitTexture() {
    _rect = _videoPlayer->object;
    // Decided before the texture is made below, since afterwards `renderTexture` is always set.
    // With no texture and a resolution of -1, -1, a 640 x 360 object gets a 640 x 360 texture; a
    // texture given from outside keeps its own size.
    takesOwnSize = !renderTexture && renderResolution == ownSize;
    Vector2 size = takesOwnSize ? _rect->Size() : renderResolution;
    if (!renderTexture) renderTexture = std::make_shared<RenderTexture>(size.x, size.y);
    if (renderResolution != ownSize) StretchOverParent(_rect);
    InitImage();
    ShowTexture();
}

void VideoTrigger::ShowTexture() {
    rawImage->texture = renderTexture;
    _videoPlayer->target = renderTexture;
}

void VideoTrigger::InitImage() {
    if (!rawImage) rawImage = _rect->GetComponent<RawImage>();
    if (!rawImage) {
        Color color = Color::White;
        if (Image* image = _rect->GetComponent<Image>()) {
            // Read before the image goes, so that the RawImage keeps its tint.
            color = image->color;
            image->Destroy();
        }
        rawImage = _rect->AddComponent<RawImage>();
        rawImage->color = color;
    }
    rawImage->tapTarget = false;
    rawImage->maskable = false;
}

void VideoTrigger::InitCamera() {
    if (!_videoPlayer->camera) _videoPlayer->camera = Camera::Main();
    // 1920 x 1080 gives 0.56 and the picture fits outside; 1024 x 768 gives 0.75 and it fits
    // inside.
    bool isTall = float(Screen::Height()) / float(Screen::Width()) > 0.65f;
    _videoPlayer->fit = isTall ? PictureFit::Inside : PictureFit::Outside;
}

// By then whoever placed the object is done with it, and layout groups have given it its size.
Routine VideoTrigger::UpdateRect() {
    co_await EndOfFrame();
    // InitCamera leaves `_rect` unset, so the camera way ends here.
    if (!_rect || !rawImage || !_videoPlayer) co_return;
    if (renderResolution != ownSize) StretchOverParent(_rect);
    if (!takesOwnSize) co_return;

    auto fitting = std::make_shared<RenderTexture>(_rect->Size().x, _rect->Size().y);
    // Compares two textures rather than a texture with Size(), so both sides have gone through the
    // same conversion to pixels.
    bool fits = fitting->Width() == renderTexture->Width() && fitting->Height() == renderTexture->Height();
    if (fits) co_return;
    renderTexture = fitting;
    ShowTexture();
}

Routine VideoTrigger::StartCo() {
    co_await EndOfFrame();
    if (!_videoPlayer) co_return;
    _videoPlayer->Play();
    co_await WaitReal(0.05_s);
    if (rawImage) rawImage->SetEnabled(true);
}

void VideoTrigger::FadeIn() {
    if (!rawImage || fadeInDuration <= 0) return;
    rawImage->SetAlpha(0);
    fade = FadeTo(rawImage, 1, Seconds(fadeInDuration)).SetEase(Ease::Linear).SetRealTime();
}

void VideoTrigger::SetActive(bool isActive) {
    if (!initDone) Init();
    if (!_videoPlayer) return;
    if (isActive)
        _videoPlayer->Play();
    else
        _videoPlayer->Pause();
    _videoPlayer->object->SetActive(isActive);
}

void VideoTrigger::SetFrame(float progress) {
    if (!initDone) Init();
    if (!_videoPlayer) return;
    _videoPlayer->Pause();
    // Rounds down: of 300 frames, 0.5 gives frame 150 and 0.999 gives 299.
    _videoPlayer->SetFrame(int(float(_videoPlayer->FrameCount()) * progress));
}
