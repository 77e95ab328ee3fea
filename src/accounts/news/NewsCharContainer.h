#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"

class News;

// Who tells the news. The picture may take a while to come.
class NewsChar : public Component {
public:
    CLASS(NewsChar, Component)
    FIELDS(image)

    void Render(News& news, Action callback);  // called once it is there, unless another was asked for
    void Reset();

    Ref<Image> image;

private:
    Routine ShowWhenDrawn(std::shared_ptr<Sprite> picture, Callback<std::shared_ptr<Sprite>> put,
                          Action callback);
};

// Where they stand: they come in beside the item and leave before it.
class NewsCharContainer : public Component {
public:
    CLASS(NewsCharContainer, Component)
    FIELDS(_newsChar, _shownPos, _hiddenPos, _animationDuration)

    void ShowChar(News& news);
    void HideChar();
    void Reset();

    Ref<NewsChar> _newsChar;
    Ref<SceneObject> _shownPos, _hiddenPos;
    Seconds _animationDuration = 0.4_s;

private:
    void Slide(const SceneObject& from, const SceneObject& to);

    Tween slide;
};
