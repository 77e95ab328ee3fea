/*
 * Runs the game inside a test: it sets clock, folder, screen size and random seed to known values,
 * moves time on by single frames, and plays through the same pointer, key and text reports each
 * time. Input goes through Frame, so its effect is there when the call returns. Objects are looked
 * up by name paths over all scenes, shown ones first. Logged errors are gathered while the game
 * runs and compared with the expected ones in the destructor.
 */
#include "support/TestGame.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/app/Application.h"
#include "platform/app/Device.h"
#include "platform/app/FrameLoop.h"
#include "platform/app/Window.h"
#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/base/Screen.h"
#include "platform/base/Time.h"
#include "platform/data/Folders.h"
#include "platform/draw/Camera.h"
#include "platform/draw/Renderer.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Scenes.h"
#include "platform/routine/Background.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Random.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Input.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/ui/Text.h"
#include "platform/video/VideoPlayer.h"
#include "support/GraphicsContext.h"
#include "support/ProcessFolder.h"

namespace {

// Ends what earlier tests left behind; only then may anything of the new game be made.
std::filesystem::path BeginGame(const std::filesystem::path& leftFolder) {
    PerGameBase::EndAll();
    Log::Clear();
    Log::SetQuiet(true);
    return leftFolder.empty() ? ProcessFolder::MakeTestFolder() : leftFolder;
}

// Nine hours of play: four times as many as the longest test takes.
constexpr long MaxFrames = 2'000'000;

bool IsNamed(const SceneObject& object, std::string_view name) {
    return object.name == name || object.name == std::string(name) + "(Clone)";
}

// "popup/buttonOK" is a buttonOK with a popup anywhere above it.
bool Matches(const SceneObject& object, std::string_view path) {
    // The last name must fit the object itself, the rest something above it. For "a/b/c" the
    // object is c, and then "a/b" is tried on what lies above.
    size_t slash = path.rfind('/');
    if (slash == path.npos) return IsNamed(object, path);
    if (!IsNamed(object, path.substr(slash + 1))) return false;
    // A parent that fits in name but not in its own parents does not end the search; one further
    // up may still match.
    for (const SceneObject* above = object.Parent(); above; above = above->Parent())
        if (Matches(*above, path.substr(0, slash))) return true;
    return false;
}

bool IsVisible(const SceneObject& object) {
    if (!object.IsActive()) return false;
    // It starts at the object itself, whose own group counts too. A disabled group hides nothing,
    // and neither does an alpha just above 0.
    for (const SceneObject* above = &object; above; above = above->Parent())
        for (CanvasGroup* group : above->GetComponents<CanvasGroup>())
            if (group->IsEnabled() && group->alpha <= 0) return false;
    return true;
}

Vector2 OnScreen(const SceneObject& object, Vector2 localPoint) {
    // Outside a canvas the main camera decides where a point lands.
    Canvas* canvas = Canvas::Of(&object);
    Vector3 world = object.ToWorld(localPoint);
    return Vector2(ScreenPoint::FromWorld(canvas ? canvas->EventCamera() : Camera::Main(), world));
}

}  // namespace

TestGame::TestGame() : TestGame(Options()) {}

// `folder` is the first member, so BeginGame has ended the previous game before `backend` and the
// other members are made.
TestGame::TestGame(Options options) : folder(BeginGame(options.folder)) {
    if (options.draw) {
        KeepGraphicsLoaded();
        window = std::make_unique<Window>(options.width, options.height);
    }
    VideoPlayer::waitsForPictures = true;
    Background::runsSynchronously = true;
    Screen::SetSize(options.width, options.height);
    Folders::Persistent() = folder;
    DeviceClock::SetZoneOffset(TimeSpan());
    // A fixed date and seed let each run see the same times and the same random numbers.
    SetDate("20240510 12:00:00");
    Random::Seed(1);
    Device::SetReachability(Device::Network::Local);
    Device::SetLinkOpener([this](std::string address) { openedLinks.push_back(address); });
    Application::SetEndHandler([this](EndKind kind) { ended = kind; });
}

