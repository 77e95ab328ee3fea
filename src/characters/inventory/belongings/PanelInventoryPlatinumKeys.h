#pragma once

#include "platform/draw/Particles.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"
#include "ui/framework/NotifBadge.h"

// Where icons become platinum keys, whatever kinds they are of. A page of both inventories.
class PanelInventoryPlatinumKeys : public Component {
public:
    CLASS(PanelInventoryPlatinumKeys, Component)
    FIELDS(topDesc, totalCollectedLabel, totalCollectedAmount, convertButtonLabel, convert, platinumAmount,
           iconContainer, prefabIcon, prefabConverted, _notifBadge)

    void UpdateUI();        // also whenever the page appears
    void OnConvertClick();  // asks first
    void ProceedToConvert();

    Ref<Text> topDesc, totalCollectedLabel, totalCollectedAmount, convertButtonLabel, platinumAmount;
    Ref<Button> convert;
    Ref<SceneObject> iconContainer;
    Ref<Image> prefabIcon;
    Ref<Particles> prefabConverted;  // the new keys
    Ref<NotifBadge> _notifBadge;     // how many keys there would be

protected:
    void Awake() override;
    void OnEnable() override { UpdateUI(); }

private:
    void UpdateConvertData();
    void ShowIcons();

    std::vector<Ref<Image>> icons;
    int platinumToBeConverted = 0;  // the keys that they make
};
