/*
 * Builds a flattened sibling of a group of items when Run is set. The group is cloned for its own
 * settings, the clone is emptied, and then each suitable item hands over its inner image.
 */
#include "hidden_object/level/authoring/ItemToBasicHiddenObjectItem.h"

#include "core/util/Helper.h"
#include "platform/object/Template.h"
#include "platform/ui/Image.h"

REGISTER_CLASS(ItemToBasicHiddenObjectItem)

void ItemToBasicHiddenObjectItem::Update() {
    // Resets the flag while reading it, so one tick makes one copy.
    if (std::exchange(Run, false)) DoStuff();
}

static Image* FindInnerImage(const SceneObject& item) {
    for (SceneObject* child : item.ChildList())
        if (auto image = child->GetComponent<Image>()) return image;
    return nullptr;
}

void ItemToBasicHiddenObjectItem::DoStuff() {
    if (!ItemTemplate) return;
    SceneObject* copy = Instantiate(object, object->Parent());
    Log::Info("CHILDREN: " + std::to_string(copy->ChildCount()));
    for (SceneObject* child : copy->Children()) child->Destroy();

    for (SceneObject* item : object->Children()) {
        auto whole = item->GetComponent<Image>();
        Image* inner = FindInnerImage(*item);
        // Items without a picture of their own or an inner one, and names starting with "B-", are
        // left out.
        if (!whole || !inner || item->name.starts_with("B-")) continue;
        inner->sprite = whole->sprite;
        SceneObject& plain = *inner->object;
        plain.name = item->name;
        // This moves the inner object itself, so the original item no longer has it.
        plain.SetParent(copy, Placement::KeepLocal);
        Helper::CopyRectTransformSize(*item, plain);
        plain.SetLocalRotation(item->LocalRotation());
        plain.SetLocalScale(item->LocalScale());
    }
}
