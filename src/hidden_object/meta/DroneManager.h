#pragma once

#include "core/engine/AbstractEngine.h"
#include "hidden_object/meta/DroneData.h"

// The drones. Each chapter has one kind.
class DroneManager : public AbstractEngine<DroneManager> {
public:
    CLASS(DroneManager, PlainEngine)

    DroneData* GetDrone(int id) const;    // none when there is no such one
    DroneData* GetSelectedDrone() const;  // of the current chapter; may be none
    const std::vector<std::unique_ptr<DroneData>>& GetAllDrone() const { return _drones; }
    Event<DroneData&> eventDroneLevelUp;

    Engines Needs() override;

protected:
    void SetUp() override { _drones.clear(); }
    void Begin() override;  // makes them, once

private:
    std::vector<std::unique_ptr<DroneData>> _drones;
};

namespace G {
::DroneManager& DroneManager();
}
