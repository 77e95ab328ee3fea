#include "platform/ui/ContentListener.h"

#include "platform/object/Scenes.h"
#include "platform/text/ParseNumber.h"

namespace {

Component* FindInScenes(std::string_view className) {
    Component* found = nullptr;
    for (Scene* scene : Scenes::All())
        for (SceneObject* root : scene->Roots())
            root->Visit(Inactive::Include, [&](SceneObject& object) {
                if (!found) found = object.GetComponent(className);
            });
    return found;
}

Component* FindReceiver(const SceneObject* widget, std::string_view className) {
    for (const SceneObject* object = widget; object; object = object->Parent())
        if (Component* found = object->GetComponent(className)) return found;
    return FindInScenes(className);
}

}  // namespace

void CallContentListener(const Component& widget, std::string_view listener, const Variant& value) {
    if (listener.empty()) return;
    size_t dot = listener.find('.'), bracket = listener.find('(');
    std::string_view className = listener.substr(0, dot);
    Component* receiver = dot == listener.npos ? nullptr : FindReceiver(widget.object, className);
    if (!receiver) {
        Log::Error(widget.ToText() + ": nobody to call for \"" + std::string(listener) + "\"");
        return;
    }

    std::string_view method =
        listener.substr(dot + 1, bracket == listener.npos ? bracket : bracket - dot - 1);
    Variant argument = value;
    if (listener.ends_with("(true)")) argument = true;
    if (listener.ends_with("(false)")) argument = false;
    if (bracket != listener.npos)
        if (auto number = ParseInt(listener.substr(bracket + 1, listener.size() - bracket - 2)))
            argument = *number;
    Guarded(listener, [&] {
        if (!CallByName(*receiver, method, argument))
            Log::Error(widget.ToText() + ": " + std::string(className) + " has no method for \"" +
                       std::string(listener) + "\"");
    });
}
