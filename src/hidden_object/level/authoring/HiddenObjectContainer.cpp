#include "hidden_object/level/authoring/HiddenObjectContainer.h"

#include "core/util/Util.h"
#include "platform/reflect/Json.h"

REGISTER_CLASS(HiddenObjectContainer)

void HiddenObjectContainer::checkChild() {
    Log::Line("check child " + std::to_string(object->ChildCount()));
    Json::List names;
    for (const SceneObject* child : object->ChildList())
        if (child->name.find("B-") == std::string::npos) names.push_back(child->name);

    Log::Line("Create Hidden Object Container file " + object->name);
    Util::WriteFile(Util::GetPersistentDataPathByPlatform(), object->name + ".txt",
                    Json(Json::Members{{"name", names}}).Write());
}
