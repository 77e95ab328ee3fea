/*
 * Puts pictures into images only after they are rasterised, so that a large one does not hold up a
 * frame. A fetch first empties the image and takes a setter from SpriteInto(), then loads the
 * sprite, waits for Image::Prepare() and finally calls that setter. Routines run on the UI manager
 * and not on the image, so they check whether the image still exists after waiting.
 */
#include "story/screens/FetchPicture.h"

#include "backend/AssetBundleManager.h"
#include "menus/UIManager.h"
#include "platform/ui/Image.h"
#include "platform/ui/SpriteInto.h"
#include "platform/ui/UiTween.h"

using PutPicture = Callback<std::shared_ptr<Sprite>>;

// Large ones take a while to rasterise.
static Routine ShowWhenDrawn(Ref<Image> image, std::shared_ptr<Sprite> picture, PutPicture put,
                             Ref<SceneObject> spinner, Seconds fade, Action arrived) {
    co_await image->Prepare(*picture);
    // Has to be read before put() fills the image. An image that already shows something gets no
    // second fade.
    bool isAwaited = image && !image->sprite;
    put(picture);
    arrived();
    // The sprite is still empty here when put() has dropped an outdated picture. The spinner then
    // goes on turning for the later one.
    if (!isAwaited || !image->sprite) co_return;
    if (spinner) spinner->SetActive(false);
    FadeTo(image, 1, fade);
}

void FetchPicture(Image* image, const std::string& name, SceneObject* spinner, const std::string& bundle,
                  Seconds fade, Action arrived) {
    // Returns before anything is reset, so a picture already shown does not flicker.
    if (image->sprite && image->sprite->name == name) return;
    image->sprite = nullptr;
    Tween::KillAll(image);
    image->SetAlpha(0);
    if (spinner) spinner->SetActive(!name.empty());
    auto put = SpriteInto(image);  // also without a name: earlier pictures do not come any more
    if (name.empty()) return;

    Ref<Image> target = image;
    Ref<SceneObject> turning = spinner;
    auto show = [target, turning, put, fade, arrived](std::shared_ptr<Sprite> picture) {
        if (target && picture)
            G::UI()->StartRoutine(ShowWhenDrawn(target, picture, put, turning, fade, arrived));
    };
    G::AssetBundle()->FetchSpriteAsync(bundle.empty() ? name : bundle, name, show);
}

static Routine PutWhenDrawn(Ref<Image> image, std::shared_ptr<Sprite> picture, PutPicture put) {
    AsyncOperationPtr drawing = image->Prepare(*picture);
    // Without this check even a cached picture would go through a wait.
    if (!drawing->IsDone()) co_await drawing;
    put(picture);
}

PutPicture SpriteWhenDrawn(Image* image) {
    return [target = Ref<Image>(image), put = SpriteInto(image)](std::shared_ptr<Sprite> picture) {
        if (target && picture) G::UI()->StartRoutine(PutWhenDrawn(target, picture, put));
    };
}

Routine FadeInWhenDrawn(Ref<Image> image) {
    co_await image->Prepare(*image->sprite);
    if (!image) co_return;
    image->SetEnabled(true);
    FadeTo(image, 1, 0.3_s);
}

std::shared_ptr<Sprite> SpriteOfStory(const std::string& name) {
    return G::AssetBundle()->GetSprite(name + std::to_string(G::UI()->currentStoryID()));
}
