/*
 * Switches toggles on and off, alone or as a group in which one stays on. Changes pass through
 * Set, which decides with the group what may happen, and Apply, which shows the new state before
 * it tells the listeners.
 */
#include "platform/ui/Toggle.h"

#include "platform/ui/ContentListener.h"

REGISTER_CLASS(Toggle)
REGISTER_CLASS(ToggleGroup)

void Toggle::Set(bool on, bool notify) {
    if (on == isOn) return;
    if (!group || !group->IsEnabled()) return Apply(on, notify);
    if (!on) return;  // one must stay on

    std::vector<Toggle*> toggles = group->Toggles();
    isOn = true;  // before the former one's listeners look around
    for (Toggle* other : toggles)
        if (other != this && !other->HasEnded() && other->isOn) other->Apply(false, notify);
    // A listener of the former toggle may have switched on a third one, which has already applied
    // "off" to this one; then there is nothing to announce.
    if (isOn) Apply(true, notify);
}

void Toggle::Apply(bool on, bool notify) {
    isOn = on;
    ShowState();
    if (!notify) return;
    CallContentListener(*this, onValueChanged, on);
    OnValueChanged.Raise(on);
}

void Toggle::ShowState() {
    // Left unset by content it binds itself to the toggle's own picture, which is no mark.
    if (checkmark && checkmark->object != object) checkmark->SetEnabled(isOn);
}

void Toggle::OnPointerClick(PointerEvent) {
    if (IsInteractable()) SetOn(!isOn);
}

std::vector<Toggle*> ToggleGroup::Toggles() const {
    // Goes up to the root, as members are known only by their own `group` and may lie anywhere in
    // the hierarchy.
    const SceneObject* root = object;
    while (root->Parent()) root = root->Parent();
    std::vector<Toggle*> toggles = root->GetComponentsInChildren<Toggle>(Inactive::Include);
    std::erase_if(toggles, [this](Toggle* toggle) { return toggle->group != this; });
    return toggles;
}

Toggle* ToggleGroup::Active() const {
    for (Toggle* toggle : Toggles())
        if (toggle->IsOn()) return toggle;
    return nullptr;
}

void ToggleGroup::Start() {
    std::vector<Toggle*> toggles = Toggles();
    if (!toggles.empty() && !Active()) toggles[0]->SetOn(true);
}
