/*
 * Answers a button press with a page sound and the next text, going round after the last.
 */
#include "story/BookOfBeginnings.h"

#include "platform/ui/UiTween.h"

REGISTER_CLASS(BookOfBeginnings)

void BookOfBeginnings::Start() {
    buttonOpen->OnClick += {this, &BookOfBeginnings::OpenBook};
}

void BookOfBeginnings::OpenBook() {
    soundPage->Play();
    if (beginnings.empty()) return;
    textBeginning->SetText(beginnings[opened++ % beginnings.size()]);
    // A fade still running would go on changing the alpha.
    Tween::KillAll(textBeginning);
    textBeginning->SetAlpha(0);
    FadeTo(textBeginning, 1, 1.2_s);
}
