/*
 * Puts groups of pictures into the slots of a layout and takes them down again. ShowPrefab checks
 * the parameters, makes a Picture for each slot in use, lets Fetch load it as a sprite or a
 * template, and starts Hold, which waits for the loading, keeps the group up and hands it to
 * Remove. Routines and callbacks share the Picture records: `pictures` lists those not yet
 * removed, while isLoading and isRemoved tell a late callback what has happened meanwhile. Hold
 * compares KD::step with the step it began in, to notice that the dialogue has moved on without
 * it.
 */
#include "dialogue/scene/UIPrefabManager.h"

#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "core/engine/CDebug.h"
#include "dialogue/scene/UIDialogue.h"
#include "platform/base/Time.h"
#include "platform/object/Template.h"
#include "platform/text/ParseNumber.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(UIPrefabManager)

namespace {

using Variables = UIPrefabManager::Variables;
using Slot = Ref<SceneObject> UIPrefabManager::*;

// The first `count` slots of a row; the others leave their room to them.
struct Layout {
    size_t count;
    std::vector<Slot> row;
};

const Layout& LayoutOf(PopupMode mode) {
    using M = UIPrefabManager;
    static const std::vector<Slot> small{&M::SlotNarrativeSmall1, &M::SlotNarrativeSmall2,
                                         &M::SlotNarrativeSmall3, &M::SlotNarrativeSmall4};
    static const std::vector<Slot> medium{&M::SlotNarrativeMedium1, &M::SlotNarrativeMedium2};
    static const std::vector<Slot> characters{&M::SlotDialogue1, &M::SlotDialogue2, &M::SlotDialogue3,
                                              &M::SlotDialogue4};
    // Indexed by the value of the enum, so the entries must keep the order of PopupMode: small_3
    // is 2 and gets three slots of the small row, with the fourth switched off.
    static const Layout layouts[] = {
        {1, small},
        {2, small},
        {3, small},
        {4, small},
        {1, medium},
        {2, medium},
        {1, {&M::SlotNarrativeLarge}},
        {2, characters},
        {4, characters},
        {1, {&M::SlotFullscreen}},
        {1, {&M::SlotCustom}},
    };
    return layouts[int(mode)];
}

// Files are written in the invariant culture, whatever the device's locale.
std::optional<double> NumberIn(const Variables& parameters, const std::string& key) {
    // None both for an absent key and for text that is not a number, so FindMissing reports either
    // of them.
    auto found = parameters.find(key);
    return found == parameters.end() ? std::nullopt : ParseDouble(found->second, Culture::Invariant());
}

// The first thing that the action ought to say; empty when nothing is missing.
std::string FindMissing(const Variables& parameters, PopupMode mode) {
    std::vector<std::string> numbers{"duration"};
    if (mode == PopupMode::custom) numbers.insert(numbers.end(), {"x", "y", "w", "h"});
    for (const std::string& key : numbers)
        if (!NumberIn(parameters, key)) return key;
    if (!parameters.contains("mode")) return "mode";
    // Names count from 1: medium_2 needs name1 and name2, and ShowPrefab ignores any further ones.
    for (size_t i = 1; i <= LayoutOf(mode).count; ++i)
        if (std::string key = "name" + std::to_string(i); !parameters.contains(key)) return key;
    return "";
}

// Those whose names begin with `key`: Name1, Name2...
std::vector<std::string> ValuesOf(const Variables& parameters, std::string_view key) {
    // The case of letters counts: "Name" finds Name1, but not name1.
    std::vector<std::string> values;
    for (const auto& [name, value] : parameters)
        if (name.starts_with(key)) values.push_back(value);
    return values;
}

}  // namespace

// ---- Pictures come

