#include "hidden_object/level/authoring/HiddenObjectContainer.h"

#include "core/util/Util.h"

REGISTER_CLASS(HiddenObjectContainer)

void HiddenObjectContainer::checkChild() {
    Log::Line("check child " + std::to_string(object->ChildCount()));
    std::string names;
    for (const SceneObject* child : object->ChildList())
        if (child->name.find("B-") == std::string::npos)
            names += (names.empty() ? "\"" : ", \"") + child->name + "\"";

    Log::Line("Create Hidden Object Container file " + object->name);
    Util::WriteFile(Util::GetPersistentDataPathByPlatform(), object->name + ".txt",
                    "{\"name\": [" + names + "]}");
}
