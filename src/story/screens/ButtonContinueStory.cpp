/*
 * Hides the timer and the unlock button when the component starts.
 */
#include "story/screens/ButtonContinueStory.h"

REGISTER_CLASS(ButtonContinueStory)

void ButtonContinueStory::Start() {
    timerUnlock->SetActive(false);
    buttonUnlock->object->SetActive(false);
}