TestGame::~TestGame() {
    // Objects go first, while the engines they may use still exist, and errors logged as they go
    // are still checked. The folder goes last; after LeaveFolder its path is empty and nothing is
    // removed.
    Lifecycle::DestroyAll();
    CheckErrors();
    PerGameBase::EndAll();
    std::filesystem::remove_all(folder);
}

void TestGame::CheckErrors() const {
    // Works on a copy, from which each error strikes out one expectation. Two errors with the same
    // text therefore need two calls of ExpectError, and the order in which they come does not
    // matter.
    std::vector<std::string> expected = expectedErrors;
    for (const Log::Entry& entry : Log::Entries()) {
        if (entry.level < Log::Level::Error) continue;
        auto found = std::find_if(expected.begin(), expected.end(), [&](const std::string& part) {
            return entry.text.find(part) != std::string::npos;
        });
        if (found == expected.end())
            ADD_FAILURE() << "unexpected error: " << entry.text;
        else
            expected.erase(found);
    }
    // What is left was announced but never logged, which fails the test as well.
    for (const std::string& part : expected) ADD_FAILURE() << "no error came with: " << part;
}

void TestGame::ExpectError(const std::string& part) {
    expectedErrors.push_back(part);
}

// ---- Time

void TestGame::Frame(double seconds) {
    // Throwing ends even a loop in the test that has no time limit of its own.
    if (Time::FrameCount() > MaxFrames) throw std::runtime_error("this test waits for what never comes");
    FrameLoop::RunFrame(seconds);
}

void TestGame::Frames(int count) {
    for (int i = 0; i < count; ++i) Frame();
}

void TestGame::Run(Seconds time) {
    // Part of a frame counts as a whole one: 0.5 s are 30 frames, 0.51 s are 30.6 and so 31. The
    // small subtraction keeps a rounding error just above a whole number from adding a frame.
    Frames(int(std::ceil(time.value * 60 - 1e-6)));
}

bool TestGame::RunUntil(const std::function<bool()>& holds, Seconds atMost) {
    // The condition is asked before each frame, so nothing runs when it holds already, and once
    // more after the last frame. It is called many times and should change nothing.
    for (double left = atMost.value; left > 0; left -= 1.0 / 60) {
        if (holds()) return true;
        Frame();
    }
    return holds();
}

void TestGame::SetDate(const std::string& date) {
    std::optional<DateTime> local = DateTime::Parse(date, "yyyyMMdd HH:mm:ss");
    if (!local) throw std::runtime_error("not a date: " + date);
    DeviceClock::Set(*local);
}

// ---- Content

void TestGame::LoadScene(const std::string& name) {
    auto load = Scenes::Load(name);
    if (!RunUntil([&] { return load->IsDone(); }))
        ADD_FAILURE() << "scene " << name << " never finished loading";
}

SceneObject* TestGame::Parent(SceneObject* given) {
    if (given) return given;
    // Made at the first need, then shared by whatever is loaded without a parent.
    if (!canvas) {
        canvas = SceneObject::Create("Test Canvas");
        canvas->AddComponent<Canvas>();
    }
    return canvas;
}

SceneObject* TestGame::Load(const std::string& templateName, SceneObject* parent) {
    auto loaded = Template::Load(templateName);
    if (!loaded) throw std::runtime_error("there is no template " + templateName);
    return Instantiate(loaded, Parent(parent));
}

SceneObject* TestGame::Make(const std::string& templateText, SceneObject* parent) {
    return Instantiate(Template::Read(templateText, "test"), Parent(parent));
}

// ---- Play

