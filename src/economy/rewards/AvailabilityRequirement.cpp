/*
 * Evaluates a rule from the database and makes a subtree available, grey or hidden by its result.
 * OnEnable runs the whole chain: ReadRule fills in the placeholders and builds requirement,
 * ReadUpdateCondition may start the CheckAgain routine, the first success records the original
 * look, and SetAvailability shows the outcome. Later changes come from CheckAgain or from a forced
 * mode. The result is kept in value, which also decides how OnPointerUp answers a tap.
 */
#include "economy/rewards/AvailabilityRequirement.h"

#include <algorithm>
#include <sstream>

#include "backend/GameDBEngine.h"
#include "core/engine/CDebug.h"
#include "core/engine/CoroutineManager.h"
#include "core/records/db/GameDB.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Trim.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/ReplaceAll.h"
#include "platform/text/Utf8.h"
#include "platform/ui/EventSystem.h"

REGISTER_CLASS(AvailabilityRequirement)

// ---- Reading the rule

void AvailabilityRequirement::SetRequirementExpressionAttributes(std::vector<std::string> attributes,
                                                                 bool enable) {
    RequirementExpressionAttributes = std::move(attributes);
    // Without enable the new attributes wait until the object is next enabled.
    if (enable) OnEnable();
}

void AvailabilityRequirement::SetConditionExpressionAttributes(std::vector<std::string> attributes,
                                                               bool enable) {
    ConditionExpressionAttributes = std::move(attributes);
    if (enable) OnEnable();
}

void AvailabilityRequirement::OnEnable() {
    auto rule = FindRow(G::GameDB().DB->AvailabilityRules, &AvailabilityRuleDB::Id, Id);
    if (!rule) {
        CDebug::LogError("AvailabilityRequirement: Id not found... ", Id);
        return;
    }
    // A rule that cannot be read ends here, before anything is shown, so the look stays as it was.
    if (!ReadRule(*rule) || !ReadUpdateCondition()) return;

    // Done once only. On a later run the subtree may be grey already, and recording it again would
    // make grey the look to return to.
    if (!prepared) {
        ClickFeedback = rule->ClickFeedback;
        ClickFeedbackWhenActive = rule->ClickFeedbackWhenActive;
        _visualBehavior = ParseEnum<VisualBehavior>(rule->VisualBehavior);
        RecordSubtree();
        prepared = true;
    }
    // Mode 0 asks the rule itself. It needs prepared to be set, or the answer would be false
    // whatever the rule says.
    SetAvailability(0);
}

// False when there are more attributes than placeholders.
static bool FillIn(std::string& text, const std::vector<std::string>& attributes) {
    // Counts opening braces: "{0} > {1}" has two, so three attributes are refused, while one
    // passes and leaves {1} standing. ReadRule looks for such a leftover itself.
    if (size_t(std::count(text.begin(), text.end(), '{')) < attributes.size()) return false;
    for (size_t i = 0; i < attributes.size(); ++i)
        text = ReplaceAll(std::move(text), "{" + std::to_string(i) + "}", attributes[i]);
    return true;
}

bool AvailabilityRequirement::ReadRule(const AvailabilityRuleDB& rule) {
    // Copied afresh at each run, because filling in uses up the placeholders and new attributes
    // need them again.
    RequirementExpression = rule.RequirementExpression;
    UpdateConditionExpression = rule.UpdateConditionExpression;
    if (!FillIn(RequirementExpression, RequirementExpressionAttributes)) {
        CDebug::Log("Mismatch between given variables and attributes RequirementExpressionAttributes");
        return false;
    }
    if (RequirementExpression.find('{') != std::string::npos) {
        CDebug::Log("Not all expression parts were replaced - escaping...");
        return false;
    }
    CDebug::Log("RequirementExpression Initiated");
    // CheckAgain asks through this member at each pass, so a routine that is already running goes
    // on with the new expression.
    requirement = std::make_unique<ComplexExpression>(RequirementExpression);
    value = requirement->MeetRequirement();
    return true;
}

bool AvailabilityRequirement::ReadUpdateCondition() {
    // Without an update condition the rule is evaluated when the object is enabled, and no routine
    // is started here.
    if (UpdateConditionExpression.empty()) {
        CDebug::Log("W/o Condition True: ", value, " : update on Enable");
        return true;
    }
    if (!FillIn(UpdateConditionExpression, ConditionExpressionAttributes)) {
        CDebug::Log("Mismatch between given variables and attributes ConditionExpressionAttributes");
        return false;
    }
    if (UpdateConditionExpression.find("Instructions") != std::string::npos) {
        ReadInstructions();
        CDebug::Log("With Condition True: ", value, " : Instructions given for interval update ",
                    _updateInterval);
    } else {
        condition = std::make_unique<ComplexExpression>(UpdateConditionExpression);
        CDebug::Log("With Condition True: ", value, " : ", condition->Value);
    }
    return true;
}

