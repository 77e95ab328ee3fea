#include "audio/AudioController.h"

REGISTER_CLASS(AudioController)

AudioController* G::AudioController() {
    return ::AudioController::GetPrefabInstance();
}