void TestGame::Press(const std::string& name) {
    SceneObject* object = Find(name);
    // Find throws when there is no such object; one that is there but hidden only fails the test,
    // and no press is sent.
    if (!IsVisible(*object)) {
        ADD_FAILURE() << name << " is not shown";
        return;
    }
    Layout::UpdateDirty();  // it may have been made in this frame
    Vector2 center = MiddleOf(*object);
    // The hit may be a child, as a label on a button, or something above the object that takes the
    // taps for it. Anything else covers it.
    SceneObject* hit = EventSystem::HitTest(center);
    if (!Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains(center))
        ADD_FAILURE() << name << " lies off the screen";
    else if (!hit || (!hit->IsChildOf(object) && !object->IsChildOf(hit)))
        ADD_FAILURE() << name
                      << " cannot be touched: " << (hit ? hit->name + " covers it" : "it takes no taps");
    // The press is sent even after a failure above, so the test goes on and can report more.
    PressAt(center);
}

void TestGame::PressAt(Vector2 screenPoint) {
    isPressed = true;
    MovePointer(screenPoint);
}

void TestGame::Tap(const std::string& name) {
    // Press and release take a frame each, so the game sees the pointer down in one frame and up
    // in the next.
    Press(name);
    Release();
}

void TestGame::TapAt(Vector2 screenPoint) {
    PressAt(screenPoint);
    Release();
}

void TestGame::TapAt(const SceneObject& object) {
    TapAt(MiddleOf(object));
}

void TestGame::MovePointer(Vector2 screenPoint) {
    pointer = screenPoint;
    // Reports the pressed state along with the place: moving between PressAt and Release is a
    // drag.
    Input::ReportPointer(0, pointer, isPressed);
    Frame();
}

void TestGame::Release() {
    isPressed = false;
    // Lets go where the pointer was last, not where it was pressed.
    MovePointer(pointer);
}

void TestGame::Key(const std::string& key) {
    // Down and up need a frame each, or the game would never see the key held.
    Input::ReportKey(key, true);
    Frame();
    Input::ReportKey(key, false);
    Frame();
}

void TestGame::Type(const std::string& text) {
    Input::ReportText(text);
    Frame();
}

// ---- Look

Vector2 TestGame::MiddleOf(const SceneObject& object) {
    return OnScreen(object, object.LocalRect().Center());
}

Rect TestGame::PlaceOf(const SceneObject& object) {
    // Two opposite corners are carried to the screen and subtracted, so scaling by canvas or
    // camera is part of the size.
    Rect own = object.LocalRect();
    Vector2 from = OnScreen(object, {own.x, own.y});
    Vector2 size = OnScreen(object, {own.x + own.width, own.y + own.height}) - from;
    return {from.x, from.y, size.x, size.y};
}

std::vector<SceneObject*> TestGame::FindAll(const std::string& name) const {
    std::vector<SceneObject*> found;
    for (Scene* scene : Scenes::All())
        for (SceneObject* root : scene->Roots())
            root->Visit(Inactive::Include, [&](SceneObject& object) {
                if (Matches(object, name)) found.push_back(&object);
            });
    // Shown objects move to the front and both groups keep their order. Find can then take the
    // first, and IsShown needs to look only at that one: if it is hidden, so are all the others.
    std::stable_partition(found.begin(), found.end(), [](SceneObject* object) { return IsVisible(*object); });
    return found;
}

SceneObject* TestGame::Find(const std::string& name) const {
    std::vector<SceneObject*> found = FindAll(name);
    if (found.empty()) throw std::runtime_error("there is no object " + name);
    return found.front();
}

bool TestGame::IsShown(const std::string& name) const {
    std::vector<SceneObject*> found = FindAll(name);
    return !found.empty() && IsVisible(*found.front());
}

std::string TestGame::TextOf(const std::string& name) const {
    // Inactive texts count too, so a text can be read before it is shown.
    Text* text = Find(name)->GetComponentInChildren<Text>(Inactive::Include);
    if (!text) throw std::runtime_error(name + " has no text");
    return text->GetText();
}

Pixels TestGame::Picture() const {
    return Renderer::ReadScreen();
}
