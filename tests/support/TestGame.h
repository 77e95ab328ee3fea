#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "platform/app/Application.h"
#include "platform/draw/Texture.h"
#include "platform/object/Component.h"
#include "platform/object/Template.h"
#include "platform/web/FakeWeb.h"

class Window;

// A game of a test's own, with its own clock and folders, that a test plays frame by frame. Nothing waits:
// ten minutes of game time take as long as their frames need. One exists at a time.
//
//     TestGame game;
//     game.Load("Prefabs/UIPopupConfirmation");
//     game.Tap("buttonOK");
//     game.Run(0.5_s);
//     EXPECT_FALSE(game.IsShown("UIPopupConfirmation"));
class TestGame {
public:
    struct Options {
        int width = 1920, height = 1080;
        bool draw = false;             // with graphics, to look at pixels; slower
        std::filesystem::path folder;  // that an earlier game has left; a new one when empty
    };
    TestGame();
    explicit TestGame(Options options);
    ~TestGame();  // fails the test when errors were logged that it did not expect

    // ---- Time
    void Frame(double seconds = 1.0 / 60);
    void Frames(int count);
    void Run(Seconds time);                                                    // in frames of 1/60 s
    bool RunUntil(const std::function<bool()>& holds, Seconds atMost = 30_s);  // false when it never did
    void SetDate(const std::string& date);  // the device's clock, "yyyyMMdd HH:mm:ss"

    // ---- Content
    void LoadScene(const std::string& name);  // returns when it is there
    // A template by name, or from its JSON text; on a canvas of the test's own unless a parent is given.
    SceneObject* Load(const std::string& templateName, SceneObject* parent = nullptr);
    SceneObject* Make(const std::string& templateText, SceneObject* parent = nullptr);

    // ---- Play. Objects go by their name, or with the name of any object above them: "UIPopupQuit/buttonOK".
    // The "(Clone)" of copies may be left out. When there are several, the first one that is shown is meant.
    // What is pressed must be on the screen and not covered.
    void Tap(const std::string& name);
    void TapAt(Vector2 screenPoint);
    void TapAt(const SceneObject& object);  // at its middle, whatever lies there
    void Press(const std::string& name);
    void PressAt(Vector2 screenPoint);
    void MovePointer(Vector2 screenPoint);
    void Release();
    void Key(const std::string& key);
    void Type(const std::string& text);

    // ---- Look
    // Where it lies, in pixels; `MiddleOf` is what `TapAt` touches.
    static Vector2 MiddleOf(const SceneObject& object);
    static Rect PlaceOf(const SceneObject& object);
    SceneObject* Find(const std::string& name) const;  // active or not; ends the test when there is none
    // A component of such an object: game.Get<Slider>("volume").Value()
    template <class T>
    T& Get(const std::string& name) const {
        if (T* component = Find(name)->GetComponent<T>()) return *component;
        throw std::runtime_error(name + " has no such component");
    }
    bool IsShown(const std::string& name) const;  // there, active, and no canvas group above it at alpha 0
    std::string TextOf(const std::string& name) const;  // the first text on or below it
    Pixels Picture() const;                             // the last frame, with Options::draw

    // The next error whose text holds `part` belongs to the test.
    void ExpectError(const std::string& part);

    std::filesystem::path folder;  // what the game writes goes here; removed at the end
    // Not removed, but for the next game: the same device at a later start.
    std::filesystem::path LeaveFolder() { return std::exchange(folder, {}); }
    FakeWeb backend;  // responds to all web requests; nothing reaches the network
    std::vector<std::string> openedLinks;
    std::optional<EndKind> ended;  // set when the game wanted to quit or restart

private:
    std::vector<SceneObject*> FindAll(const std::string& name) const;
    SceneObject* Parent(SceneObject* given);
    void CheckErrors() const;

    std::unique_ptr<Window> window;  // only to look at pixels
    Vector2 pointer;
    bool isPressed = false;
    Ref<SceneObject> canvas;
    std::vector<std::string> expectedErrors;
};
