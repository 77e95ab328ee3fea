/*
 * Measures in millimetres how large an area of each control takes taps, on the screens of the
 * game. For each screen it gathers the controls that can be used, and asks the event system which
 * control lies under points further and further from the middle. What counts is thus where taps
 * arrive and not how large a control is drawn. Controls that are covered or partly scrolled away
 * are left out, and each name is measured once per screen.
 */
#include <optional>
#include <set>

#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/base/Screen.h"
#include "platform/object/Scenes.h"
#include "platform/ui/Button.h"
#include "platform/ui/EventSystem.h"
#include "support/AllScreens.h"

namespace {

// In millimetres, but for the pixels at the edges
constexpr float enough = 6.85f, enoughToClose = 8.85f;

// The lines of the small menu fill the screen from top to bottom.
constexpr float enoughInMenu = 6.6f;

// A tap often hits a picture or label inside the control, so the search goes up through the
// parents. Null when nothing is hit or no control is above it.
const Selectable* ControlAt(Vector2 point) {
    SceneObject* hit = EventSystem::HitTest(point);
    return hit ? hit->GetComponentInParents<Selectable>() : nullptr;
}

// How far taps reach the control from there, in millimetres, up to the width of a finger.
float Reach(const Selectable* control, Vector2 from, Vector2 way) {
    // Halves the gap between a distance that hits and one taken as a miss, nine times from 9 mm to
    // below 0.02 mm. This supposes that the area has no holes along the way. The conditional picks
    // which of the two bounds moves to the middle.
    float reached = 0, missed = 9;
    while (missed - reached > 0.02f) {
        float middle = (reached + missed) / 2;
        Vector2 point = from + way * (middle * Screen::PixelsPerMillimetre());
        (ControlAt(point) == control ? reached : missed) = middle;
    }
    return reached;
}

std::vector<Selectable*> ShownControls() {
    std::vector<Selectable*> controls;
    for (Scene* scene : Scenes::All())
        for (SceneObject* root : scene->Roots())
            for (Selectable* control : root->GetComponentsInChildren<Selectable>())
                if (control->IsInteractable()) controls.push_back(control);
    return controls;
}

// Copies lose their "(Clone)", so the rows of a list share one name and are measured once. The
// object must have a parent.
std::string NameOf(const SceneObject& object) {
    std::string name = object.Parent()->name + "/" + object.name;
    for (size_t at; (at = name.find("(Clone)")) != std::string::npos;) name.erase(at, 7);
    return name;
}

struct Size {
    float width, height;
};

float WantedFor(const std::string& name) {
    // The menu goes first, so a closing button inside it has the smaller limit. "lose" fits both
    // "close" and "Close".
    if (name.find("extraGO/") != std::string::npos) return enoughInMenu;
    return name.find("lose") != std::string::npos ? enoughToClose : enough;
}

// None when it is covered, or scrolled away in part.
std::optional<Size> TapSizeOf(const Selectable* control) {
    Vector2 middle = TestGame::MiddleOf(*control->object);
    Rect screen{0, 0, float(Screen::Width()), float(Screen::Height())};
    // If another control takes the tap in the middle, a measurement from there would say nothing
    // about this one.
    if (!screen.Contains(middle) || ControlAt(middle) != control) return {};
    Rect place = TestGame::PlaceOf(*control->object);
    if (place.y < 0 || place.y + place.height > screen.height) return {};
    // Left and right reach make the width, up and down the height, so each is at most about 18 mm.
    return Size{Reach(control, middle, {-1, 0}) + Reach(control, middle, {1, 0}),
                Reach(control, middle, {0, -1}) + Reach(control, middle, {0, 1})};
}

}  // namespace

TEST(TapAreas, AreLargeEnoughForAFingerOnAllScreens) {
    PlayerGame game({.width = 2340, .height = 1080});
    game.StartAtHome();
    std::set<std::string> seen;
    for (const GameScreen& screen : AllScreens(game)) {
        screen.open();
        game.Run(3_s);
        for (const Selectable* control : ShownControls()) {
            std::string name = screen.name + (": " + NameOf(*control->object));
            std::optional<Size> size;
            // Stays empty for a name already measured and for a control that cannot be reached.
            // The latter is not added to seen, so another control of that name still gets its
            // turn.
            if (!seen.contains(name)) size = TapSizeOf(control);
            if (!size) continue;
            seen.insert(name);
            // The narrower side decides: 12 x 6 mm is too small where 6.85 is wanted.
            if (std::min(size->width, size->height) < WantedFor(name))
                ADD_FAILURE() << name << " takes taps on " << size->width << " x " << size->height << " mm";
        }
        // Clears away what the screen left open, so that the next one starts from home.
        game.ClosePopups();
        G::StatusBar()->Reset();
        G::StatusBar()->CloseAllPanels();
        G::UI()->ChangeState(StateMenu::home);
        game.Run(3_s);
    }
    // Controls that cannot be measured are skipped silently, so this makes sure that enough were.
    EXPECT_GT(seen.size(), 200u);
}
