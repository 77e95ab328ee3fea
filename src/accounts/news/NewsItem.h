#pragma once

#include "platform/ui/Image.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/Text.h"

class News;

// An item of the news as it is read: its title on a plate, below it texts and pictures to scroll.
class NewsItem : public Component {
public:
    CLASS(NewsItem, Component)
    FIELDS(textContent, _scrollRect, _title, _titleImage, _content, _backgroundImage)

    void Render(News& news);  // nothing when it shows this one already
    void Clear();
    void AddText(const std::string& text);
    void AddImage(const std::string& assetName);
    News* Shown() const;

    Ref<Text> textContent;  // instantiated for each paragraph
    Ref<ScrollView> _scrollRect;
    Ref<Text> _title;
    Ref<Image> _titleImage;
    Ref<SceneObject> _content;
    Ref<Image> _backgroundImage;

private:
    void RenderTitle(const News& news);
    void ShowPicture(Image* image);

    Ref<News> _news;
};
