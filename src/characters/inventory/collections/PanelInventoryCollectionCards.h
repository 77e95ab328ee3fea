#pragma once

#include "characters/inventory/collections/CollectionCommanderDroneItem.h"
#include "platform/ui/InputField.h"

class Chapter;

// What the pages of commanders and of drones have in common: a card for each of them, one of which is
// assigned to the chapter, and a field to search them by name.
class PanelInventoryCollectionCards : public Component {
public:
    CLASS(PanelInventoryCollectionCards, Component)
    FIELDS(container, prefabCollectionCommanderDroneItem, noResultText, inputTextFind)

    void Show();                                 // makes missing cards, and brings the others up to date
    void Find(std::string text);                 // fuzzy: a letter or two may be mistyped
    void Assign(CollectionCommanderDroneItem&);  // to the current chapter
    virtual std::string AssignText() const = 0;  // on a button; keys of texts
    virtual std::string AssignedText() const = 0;

    Ref<SceneObject> container;
    Ref<CollectionCommanderDroneItem> prefabCollectionCommanderDroneItem;
    std::vector<Ref<CollectionCommanderDroneItem>> listItems;
    Ref<CollectionCommanderDroneItem> selectedItem;  // assigned to the chapter; may be null
    Ref<Text> noResultText;
    Ref<InputField> inputTextFind;

protected:
    void Awake() override;
    void OnEnable() override { Show(); }

    struct Entry {
        AbstractCharacter* who;
        std::string name;
    };
    virtual std::vector<Entry> All() const = 0;
    virtual int& AssignedID(const Chapter& chapter) const = 0;  // in the save

private:
    void AddMissing();
    void Select(CollectionCommanderDroneItem* item);
};
