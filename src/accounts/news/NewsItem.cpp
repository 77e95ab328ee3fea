/*
 * Builds a readable page from one item of the news: title and plate first, then paragraphs and
 * pictures in the order ReadNews reports them. Pictures arrive later, each into a place reserved
 * for it. Clear removes all pieces, and Render calls it before it shows a different item.
 */
#include "accounts/news/NewsItem.h"

#include <algorithm>

#include "accounts/news/News.h"
#include "accounts/news/NewsText.h"
#include "backend/AssetBundleManager.h"
#include "core/engine/CDebug.h"
#include "platform/object/Template.h"
#include "platform/ui/SpriteInto.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(NewsItem)

News* NewsItem::Shown() const {
    return _news;
}

// After it has slid in it is displayed once more: its texts stay, and so does the place the player reads.
void NewsItem::Render(News& news) {
    CDebug::Log("NewsItem.Render[_rendered : ", bool(_news), "]");
    if (_news == &news) return;
    // Clear also forgets the current item, so the new one is noted only afterwards.
    Clear();
    _news = &news;
    RenderTitle(news);
    FetchPicture(_backgroundImage, news.Row().BackgroundImageName);
    ReadNews(
        news, [this](const std::string& text) { AddText(text); },
        [this](const std::string& assetName) { AddImage(assetName); });
    _scrollRect->SetVerticalPosition(1);
}

void NewsItem::Clear() {
    _news = nullptr;
    _title->SetText("");
    FetchPicture(_backgroundImage, "");
    for (SceneObject* piece : _content->Children()) piece->Destroy();
}

void NewsItem::RenderTitle(const News& news) {
    const NewsDB& row = news.Row();
    _title->SetText(row.Title);
    // Without a title the plate is made transparent but stays active.
    _titleImage->SetAlpha(row.Title.empty() ? 0 : 1);
    auto plate = SpriteOfStory(row.Type == NewsType::Maintenance ? "panel_txt_placer_maintenance-"
                                                                 : "panel_text_rectangle-");
    // If the story has no such plate, the image keeps the sprite it had.
    if (plate) _titleImage->sprite = plate;
}

void NewsItem::AddText(const std::string& text) {
    Text* paragraph = Instantiate(textContent, _content);
    paragraph->object->name = "Text Content";
    paragraph->object->SetActive(true);
    paragraph->SetText(text);
}

void NewsItem::AddImage(const std::string& assetName) {
    // The object is created at once, though hidden, so the picture keeps its place between the
    // paragraphs however late it comes.
    auto image = SceneObject::Create("Image", _content)->AddComponent<Image>();
    image->object->SetActive(false);
    image->keepAspect = true;
    image->tapTarget = false;
    // Held as a Ref, because Clear may have destroyed the image before its picture arrives.
    auto show = [this, image = Ref<Image>(image)](std::shared_ptr<Sprite> picture) {
        if (!image || !picture) return;
        image->sprite = picture;
        ShowPicture(image);
    };
    G::AssetBundle()->FetchSpriteAsync(assetName, {this, show});
}

// In its own size, but never wider than the texts.
void NewsItem::ShowPicture(Image* image) {
    image->object->SetActive(true);
    image->SetNativeSize();
    Vector2 size = image->object->Size();
    // With texts 600 wide, a picture of 1200 by 800 is scaled by 0.5 to 600 by 400, while one 300
    // wide keeps its size. The lower bound of 1 prevents a division by zero.
    image->object->SetSize(size * std::min(1.0f, _content->Size().x / std::max(size.x, 1.0f)));
    _scrollRect->SetVerticalPosition(1);
}
