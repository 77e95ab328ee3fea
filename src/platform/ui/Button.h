#pragma once

#include "platform/draw/Sprite.h"
#include "platform/object/Component.h"
#include "platform/ui/Pointer.h"

class Image;

// What a button looks like in its states; none keeps the normal picture.
struct ButtonSprites {
    std::shared_ptr<Sprite> highlighted, pressed, disabled, selected;
    FIELDS(highlighted, pressed, disabled, selected)
};

// Something that reacts to presses, with a picture that shows its state.
class Selectable : public Component, public PointerDownHandler, public PointerUpHandler, public PointerExitHandler {
public:
    CLASS(Selectable, Component)
    FIELDS(interactable, sprites, targetImage)
    OPTIONAL(targetImage)

    bool interactable = true;
    ButtonSprites sprites;
    Ref<Image> targetImage;  // the object's own image when none

    bool IsInteractable() const;  // its own flag and that of all canvas groups above

    void OnPointerDown(PointerEvent event) override;
    void OnPointerUp(PointerEvent event) override;
    void OnPointerExit(PointerEvent event) override;

protected:
    void LateUpdate() override;  // shows the state

    bool isPressed = false;

private:
    std::shared_ptr<Sprite> normalSprite;
};

class Button : public Selectable, public PointerClickHandler {
public:
    CLASS(Button, Selectable)
    FIELDS(onClick)

    Event<> OnClick;

    // Content's listener: "UIPanelShop.OnClose" calls a method from METHODS on the nearest such component above, or
    // anywhere in the scene; "UIPanelShop.ShowTab(true)" passes a bool.
    std::string onClick;

    // Called for every click, also when not interactable; this one then does nothing.
    void OnPointerClick(PointerEvent event) override;
};
