/*
 * Finds the popup that encloses a page, falling back to the page itself.
 */
#include "story/screens/ChapterPage.h"

#include "story/screens/UIPopupChapterMenuSwitch.h"

REGISTER_CLASS(ChapterPage)

UIPopup& ChapterPage::Frame() {
    UIPopup* frame = object->GetComponentInParents<UIPopupChapterMenuSwitch>();
    return frame ? *frame : *this;
}
