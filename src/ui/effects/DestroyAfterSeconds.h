#pragma once

#include "platform/object/Component.h"

// Gives its object back to the pool some time after it appeared. This is how effects end.
class DestroyAfterSeconds : public Component {
public:
    CLASS(DestroyAfterSeconds, Component)
    FIELDS(m_TimeOut, RealDestroy, m_DetachChildren)
    METHODS(DestroyNow)

    void DestroyNow();
    Routine DestroyMe(float delay);  // seconds

    float m_TimeOut = 1;            // seconds
    bool RealDestroy = false;       // not kept for the next time
    bool m_DetachChildren = false;  // they stay in the scene

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Remove();
};