// "Instructions;interval=2"
void AvailabilityRequirement::ReadInstructions() {
    std::istringstream items(UpdateConditionExpression);
    // Of "Instructions;interval=2" the first item has no equals sign and is passed over; the
    // second sets 2 seconds. The name may have spaces around it and any case of letters.
    for (std::string item; std::getline(items, item, ';');) {
        size_t sign = item.find('=');
        if (sign == item.npos || !Utf8::EqualsIgnoreCase(Trim(item.substr(0, sign)), "interval")) continue;
        // The invariant culture reads "0.5" alike on every device, also where a comma separates
        // decimals.
        auto seconds = ParseDouble(item.substr(sign + 1), Culture::Invariant());
        // An interval of 0 or less would let CheckAgain evaluate the rule without a real pause. It
        // is refused, and the former interval stays.
        if (!seconds || *seconds <= 0) {
            CDebug::LogError("AvailabilityRequirement: no interval in ", UpdateConditionExpression);
            continue;
        }
        _updateInterval = float(*seconds);
        // A running routine takes up the new interval at its next wait. A second one would only
        // double the checks.
        if (_updateRoutine) continue;
        // Nothing runs on an object that is hidden.
        bool hides = _visualBehavior == VisualBehavior::Disable;
        // At the first enabling the rule's own VisualBehavior has not been taken over yet, so the
        // component's field decides which of the two runs the routine.
        _updateRoutine =
            hides ? G::CoroutineManager()->StartRoutine(CheckAgain()) : StartRoutine(CheckAgain());
    }
}

Routine AvailabilityRequirement::CheckAgain() {
    // Only a change since the last check is shown. An availability forced from outside therefore
    // lasts until the rule's own result flips or the object is enabled again.
    bool was = requirement->MeetRequirement();
    while (true) {
        co_await WaitReal(Seconds(_updateInterval));
        bool is = requirement->MeetRequirement();
        if (is != was) ForceAvailability(is);
        was = is;
    }
}

void AvailabilityRequirement::OnDisable() {
    // With Disable the routine has to go on while the object is hidden, since it is what notices
    // that the rule holds again.
    if (_visualBehavior != VisualBehavior::Disable) _updateRoutine.Stop();
}

// ---- Showing it

void AvailabilityRequirement::RecordSubtree() {
    // Inactive parts are recorded too, so they have the right look when they are switched on
    // later. What is added below the object afterwards is not covered.
    object->Visit(Inactive::Include, [this](SceneObject& one) {
        for (Image* image : one.GetComponents<Image>())
            images.push_back({image, image->color, image->material, image->tapTarget});
        for (Button* button : one.GetComponents<Button>()) buttons.push_back({button, button->IsEnabled()});
        for (Animator* animator : one.GetComponents<Animator>())
            animators.push_back({animator, animator->IsEnabled()});
        for (Particles* cloud : one.GetComponents<Particles>()) particles.push_back(cloud);
        for (Text* text : one.GetComponents<Text>()) texts.push_back({text, text->color});
        for (TextMesh* text : one.GetComponents<TextMesh>()) worldTexts.push_back({text, text->color});
    });
}

void AvailabilityRequirement::SetAvailability(int mode) {
    // The test of prepared comes first and guards the pointer: before the first successful reading
    // requirement can be null. Any positive mode means available, any negative one not.
    value = mode == 0 ? prepared && requirement->MeetRequirement() : mode > 0;
    Show(value);
}

static constexpr Color Grey{0.75f, 0.75f, 0.75f, 1};

void AvailabilityRequirement::Show(bool available) {
    for (ImageLook& look : images)
        if (look.image && available) look.image->tapTarget = look.tapTarget;
    // Availability never enables more than there was: a button that was disabled when recorded
    // stays disabled while the rule holds. The animators below follow the same rule.
    for (auto& [button, enabled] : buttons)
        if (button) button->SetEnabled(available && enabled);

    if (_visualBehavior == VisualBehavior::Disable) object->SetActive(available);
    if (_visualBehavior != VisualBehavior::GreyOut) return;
    for (ImageLook& look : images) {
        if (!look.image) continue;
        // Grey takes the alpha the image has now, so a see-through image does not turn solid. The
        // way back restores the recorded colour with its own alpha.
        look.image->color = available ? look.color : Color{Grey.r, Grey.g, Grey.b, look.image->color.a};
        look.image->material = available ? look.material : G::UI()->materialGrayScale;
    }
    for (auto& cloud : particles)
        if (cloud) cloud->SetEnabled(available);
    for (auto& [text, color] : texts)
        if (text) text->color = available ? color : Grey;
    for (auto& [text, color] : worldTexts)
        if (text) text->color = available ? color : Grey;
    for (auto& [animator, enabled] : animators)
        if (animator) animator->SetEnabled(available && enabled);
}

// ---- Answering taps

void AvailabilityRequirement::OnPointerUp(PointerEvent event) {
    // The finger has left, or moves a list.
    if (event && (!event->canClick || !event->object || !event->object->IsChildOf(object))) return;

    // The value last shown picks the text; the rule is not evaluated anew for a tap. An empty text
    // means no popup, but targetButton can still get the tap.
    const std::string& feedback = value ? ClickFeedbackWhenActive : ClickFeedback;
    if (!feedback.empty()) G::Popup()->ShowFeedbackPopup(feedback, -1);
    // A button on this very object has heard the tap itself.
    if (targetButton && targetButton->object != object) EventSystem::Click(targetButton->object);
}