void UIPrefabManager::ShowPrefab(Variables parameters) {
    // May be null. Then nothing pauses, and the pictures get the action ID -1.
    const KELD_Data::ActionNode* action = KD::currentActionNode;
    bool pauses = action && action->pauseHere;
    PopupMode shown = ParseEnum<PopupMode>(parameters["mode"]);
    if (std::string missing = FindMissing(parameters, shown); !missing.empty()) {
        CDebug::LogError("The dialogue shows a picture without saying its ", missing);
        // Hold, which would lead on, is not started in this case, so a pausing action has to go on
        // from here.
        if (pauses) KD::Next();
        return;
    }

    ShowBorders(shown == PopupMode::fullscreen);
    const Layout& layout = LayoutOf(shown);
    Pictures group;
    // FindMissing has parsed this number already, and x, y, w and h for custom, so these optionals
    // hold values.
    Seconds duration(*NumberIn(parameters, "duration"));
    for (size_t i = 0; i < layout.row.size(); ++i) {
        SceneObject* slot = this->*layout.row[i];
        slot->SetActive(i < layout.count);
        if (i >= layout.count) continue;
        auto picture = std::make_shared<Picture>();
        picture->name = parameters["name" + std::to_string(i + 1)];
        picture->actionID = action ? action->ID : -1;
        picture->slot = slot;
        picture->isFullscreen = shown == PopupMode::fullscreen;
        auto number = [&](const char* key) { return float(*NumberIn(parameters, key)); };
        if (shown == PopupMode::custom) picture->rect = {number("x"), number("y"), number("w"), number("h")};
        group.push_back(picture);
    }
    // The group is entered before it is fetched, so that it can be removed while it is still
    // loading.
    pictures.insert(pictures.end(), group.begin(), group.end());
    for (const PicturePtr& picture : group) Fetch(picture);
    StartRoutine(Hold(group, duration, pauses));
}

// Remove takes its pictures off the list before it waits for their fade, so those on their way out
// no longer count.
bool UIPrefabManager::HasFullscreen() const {
    return !Find(&Picture::isFullscreen).empty();
}

void UIPrefabManager::ShowBorders(bool isFullscreen) {
    FullscreenBorders->SetActive(isFullscreen);
    FullscreenBlackBG->SetEnabled(isFullscreen);
}

// Tries the name as a sprite first, then as a template; one that is neither leaves an error and a
// Picture without an object. Both ways must end isLoading, or Hold would wait for ever.
void UIPrefabManager::Fetch(PicturePtr picture) {
    auto showTemplate = [this, picture](std::shared_ptr<Template> source) {
        picture->isLoading = false;
        // Remove may be through with this picture already, and an object made now might never be
        // destroyed.
        if (picture->isRemoved) return;
        if (source)
            Place(*picture, Instantiate(source));
        else
            CDebug::LogError("Couldn't create popup image... ", picture->name);
    };
    auto showSprite = [this, picture, showTemplate](std::shared_ptr<Sprite> sprite) {
        // A picture removed meanwhile takes the second branch too, where showTemplate ends its
        // loading without making anything.
        if (sprite && !picture->isRemoved)
            StartRoutine(ShowSprite(picture, sprite));
        else
            G::AssetBundle()->FetchAssetAsync<Template>(picture->name, {this, showTemplate});
    };
    G::AssetBundle()->FetchSpriteAsync(picture->name, {this, showSprite});
}

Routine UIPrefabManager::ShowSprite(PicturePtr picture, std::shared_ptr<Sprite> sprite) {
    auto object = new SceneObject();
    Image* image = object->AddComponent<Image>();
    image->tapTarget = image->maskable = false;
    image->keepAspect = true;
    image->SetAlpha(0);
    // Placed while still transparent, so that Remove knows the object and can destroy it even
    // during the wait below.
    Place(*picture, object);
    co_await image->Prepare(*sprite);

    picture->isLoading = false;
    // The object may have been destroyed during the wait, so `image` must not be touched before
    // this check.
    if (picture->isRemoved) co_return;
    // Set only now, as Remove fades whatever has an image, and until here there was nothing to
    // see.
    picture->image = image;
    image->sprite = sprite;
    FadeTo(image, 1, 0.5_s);
}

void UIPrefabManager::Place(Picture& picture, SceneObject* object) {
    object->name = picture.name;
    object->SetParent(picture.slot, Placement::KeepLocal);
    object->SetLocalScale({1, 1, 1});
    object->SetPivot({0.5f, 0.5f});
    // The rect is measured from the middle of the slot: x=0, y=50, w=100, h=100 gives a square of
    // 100 whose centre lies 50 off the slot's middle.
    if (picture.rect) {
        object->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        object->SetSizeDelta({picture.rect->width, picture.rect->height});
        object->SetAnchoredPosition({picture.rect->x, picture.rect->y});
    } else {
        object->SetAnchors({0, 0}, {1, 1});
        object->SetOffsets({}, {});
    }
    picture.object = object;
}

// ---- They are held up, and go

