#pragma once

#include "hidden_object/meta/CommanderData.h"
#include "hidden_object/meta/DroneData.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// A commander or a drone to choose for the current chapter. Who is not there yet says which chapter brings
// them.
class CommanderDroneItem : public Component {
public:
    CLASS(CommanderDroneItem, Component)
    FIELDS(commanderDroneNameText, unavailableDescText, commanderDroneImage, backgroundPanelImage,
           panelAvailableGO, panelUnavailableGO, loadingSG, commanderDroneButton)

    void InitCommander(CommanderData* commander);
    void InitDrone(DroneData* drone);
    Event<> OnSelected;

    Ref<Text> commanderDroneNameText, unavailableDescText;
    Ref<Image> commanderDroneImage, backgroundPanelImage;
    Ref<SceneObject> panelAvailableGO, panelUnavailableGO, loadingSG;
    Ref<Button> commanderDroneButton;

protected:
    void Awake() override;

private:
    void ShowAvailable(const Chapter* unlocksAt);
    void OnClickCommanderDroneButton();

    Ref<CommanderData> _commander;
    Ref<DroneData> _drone;
};
