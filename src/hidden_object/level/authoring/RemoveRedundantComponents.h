#pragma once

#include "platform/object/Component.h"

// Keeps a component the only one of its kind in the scene, whatever else scenes and templates bring.
class RemoveRedundantComponents : public Component {
public:
    CLASS(RemoveRedundantComponents, Component)
    FIELDS(TargetComponent, RemoveOwnerObject, UpdateRate)

    Ref<Component> TargetComponent;  // stays, with all others on its own object
    bool RemoveOwnerObject = true;   // the others go with their objects
    float UpdateRate = 5;            // seconds

protected:
    void OnEnable() override { updates = StartRoutine(UpdateRoutine()); }
    void OnDisable() override { updates.Stop(); }

private:
    Routine UpdateRoutine();
    void RemoveOthers() const;

    RoutineHandle updates;
};
