/*
 * Turns pointer events into the look and the clicks of buttons. A press is only stored when it
 * comes in; each LateUpdate then works out the state from it, from the event system and from the
 * canvas groups above, and hands a sprite and a tint to the image. Button adds a press depth on
 * top of this, from which its shown scale follows. Disabling puts all of it back to normal.
 */
#include "platform/ui/Button.h"

#include <algorithm>

#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/ContentListener.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Image.h"

REGISTER_CLASS(Selectable)
REGISTER_CLASS(Button)

namespace {

struct Look {
    std::shared_ptr<Sprite> sprite;
    Color tint;
};

constexpr Color highlightedTint{0.94f, 0.94f, 0.94f, 1};
constexpr Color pressedTint{0.88f, 0.84f, 0.8f, 1};
constexpr Color disabledTint{0.75f, 0.75f, 0.75f, 0.6f};

}  // namespace

bool Selectable::IsInteractable() const {
    return interactable && CanvasGroup::IsInteractable(object);
}

bool Selectable::IsPressed() const {
    return press && press->isHeld && press->canClick && press->object && press->object->IsChildOf(object);
}

void Selectable::OnPointerDown(PointerEvent event) {
    press = event;
}
// Release and exit need no work, since IsPressed asks the stored event each time.
void Selectable::OnPointerUp(PointerEvent) {}
void Selectable::OnPointerExit(PointerEvent) {}

void Selectable::LateUpdate() {
    Image* image = StateImage();
    if (!image) return;

    SceneObject* hovered = EventSystem::Hovered();
    Look look;
    // The first state that applies wins, so a disabled button never looks pressed or hovered.
    if (!IsInteractable())
        look = {sprites.disabled, disabledTint};
    else if (IsPressed())
        look = {sprites.pressed, pressedTint};
    else if (sprites.selected && EventSystem::Selected() == object)
        look = {sprites.selected, Color::White};
    else if (hovered && hovered->IsChildOf(object))
        look = {sprites.highlighted, highlightedTint};

    // One sprite is enough to turn off tinting for all states, also for those without a sprite.
    bool hasSprites = sprites.highlighted || sprites.pressed || sprites.disabled || sprites.selected;
    image->stateSprite = look.sprite;
    image->stateTint = hasSprites ? Color::White : look.tint;
}

void Selectable::OnDisable() {
    press = nullptr;
    Image* image = StateImage();
    if (!image) return;
    image->stateSprite = nullptr;
    image->stateTint = Color::White;
}

Event<>& Button::OnAnyPressed() {
    static PerGame<Event<>> event;
    return *event;
}

// Down immediately, so that a short tap shows as well, and softly up again.
void Button::LateUpdate() {
    // Letting go takes 0.15 s from full depth: a frame of 0.03 s takes off 0.2.
    Super::LateUpdate();
    if (IsPressed() && IsInteractable())
        depth = 1;
    else if (depth > 0)
        depth = std::max(0.0f, depth - float(Time::RealDelta()) / 0.15f);
}

void Button::OnDisable() {
    Super::OnDisable();
    depth = 0;
}

// Wide ones move no further at their edges than small ones.
float Button::DeepestScale() const {
    // Up to about 233 units the 6 percent hold; a button 700 wide shrinks by 14 / 700 = 2 percent.
    // The 1 keeps an empty size from dividing by zero.
    constexpr float most = 0.06f, units = 14;
    Vector2 size = object->Size();
    return std::min(most, units / std::max({size.x, size.y, 1.0f}));
}

void Button::OnPointerClick(PointerEvent) {
    if (!IsInteractable()) return;
    CallContentListener(*this, onClick);
    OnClick.Raise();
}
