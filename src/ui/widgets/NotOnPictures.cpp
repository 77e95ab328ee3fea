/*
 * Controls enter a shared list in Awake, and HideAll sets the alpha of those still alive to 0 or
 * 1. One that wakes later is not caught by an earlier call.
 */
#include "ui/widgets/NotOnPictures.h"

#include <vector>

#include "platform/base/PerGame.h"

REGISTER_CLASS(NotOnPictures)

static PerGame<std::vector<Ref<NotOnPictures>>> all;

void NotOnPictures::Awake() {
    all->push_back(this);
}

void NotOnPictures::HideAll(bool hide) {
    std::erase(*all, nullptr);  // those of closed scenes
    for (NotOnPictures* control : *all) control->alpha = !hide;
}
