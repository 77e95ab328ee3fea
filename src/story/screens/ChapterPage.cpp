#include "story/screens/ChapterPage.h"

#include "platform/base/Time.h"
#include "story/screens/UIPopupChapterMenuSwitch.h"

REGISTER_CLASS(ChapterPage)

UIPopup& ChapterPage::Frame() {
    UIPopup* frame = object->GetComponentInParents<UIPopupChapterMenuSwitch>();
    return frame ? *frame : *this;
}

void ChapterPage::NoteUnlocking() {
    unlockedAt = Time::RealNow();
}

// The button that unlocks may have been tapped twice.
bool ChapterPage::MayPlay() {
    return Frame().MayAnswer() && Time::RealNow() > unlockedAt + 0.5;
}
