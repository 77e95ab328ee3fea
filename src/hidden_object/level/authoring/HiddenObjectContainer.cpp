/*
 * Lists the names of an object's direct children in a small JSON text file, for use while
 * authoring.
 */
#include "hidden_object/level/authoring/HiddenObjectContainer.h"

#include "core/util/Util.h"

REGISTER_CLASS(HiddenObjectContainer)

void HiddenObjectContainer::checkChild() {
    Log::Info("check child " + std::to_string(object->ChildCount()));
    std::string names;
    // "B-" anywhere in a name leaves the child out. The first name gets no comma before it.
    for (const SceneObject* child : object->ChildList())
        if (child->name.find("B-") == std::string::npos)
            names += (names.empty() ? "\"" : ", \"") + child->name + "\"";

    Log::Info("Create Hidden Object Container file " + object->name);
    Util::WriteFile(Util::GetPersistentDataPathByPlatform(), object->name + ".txt",
                    "{\"name\": [" + names + "]}");
}
