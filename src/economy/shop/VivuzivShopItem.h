#pragma once

#include "core/records/db/EconomyRows.h"
#include "economy/rewards/AvailabilityRequirement.h"
#include "economy/rewards/Reward.h"
#include "ui/widgets/ButtonExtension.h"

// A card of the small Vivuziv shop.
class VivuzivShopItem : public Component {
public:
    CLASS(VivuzivShopItem, Component)
    FIELDS(buyButton, lockButtonGO, itemName, itemPrice, itemIcon, _requirement)

    void InitVivuzivShopItem(std::shared_ptr<const VivuzivShopItemDB> row);
    void OnClickBuy();
    void ProceedBuy();

    Ref<ButtonExtension> buyButton;
    Ref<SceneObject> lockButtonGO;  // lies over the button
    Ref<Text> itemName, itemPrice;
    Ref<Image> itemIcon;
    Ref<AvailabilityRequirement> _requirement;  // off in the template: not all rows have a rule

protected:
    void Awake() override;

private:
    void ApplyRule();

    std::shared_ptr<const VivuzivShopItemDB> _db;
    std::shared_ptr<Reward> _reward;
    double _price = 0;       // Vivuziv
    std::string lastLocale;  // of its texts
};
