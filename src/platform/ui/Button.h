#pragma once

#include "platform/draw/Sprite.h"
#include "platform/object/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Pointer.h"

// What a button looks like in its states; null keeps the normal picture. Without any, it is tinted a little.
struct ButtonSprites {
    std::shared_ptr<Sprite> highlighted, pressed, disabled, selected;
    FIELDS(highlighted, pressed, disabled, selected)
};

// Something that reacts to presses, with a picture that shows its state.
class Selectable : public Component,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerExitHandler {
public:
    CLASS(Selectable, Component)
    FIELDS(interactable, sprites, targetImage)
    OPTIONAL(targetImage)

    bool interactable = true;
    ButtonSprites sprites;
    Ref<Image> targetImage;  // the object's own image when null

    bool IsInteractable() const;  // its own flag and that of all canvas groups above
    bool IsPressed() const;       // held, with the finger still on it

    void OnPointerDown(PointerEvent event) override;
    void OnPointerUp(PointerEvent event) override;
    void OnPointerExit(PointerEvent event) override;

protected:
    void LateUpdate() override;  // shows the state
    void OnDisable() override;   // and this the normal one

private:
    Image* StateImage() const { return targetImage ? targetImage.Get() : GetComponent<Image>(); }
    PointerEvent press;
};

class Button : public Selectable, public PointerClickHandler {
public:
    CLASS(Button, Selectable)
    FIELDS(onClick)
    Button() { role = UIRole::Button; }

    // Before any button in the game answers a player's press.
    static Event<>& OnAnyPressed();

    Event<> OnClick;
    std::string onClick;  // content's listener, called first; see ContentListener.h

    // Called for every click, also when not interactable; this one then does nothing.
    void OnPointerClick(PointerEvent event) override;

    // It is drawn a little smaller under the finger, with all that lies on it. Its own scale stays as it is,
    // and so does the area that takes taps.
    float ShownScale() const { return 1 - depth * DeepestScale(); }

protected:
    void LateUpdate() override;
    void OnDisable() override;

private:
    float DeepestScale() const;
    float depth = 0;  // 1: fully pressed
};
