/*
 * Runs one frame and checks in which order it serves its sources of work. The component's methods
 * and routines and the callbacks queued by the test append words to one shared string, so after a
 * single frame that string is the order of the steps.
 */
#include <gtest/gtest.h>

#include "platform/app/Application.h"
#include "platform/base/MainQueue.h"
#include "platform/object/Component.h"
#include "platform/services/Services.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Input.h"
#include "support/TestGame.h"

namespace {

std::string steps;

// Notes when each of its parts has its turn.
class Witness : public Component {
public:
    CLASS(Witness, Component)

protected:
    void OnEnable() override {
        StartRoutine(Watch());
        StartRoutine(WatchEnd());
        CallAfter(this, 0_s, [] { steps += "tween "; });
    }
    void Start() override { steps += "start "; }
    void Update() override { steps += Input::WentDown("A") ? "update-with-key " : "update "; }
    void LateUpdate() override { steps += "late "; }
    void OnApplicationPause(bool) override { steps += "pause "; }

private:
    Routine Watch() {
        co_await NextFrame();
        steps += "routine ";
    }
    Routine WatchEnd() {
        co_await EndOfFrame();
        steps += "end ";
    }
};
REGISTER_CLASS(Witness)

}  // namespace

TEST(Frame, TakesItsStepsInOrder) {
    TestGame game;
    steps.clear();
    SceneObject::Create("witness")->AddComponent<Witness>();
    // Key, post, service and pause are reported in another order than the expected string has, so
    // the result shows the frame's own order and not that of these calls.
    Input::ReportKey("A", true);
    MainQueue::Post([] { steps += "posted "; });
    Services::Config().Fetch(0_s, [] { steps += "service "; });
    Application::ReportPause(true);
    // One frame is enough for both routines: they began to wait in OnEnable, so this frame already
    // counts as the next one.
    game.Frame();
    EXPECT_EQ(steps, "pause service posted start update-with-key routine tween late end ");
}
