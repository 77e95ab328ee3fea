#pragma once

#include <vector>

#include "platform/ui/Image.h"

// One dot of a row. Each story has its own looks.
class IndicatorItem : public Component {
public:
    CLASS(IndicatorItem, Component)
    FIELDS(img, on, off)

    void Activate() { img->sprite = on; }
    void Deactivate() { img->sprite = off; }

    Ref<Image> img;
    std::shared_ptr<Sprite> on, off;

protected:
    void OnEnable() override;
};

// A page indicator: a row of dots that tells which of several pages is open.
class IndicatorContainer : public Component {
public:
    CLASS(IndicatorContainer, Component)
    FIELDS(dot)

    void ReLoad(int totalPage, int activeIndex);
    void MarkPage(int index);

    Ref<IndicatorItem> dot;  // instantiated for each page

private:
    std::vector<Ref<IndicatorItem>> loadedIndicators;  // the last ones are hidden when there are fewer pages
};
