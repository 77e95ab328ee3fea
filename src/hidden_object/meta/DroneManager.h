#pragma once

#include "hidden_object/meta/AbstractCharacterManager.h"
#include "hidden_object/meta/DroneData.h"

// The drones. Each chapter has one kind.
class DroneManager : public AbstractCharacterManager<DroneManager, DroneData> {
public:
    CLASS(DroneManager, PlainEngine)

    DroneData* GetDrone(int id) const;  // null when there is no such one
    // Of the current chapter; may be null.
    DroneData* GetSelectedDrone() const { return GetSelected(); }
    const std::vector<std::unique_ptr<DroneData>>& GetAllDrone() const { return characters; }
    Event<DroneData&> eventDroneLevelUp;

protected:
    void Begin() override;
};

namespace G {
::DroneManager& DroneManager();
}
