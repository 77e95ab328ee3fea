/*
 * Keeps a row of dots that grows but never shrinks: after five pages, three leave dots 3 and 4
 * hidden for reuse. Marking a page rewrites all dots, so at most one is on.
 */
#include "accounts/news/IndicatorContainer.h"

#include "accounts/news/StoryLook.h"
#include "platform/object/Template.h"

REGISTER_CLASS(IndicatorItem)
REGISTER_CLASS(IndicatorContainer)

void IndicatorItem::OnEnable() {
    // Must be read before the sprites are replaced, or the image would be compared with the new
    // one.
    bool isOn = img->sprite == on;
    on = LookOfStory(on);
    off = LookOfStory(off);
    isOn ? Activate() : Deactivate();
}

void IndicatorContainer::ReLoad(int totalPage, int activeIndex) {
    while (int(loadedIndicators.size()) < totalPage) loadedIndicators.push_back(Instantiate(dot, object));
    for (int i = 0; i < int(loadedIndicators.size()); ++i)
        loadedIndicators[size_t(i)]->object->SetActive(i < totalPage);
    MarkPage(activeIndex);
}

void IndicatorContainer::MarkPage(int index) {
    for (int i = 0; i < int(loadedIndicators.size()); ++i)
        i == index ? loadedIndicators[size_t(i)]->Activate() : loadedIndicators[size_t(i)]->Deactivate();
}
