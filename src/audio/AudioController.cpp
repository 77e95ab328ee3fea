#include "audio/AudioController.h"

#include "core/engine/G.h"

REGISTER_CLASS(AudioController)

AudioController* G::AudioController() {
    return ::AudioController::GetPrefabInstance();
}
