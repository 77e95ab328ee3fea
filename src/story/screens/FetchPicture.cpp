#include "story/screens/FetchPicture.h"

#include "backend/AssetBundleManager.h"
#include "platform/ui/Image.h"
#include "platform/ui/SpriteInto.h"
#include "platform/ui/UiTween.h"

void FetchPicture(Image* image, const std::string& name, SceneObject* spinner) {
    image->sprite = nullptr;
    Tween::KillAll(image);
    image->SetAlpha(0);
    if (spinner) spinner->SetActive(!name.empty());
    auto put = SpriteInto(image);  // also without a name: earlier pictures do not come any more
    if (name.empty()) return;

    Ref<Image> target = image;
    Ref<SceneObject> sign = spinner;
    auto show = [target, sign, put](std::shared_ptr<Sprite> picture) {
        bool isAwaited = target && !target->sprite;
        put(picture);
        if (!isAwaited || !target->sprite) return;
        if (sign) sign->SetActive(false);
        FadeTo(target, 1, 0.5_s);
    };
    G::AssetBundle()->FetchSpriteAsync(name, show);
}
