#include "hidden_object/level/HOScriptableData.h"

#include "platform/base/PerGame.h"

REGISTER_CLASS(HOScriptableData)

const std::shared_ptr<HOScriptableData>& HOScriptableData::myInstance() {
    static PerGame<std::shared_ptr<HOScriptableData>> instance;
    if (!*instance) *instance = std::make_shared<HOScriptableData>();
    return *instance;
}
