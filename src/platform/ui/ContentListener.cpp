/*
 * Turns a text from content into a method call. CallContentListener cuts it at the dot and the
 * bracket, FindReceiver looks for the component from the widget upward and then through
 * FindInScenes, and ArgumentOf picks the argument. A missing receiver or method is logged together
 * with the widget and the whole text.
 */
#include "platform/ui/ContentListener.h"

#include <algorithm>

#include "platform/object/Scenes.h"
#include "platform/text/ParseNumber.h"

namespace {

Component* FindInScenes(std::string_view className) {
    Component* found = nullptr;
    for (Scene* scene : Scenes::All())
        for (SceneObject* root : scene->Roots())
            root->Visit(Inactive::Include, [&](SceneObject& object) {
                // The visit goes on after a match, so this check is what keeps the first one.
                if (!found) found = object.GetComponent(className);
            });
    return found;
}

Component* FindReceiver(const SceneObject* widget, std::string_view className) {
    for (const SceneObject* object = widget; object; object = object->Parent())
        if (Component* found = object->GetComponent(className)) return found;
    return FindInScenes(className);
}

// `brackets` are "(true)" or "(2)"; empty ones leave it at the widget's own value.
Variant ArgumentOf(std::string_view brackets, const Variant& value) {
    if (brackets.empty()) return value;
    std::string_view text = brackets.substr(1, brackets.size() - 2);
    if (text == "true" || text == "false") return text == "true";
    if (auto number = ParseInt(text)) return *number;
    // Brackets with neither a truth nor a number inside fall back to the widget's value.
    return value;
}

}  // namespace

void CallContentListener(const Component& widget, std::string_view listener, const Variant& value) {
    if (listener.empty()) return;
    // Without a bracket this becomes the text's size, so that substr(bracket) below gives an empty
    // text and does not throw.
    size_t dot = listener.find('.'), bracket = std::min(listener.find('('), listener.size());
    std::string_view className = listener.substr(0, dot);
    Component* receiver = dot == listener.npos ? nullptr : FindReceiver(widget.object, className);
    if (!receiver) {
        Log::Error(widget.ToString() + ": nobody to call for \"" + std::string(listener) + "\"");
        return;
    }

    // In "UIPanelShop.ShowTab(2)" the dot is at 11 and the bracket at 19, which leaves the 7
    // letters of "ShowTab".
    std::string_view method = listener.substr(dot + 1, bracket - dot - 1);
    Variant argument = ArgumentOf(listener.substr(bracket), value);
    TryRun(listener, [&] {
        if (!CallByName(*receiver, method, argument))
            Log::Error(widget.ToString() + ": " + std::string(className) + " has no method for \"" +
                       std::string(listener) + "\"");
    });
}
