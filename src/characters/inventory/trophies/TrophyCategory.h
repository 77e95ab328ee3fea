#pragma once

#include "characters/Inventory.h"
#include "platform/ui/Button.h"

class TrophyPage;

// A button with one of the story's icons, which shows the trophies about it.
class TrophyCategory : public Component {
public:
    CLASS(TrophyCategory, Component)
    FIELDS(selectedGO, inventoryIcon, sortingButton)

    void Init(TrophyPage& itsPage, Inventory& icon);
    void UpdateSelectedCat(int selectedID);
    int ID() const { return id; }  // of its icon

protected:
    void Awake() override;

    Ref<SceneObject> selectedGO;
    Ref<Image> inventoryIcon;
    Ref<Button> sortingButton;

private:
    void OnSortClicked();

    Ref<TrophyPage> page;
    int id = 0;
    bool isSelected = false;
};
