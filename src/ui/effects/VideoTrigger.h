#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/video/VideoPlayer.h"

// Makes a video a part of the UI: it plays whenever its object is shown, in a picture as large as the
// object. What plays, and whether it loops, is up to the video player. Tint it through `rawImage`.
class VideoTrigger : public Component {
public:
    CLASS(VideoTrigger, Component)
    FIELDS(_videoPlayer, rawImage, renderResolution, fadeInDuration)
    OPTIONAL(_videoPlayer, rawImage)

    void Init();                    // done when it is first shown or used
    void SetActive(bool isActive);  // plays and shows it, or pauses and hides it
    void SetFrame(float progress);  // 0 is the first frame, 1 the end; the video pauses there

    Ref<VideoPlayer> _videoPlayer;
    std::shared_ptr<RenderTexture> renderTexture;
    Ref<RawImage> rawImage;  // made when it is missing
    bool initDone = false;
    Vector2 renderResolution{-1, -1};  // -1: the object's size; others are stretched over the parent
    Ref<SceneObject> _rect;
    float fadeInDuration = 0;  // seconds, the first time only

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void InitTexture();
    void InitImage();
    void ShowTexture();
    void InitCamera();
    Routine UpdateRect();
    Routine StartCo();
    void FadeIn();

    bool takesOwnSize = false;  // the texture, from the object
    bool wasShown = false;
    Tween fade;
};
