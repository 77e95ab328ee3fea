/*
 * Builds the list's items anew at each opening and destroys them at closing, so changed options
 * show at the next opening. A click on the widget toggles the list, and a click on an item closes
 * it and sets the value. The selection in EventSystem keeps the list open: once it is neither this
 * object nor one below it, LateUpdate closes the list.
 */
#include "platform/ui/Dropdown.h"

#include <algorithm>

#include "platform/object/Template.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/ContentListener.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Layout.h"
#include "platform/ui/ScrollView.h"

REGISTER_CLASS(Dropdown)

static constexpr int aboveAll = 1 << 20;  // as a canvas's order

void Dropdown::Awake() {
    if (item) item->SetActive(false);
    // Has to be read before FitList first changes the height, as each later fit starts from it.
    if (list) listHeight = list->Size().y;
    Close();
    RefreshCaption();
}

void Dropdown::SetOptions(std::vector<std::string> newOptions) {
    options = std::move(newOptions);
    SetValueSilently(value);
}

void Dropdown::SetValueSilently(int newValue) {
    // The inner max keeps the upper bound at 0 when there are no options; std::clamp needs bounds
    // in order.
    value = std::clamp(newValue, 0, std::max(int(options.size()) - 1, 0));
    RefreshCaption();
}

void Dropdown::SetValue(int newValue) {
    int former = value;
    SetValueSilently(newValue);
    // Compares after clamping: with three options and value 2, SetValue(9) ends at 2 again and
    // tells nobody.
    if (value == former) return;
    CallContentListener(*this, onValueChanged, value);
    OnValueChanged.Raise(value);
}

void Dropdown::RefreshCaption() {
    if (caption) caption->SetText(value < int(options.size()) ? options[value] : "");
}

void Dropdown::OnPointerClick(PointerEvent) {
    if (!IsInteractable()) return;
    if (IsOpen())
        Close();
    else
        Open();
}

void Dropdown::Open() {
    if (!list || !item) return;
    for (int i = 0; i < int(options.size()); ++i) AddItem(i);
    Canvas* canvas = list->GetOrAddComponent<Canvas>();
    canvas->order = aboveAll;
    list->SetActive(true);
    FitList();
    // Without this, an opening by code could be undone by the next LateUpdate, which looks for the
    // selection here.
    EventSystem::SetSelected(object);
}

void Dropdown::FitList() {
    ScrollView* view = item->GetComponentInParents<ScrollView>();
    if (!view || !view->object->IsChildOf(list)) return;
    // The previous opening may have shrunk the list, so it is measured at full height again.
    list->SetHeight(listHeight);
    Layout::Rebuild(list);
    float tooHigh = view->object->Size().y - item->Parent()->Size().y;
    // With a list of 420, a view of 400 and items of 150 together, 250 are too many and the list
    // becomes 170 high.
    if (tooHigh > 0) list->SetHeight(listHeight - tooHigh);
    view->SetVerticalPosition(1);
}

void Dropdown::AddItem(int index) {
    SceneObject* copy = Instantiate(item.Get(), item->Parent() ? item->Parent() : list.Get());
    copy->name = "option " + std::to_string(index);
    if (Text* text = copy->GetComponentInChildren<Text>(Inactive::Include)) text->SetText(options[index]);
    if (Button* button = copy->GetComponent<Button>())
        button->OnClick += Action(this, [this, index] {
            // Closing first lets listeners of the new value find the list already shut.
            Close();
            SetValue(index);
        });
    copy->SetActive(true);
    items.push_back(copy);
}

void Dropdown::Close() {
    if (list) list->SetActive(false);
    for (const Ref<SceneObject>& copy : std::exchange(items, {}))
        if (copy) copy->Destroy();
}

void Dropdown::LateUpdate() {
    Selectable::LateUpdate();
    SceneObject* selected = EventSystem::Selected();
    if (IsOpen() && !(selected && selected->IsChildOf(object))) Close();  // a tap elsewhere
}
