/*
 * Makes a button for each template in the samples folder, and a press on it replaces the effect on
 * the stage with a new instance. The buttons inside that instance are all wired to OnButton, which
 * chooses the action from the name of the button's object. Renaming such an object in a template
 * therefore changes what it sets off.
 */
#include "devtools/samples/SampleEffects.h"

#include "hidden_object/level/HOScriptableData.h"
#include "menus/VibrateEffect.h"
#include "platform/assets/Resources.h"
#include "platform/base/Screen.h"
#include "platform/object/Template.h"
#include "platform/ui/Button.h"
#include "platform/ui/Input.h"
#include "platform/ui/Text.h"
#include "ui/effects/DialogBoxShake.h"
#include "ui/effects/VFXManager.h"
#include "ui/effects/VivuzivParticleFX.h"

REGISTER_CLASS(SampleEffects)

static const std::string folder = "Samples/Effects";

void SampleEffects::Awake() {
    for (const std::string& path : Resources::List("Template", folder)) {
        // Cuts off the folder and the slash, 15 + 1 characters: "Samples/Effects/Rain" becomes
        // "Rain".
        std::string effect = path.substr(folder.size() + 1);
        SceneObject* button = Instantiate(buttonEffect.Get(), buttonEffect->Parent());
        button->name = "button" + effect;
        button->GetComponentInChildren<Text>(Inactive::Include)->SetText(effect);
        button->GetComponent<Button>()->OnClick += {this, [this, effect] { Show(effect); }};
        button->SetActive(true);
    }
}

void SampleEffects::Show(const std::string& effect) {
    if (shown) shown->Destroy();
    shown = Instantiate(folder + "/" + effect, stage);
    if (!shown) return;
    for (Button* button : shown->GetComponentsInChildren<Button>(Inactive::Include))
        button->OnClick += {this, [this, name = button->object->name] { OnButton(name); }};
}

// The pointer stands in for tilting the device.
void SampleEffects::Update() {
    // Measured in screen heights from the point (0.9, 0.5), where the device counts as upright. At
    // a height of 1080 that is pixel (972, 540) and gives (0, -1, 0).
    Vector2 tilt = Input::PointerPosition() / float(Screen::Height()) - Vector2{0.9f, 0.5f};
    Input::SetAcceleration({tilt.x, tilt.y - 1, 0});
}

void SampleEffects::OnButton(const std::string& name) {
    HOScriptableData& level = *HOScriptableData::myInstance();
    // The enums are tried in turn, so a name found in an earlier one does not reach the later
    // branches.
    if (auto firework = ParseEnumExactly<VFX>(name)) {
        G::VFXManager()->ShowVFX(*firework, {250, 150});
    } else if (auto strength = ParseEnumExactly<ShakeType>(name)) {
        auto box = shown->GetComponentInChildren<DialogBoxShake>();
        box->type = *strength;
        box->Activate();
    } else if (name == "Vibrate") {
        VibrateEffect::Activate();
    } else if (name == "Buy") {
        auto burst = shown->GetComponentInChildren<VivuzivParticleFX>();
        burst->EmitParticles(30);
        burst->StartRoutine(burst->FlyToTarget());
    } else if (name.starts_with("Rating")) {
        // Reads the last character as a digit: "Rating3" gives 3.
        level.starRating = name.back() - '0';
        level.comboCounter = level.comboCounter + 1;
    } else if (auto drone = ParseEnumExactly<ObjectColorType>(name)) {
        level.droneFull[*drone] = !level.droneFull[*drone];
    } else if (name == "Warehouse") {
        level.warehouseFull = !level.warehouseFull;
    } else if (name == "End") {
        shown->Destroy();
    }
}