Routine UIPrefabManager::Hold(Pictures group, Seconds duration, bool pauses) {
    // Once KD::step differs from this, the dialogue has gone on by itself, and the stall, the
    // permission to go on and the call of Next would concern a step that is not this group's.
    int step = KD::step;
    if (pauses) KD::stalledStep = step;
    // Also those of others, which would cover what follows.
    Pictures fullscreen = Find(&Picture::isFullscreen);
    while (std::ranges::any_of(group, &Picture::isLoading, &PicturePtr::operator*)) co_await NextFrame();
    if (step == KD::step) KD::stalledStep = -1;

    double end = Time::Now() + duration.value;
    // With duration=3 the group stays three seconds, or less if it pauses and its step is left
    // earlier. With 0 a pausing group stays until the step changes, and the others do not wait
    // here at all.
    if (duration > 0_s) {
        while (Time::Now() < end && !(pauses && step != KD::step)) co_await NextFrame();
    } else if (pauses) {
        // Allows the tap that ends the wait below.
        if (step == KD::step) UIDialogue::canGoNextNode = true;
        while (step == KD::step) co_await NextFrame();
    }

    // The list was taken before the waiting, so fullscreen pictures that came later are not in it.
    StartRoutine(Remove(fullscreen));
    if (duration <= 0_s && !pauses) co_return;  // they stay until somebody removes them
    // After a timed hold the story is led on from here. After a tap the step has changed already,
    // and another Next would go one too far.
    if (pauses && step == KD::step) KD::Next();
    StartRoutine(Remove(group));
    ShowBorders(HasFullscreen());
}

// The result is a list of its own, so Remove can erase from `pictures` while it goes through it.
UIPrefabManager::Pictures UIPrefabManager::Find(const std::function<bool(const Picture&)>& isMeant) const {
    Pictures found;
    std::ranges::copy_if(pictures, std::back_inserter(found),
                         [&](const PicturePtr& picture) { return isMeant(*picture); });
    return found;
}

// Takes the list by value: the routine outlives its caller's temporaries, and RemoveAllPrefabs
// passes `pictures` itself, which shrinks in the loop.
Routine UIPrefabManager::Remove(Pictures removed) {
    bool isFading = false;
    for (const PicturePtr& picture : removed) {
        std::erase(pictures, picture);
        picture->isRemoved = true;
        if (!picture->image) continue;
        Tween::KillAll(picture->image);
        FadeTo(picture->image, 0, 0.25_s);
        isFading = true;
    }
    // As long as the fades, which all run together, so one wait does for the group. Templates
    // alone have nothing to fade and go at once.
    if (isFading) co_await WaitReal(0.25_s);
    for (const PicturePtr& picture : removed)
        if (picture->object) picture->object->Destroy();
}

// A name removes every listed picture that bears it, whichever action showed it.
void UIPrefabManager::RemovePrefabByName(Variables parameters) {
    std::vector<std::string> names = ValuesOf(parameters, "Name");
    StartRoutine(
        Remove(Find([&](const Picture& picture) { return std::ranges::count(names, picture.name) > 0; })));
}

// IDs are compared as text: 42 matches a picture of action 42, but 042 does not. Without any Id
// the call does nothing.
void UIPrefabManager::RemovePrefabByDialogueId(Variables parameters) {
    std::vector<std::string> ids = ValuesOf(parameters, "Id");
    if (ids.empty()) return;
    StartRoutine(Remove(Find([&](const Picture& picture) {
        return std::ranges::count(ids, std::to_string(picture.actionID)) > 0;
    })));
    ShowBorders(HasFullscreen());
}

void UIPrefabManager::RemoveAllPrefabs() {
    StartRoutine(Remove(pictures));
}

// ---- To try it out

void UIPrefabManager::Update() {
    // Reset as it is read, so setting TestNow shows the layout once. The numbers are turned into
    // text because ShowPrefab takes its parameters as a dialogue file gives them.
    if (!std::exchange(TestNow, false)) return;
    auto number = [](float value) { return std::to_string(value); };
    ShowPrefab({{"mode", ToString(mode)},
                {"duration", number(testduration)},
                {"name1", name1},
                {"name2", name2},
                {"name3", name3},
                {"name4", name4},
                {"x", number(xVal)},
                {"y", number(yVal)},
                {"w", number(wVal)},
                {"h", number(hVal)}});
}
