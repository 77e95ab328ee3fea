/*
 * Emits a burst of particles and, in a routine of its own, pulls them to a target frame by frame
 * until none is left.
 */
#include "ui/effects/VivuzivParticleFX.h"

#include "platform/base/Time.h"

REGISTER_CLASS(VivuzivParticleFX)

void VivuzivParticleFX::EmitParticles(int number) {
    if (!m_System) m_System = GetComponent<Particles>();
    if (m_System) m_System->Emit(number);
}

Routine VivuzivParticleFX::FlyToTarget() {
    co_await Wait(0.3_s);
    // Checked anew each frame, as the target may go during the wait.
    while (target && m_System && m_System->Count() > 0) {
        m_System->PullTo(target->Position(), speed * float(Time::Delta()));
        co_await NextFrame();
    }
}
