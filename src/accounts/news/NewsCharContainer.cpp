/*
 * Brings in the narrator's picture once it is fetched and ready to draw, and slides it between a
 * hidden and a shown place. ShowChar starts the request, and the slide begins only in the callback
 * from NewsChar. Each new request or reset supersedes the picture still awaited.
 */
#include "accounts/news/NewsCharContainer.h"

#include "accounts/news/News.h"
#include "core/engine/CDebug.h"
#include "platform/ui/SpriteInto.h"

REGISTER_CLASS(NewsChar)
REGISTER_CLASS(NewsCharContainer)

// ---- The picture

void NewsChar::Reset() {
    image->object->SetActive(false);
    image->sprite = nullptr;
    SpriteInto(image);  // one that is still awaited does not come any more
}

void NewsChar::Render(News& news, Action callback) {
    Reset();
    CDebug::Log("CharImageName : ", news.Row().CharImageName);
    // Taken after Reset, which also calls SpriteInto; taken before, it would be outdated itself.
    auto put = SpriteInto(image);
    auto show = [this, put, callback](std::shared_ptr<Sprite> picture) {
        CDebug::Log("CharImageSprite Fetched : ", picture ? picture->name : "");
        if (picture && object->IsActive()) StartRoutine(ShowWhenDrawn(picture, put, callback));
    };
    news.FetchCharImageSprite({this, show});
}

Routine NewsChar::ShowWhenDrawn(std::shared_ptr<Sprite> picture, Callback<std::shared_ptr<Sprite>> put,
                                Action callback) {
    AsyncOperationPtr drawing = image->Prepare(*picture);
    if (!drawing->IsDone()) co_await drawing;
    put(picture);
    // Whether put had any effect shows in the sprite: if it differs, neither the image nor the
    // slide is started.
    if (image->sprite != picture) co_return;  // another one was asked for meanwhile
    image->object->SetActive(true);
    callback();
}

// ---- Their way

void NewsCharContainer::Reset() {
    slide.Kill();
    _newsChar->Reset();
}

void NewsCharContainer::ShowChar(News& news) {
    slide.Kill();
    auto showChar = [this] {
        CDebug::Log("showChar");
        Slide(*_hiddenPos, *_shownPos);
    };
    _newsChar->Render(news, {this, showChar});
}

void NewsCharContainer::HideChar() {
    CDebug::Log("hideChar");
    // No sprite means nothing is on view yet, so Reset calls off the awaited picture instead of
    // sliding.
    if (_newsChar->image->sprite)
        Slide(*_shownPos, *_hiddenPos);
    else
        Reset();
}

void NewsCharContainer::Slide(const SceneObject& from, const SceneObject& to) {
    slide.Kill();
    _newsChar->object->SetLocalPosition(from.LocalPosition());
    slide = MoveLocalTo(_newsChar->object, to.LocalPosition(), _animationDuration);
}
