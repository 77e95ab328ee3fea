#pragma once

#include "hidden_object/level/HOScriptableData.h"
#include "platform/object/Component.h"

// Lights of a level that show what takes no more objects. Leave their objects active in content: they hide
// themselves.

class DroneFullGlow : public Component {
public:
    CLASS(DroneFullGlow, Component)
    FIELDS(HOData, colorType)

    std::shared_ptr<HOScriptableData> HOData = HOScriptableData::myInstance();
    ObjectColorType colorType = ObjectColorType::None;  // of the drone

protected:
    void Start() override;
};

class WarehouseFullGlow : public Component {
public:
    CLASS(WarehouseFullGlow, Component)
    FIELDS(HOData)

    std::shared_ptr<HOScriptableData> HOData = HOScriptableData::myInstance();

protected:
    void Start() override;
};
