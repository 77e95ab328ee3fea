/*
 * Loads the console's settings on first use and keeps them; an object with default values stands
 * in when the load or the cast gives null.
 */
#include "devtools/ConsoleSettings.h"

#include "platform/assets/Resources.h"
#include "platform/base/PerGame.h"

REGISTER_CLASS(ConsoleSettings)

const ConsoleSettings& ConsoleSettings::Instance() {
    static PerGame<std::shared_ptr<ConsoleSettings>> instance;
    if (!*instance)
        *instance =
            std::dynamic_pointer_cast<ConsoleSettings>(Resources::Load<DataAsset>("Config/ConsoleSettings"));
    if (!*instance) *instance = std::make_shared<ConsoleSettings>();
    return **instance;
}
