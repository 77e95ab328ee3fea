#pragma once

#include "hidden_object/meta/AbstractCharacter.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class PanelInventoryCollectionCards;

// The card of a commander or a drone. Who is not there yet says which chapter brings them.
class CollectionCommanderDroneItem : public Component {
public:
    CLASS(CollectionCommanderDroneItem, Component)
    FIELDS(selectedGO, panelLoadingGO, panelLevelGO, levelText, nameText, assignText, commanderDroneImage,
           assignButton, panelAvailableGO, panelUnavailableGO, unavailableDescText, normalTextColor,
           selectedTextColor, selectedScale)

    void Init(PanelInventoryCollectionCards& panel, AbstractCharacter& who, const std::string& name);
    void UpdateUI();                    // then: its level, its picture, and whether it is available
    void SetSelected(bool isSelected);  // it is assigned to the chapter

    AbstractCharacter& Who() const { return *who; }
    const std::string& Name() const { return nameText->GetText(); }  // in the player's language
    bool IsAvailable() const { return isAvailable; }

    Ref<SceneObject> selectedGO, panelLoadingGO, panelLevelGO;
    Ref<Text> levelText, nameText, assignText;
    Ref<Image> commanderDroneImage;
    Ref<Button> assignButton;
    Ref<SceneObject> panelAvailableGO, panelUnavailableGO;
    Ref<Text> unavailableDescText;
    Color normalTextColor, selectedTextColor;
    float selectedScale = 1;

protected:
    void Awake() override;

private:
    void ShowAvailable();
    void ShowAssigned();

    Ref<PanelInventoryCollectionCards> panel;
    Ref<AbstractCharacter> who;
    bool isAvailable = false, isSelected = false;
};
