#pragma once

#include "economy/rewards/ComplexExpression.h"
#include "platform/draw/Particles.h"
#include "platform/draw/TextMesh.h"
#include "platform/tween/Animator.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// Lets a rule of the database say whether its object, with all below it, is there for the player. The rule is
// evaluated each time the object becomes active, and as often as it asks for. Buttons are disabled while it
// does not hold; the rest turns grey, or the object disappears.
//
// A tap explains it. On the object of a button it hears all taps, elsewhere those that no button takes.
class AvailabilityRequirement : public Component,
                                public PointerDownHandler,
                                public PointerUpHandler,
                                public PointerClickHandler {
public:
    CLASS(AvailabilityRequirement, Component)
    FIELDS(Id, RequirementExpressionAttributes, ConditionExpressionAttributes, targetButton, _visualBehavior)
    OPTIONAL(targetButton)

    std::string Id;  // of the rule
    // What stands for {0}, {1} and so on in the rule, and in what it says of its updates.
    std::vector<std::string> RequirementExpressionAttributes, ConditionExpressionAttributes;
    Ref<Button> targetButton;  // gets the taps as well
    // The rule brings its own. One that hides its object and then looks out for its return needs Disable
    // here.
    VisualBehavior _visualBehavior = VisualBehavior::GreyOut;

    // With `enable` the rule is read again immediately.
    void SetRequirementExpressionAttributes(std::vector<std::string> attributes, bool enable);
    void SetConditionExpressionAttributes(std::vector<std::string> attributes, bool enable);

    // Both only after it has been active once. 0: as the rule says, 1: available, -1: not.
    void SetAvailability(int mode);
    void ForceAvailability(bool available) { SetAvailability(available ? 1 : -1); }

    bool value = false;                              // available, as it was last shown
    std::unique_ptr<ComplexExpression> requirement;  // null until the rule could be read
    std::unique_ptr<ComplexExpression> condition;
    std::string RequirementExpression, UpdateConditionExpression;  // filled in
    std::string ClickFeedback, ClickFeedbackWhenActive;

    void OnPointerDown(PointerEvent) override {}
    void OnPointerUp(PointerEvent event) override;
    void OnPointerClick(PointerEvent) override {}

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    bool ReadRule(const AvailabilityRuleDB& rule);
    bool ReadUpdateCondition();
    void ReadInstructions();
    Routine CheckAgain();

    void RecordSubtree();
    void Show(bool available);

    // How everything looked before it was first shown as unavailable
    struct ImageLook {
        Ref<Image> image;
        Color color;
        std::shared_ptr<Material> material;
        bool tapTarget;
    };
    template <class T>
    struct Was {
        Ref<T> component;
        bool enabled;
    };
    template <class T>
    struct Colored {
        Ref<T> text;
        Color color;
    };
    std::vector<ImageLook> images;
    std::vector<Was<Button>> buttons;
    std::vector<Was<Animator>> animators;
    std::vector<Ref<Particles>> particles;
    std::vector<Colored<Text>> texts;
    std::vector<Colored<TextMesh>> worldTexts;
    bool prepared = false;

    RoutineHandle _updateRoutine;
    float _updateInterval = 0;  // seconds
};
