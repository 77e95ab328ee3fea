#pragma once

#include <map>
#include <optional>

#include "platform/object/Component.h"
#include "platform/ui/Image.h"

class Template;

ENUM(PopupMode, small_1, small_2, small_3, small_4, medium_1, medium_2, large_bottom, character_2,
     character_4, fullscreen, custom)

// Holds pictures up over the story: a letter, a key, a whole page. Dialogue files call it by name:
//
//     *! UIPrefabManager.ShowPrefab mode=small_2 duration=0 name1=seen-key name2=seen-flower
//
// They stay for `duration` seconds, or until the next tap when it is 0. Those of an action that does not wait
// and says 0 stay until they are removed. A name is that of a sprite or a template (a
// prefab, see platform/object/Template.h).
class UIPrefabManager : public Component {
public:
    CLASS(UIPrefabManager, Component)
    FIELDS(SlotNarrativeSmall1, SlotNarrativeSmall2, SlotNarrativeSmall3, SlotNarrativeSmall4,
           SlotNarrativeMedium1, SlotNarrativeMedium2, SlotNarrativeLarge, SlotNarrativeFull, SlotDialogue1,
           SlotDialogue2, SlotDialogue3, SlotDialogue4, SlotFullscreen, SlotCustom, FullscreenBorders,
           FullscreenBlackBG, TestNow, mode, name1, name2, name3, name4, testduration, xVal, yVal, wVal, hVal)
    METHODS(ShowPrefab, RemovePrefabByName, RemovePrefabByDialogueId, RemoveAllPrefabs)

    using Variables = std::map<std::string, std::string>;  // of the action that calls
    void ShowPrefab(Variables parameters);                // mode, duration, name1...; x, y, w, h for "custom"
    void RemovePrefabByName(Variables parameters);        // Name1, Name2...
    void RemovePrefabByDialogueId(Variables parameters);  // Id1...: of the actions that have shown them
    void RemoveAllPrefabs();

    Ref<SceneObject> SlotNarrativeSmall1, SlotNarrativeSmall2, SlotNarrativeSmall3, SlotNarrativeSmall4;
    Ref<SceneObject> SlotNarrativeMedium1, SlotNarrativeMedium2, SlotNarrativeLarge, SlotNarrativeFull;
    Ref<SceneObject> SlotDialogue1, SlotDialogue2, SlotDialogue3, SlotDialogue4;
    Ref<SceneObject> SlotFullscreen, SlotCustom;
    Ref<SceneObject> FullscreenBorders;
    Ref<Image> FullscreenBlackBG;

    // For authors: set TestNow to see a layout as soon as the scene opens.
    bool TestNow = false;
    PopupMode mode = PopupMode::small_1;
    std::string name1, name2, name3, name4;
    float testduration = 3, xVal = 0, yVal = 0, wVal = 100, hVal = 100;

protected:
    void Update() override;

private:
    struct Picture {
        std::string name;
        int actionID = -1;
        Ref<SceneObject> slot;
        std::optional<Rect> rect;  // in the slot; without one it fills the slot
        bool isFullscreen = false;
        bool isLoading = true;
        bool isRemoved = false;
        Ref<SceneObject> object;  // null while it is loading, and when it does not exist
        Ref<Image> image;         // null for templates
    };
    using PicturePtr = std::shared_ptr<Picture>;
    using Pictures = std::vector<PicturePtr>;

    bool HasFullscreen() const;
    void ShowBorders(bool isFullscreen);
    void Fetch(PicturePtr picture);
    Routine ShowSprite(PicturePtr picture, std::shared_ptr<Sprite> sprite);
    void Place(Picture& picture, SceneObject* object);
    Routine Hold(Pictures group, Seconds duration, bool pauses);
    Routine Remove(Pictures removed);
    Pictures Find(const std::function<bool(const Picture&)>& isMeant) const;

    Pictures pictures;  // all that are shown, or about to be
};
