/*
 * Fades a text in at the start, and at each press swaps it for the next beginning, starting over
 * after the last.
 */
#include "FirstScene.h"

#include "platform/ui/UiTween.h"

REGISTER_CLASS(FirstScene)

void FirstScene::Start() {
    buttonOpen->OnClick += {this, &FirstScene::OpenBook};
    textBeginning->SetAlpha(0);
    FadeTo(textBeginning, 1, 1.5_s).SetDelay(0.4_s);
}

void FirstScene::OpenBook() {
    soundPage->Play();
    if (beginnings.empty()) return;
    textBeginning->SetText(beginnings[opened++ % beginnings.size()]);
    // The fade from Start or the last press may still be pending.
    Tween::KillAll(textBeginning);
    textBeginning->SetAlpha(0);
    FadeTo(textBeginning, 1, 1.2_s);
}
