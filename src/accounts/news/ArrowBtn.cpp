/*
 * Fits the arrow's normal and pressed sprites to the story on each enabling, and changes the
 * button's response and the image's opacity together.
 */
#include "accounts/news/ArrowBtn.h"

#include "accounts/news/StoryLook.h"

REGISTER_CLASS(ArrowBtn)

static constexpr Color solid{1, 1, 1, 1}, transparant{1, 1, 1, 0.3f};

void ArrowBtn::OnEnable() {
    img->sprite = LookOfStory(normalArrow);
    btn->sprites.pressed = LookOfStory(pressedArrow);
}

void ArrowBtn::Enable() {
    btn->interactable = true;
    img->color = solid;
}

void ArrowBtn::Disable() {
    btn->interactable = false;
    img->color = transparant;
}
