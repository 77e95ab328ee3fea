/*
 * Checks keyframe clips, the component that plays them, the state machine that chooses between
 * them, and colour gradients. A clip is read from JSON text, given a name and handed to a
 * component on the puppet; the game then runs frame by frame, and the test compares positions,
 * rotations, colours and the listener's log with values worked out from the keys. Frames last 1/8
 * s, which binary floating point holds exactly, so sums of frames land on key times without
 * rounding.
 */
#include "platform/tween/Animation.h"

#include <gtest/gtest.h>

#include "platform/base/Time.h"
#include "platform/draw/Gradient.h"
#include "platform/reflect/Json.h"
#include "platform/tween/Animator.h"
#include "platform/ui/Image.h"
#include "support/TestGame.h"

namespace {

// Receives the events of clips. They name its methods as text, so Hit and Say must stay in METHODS
// and the class must be registered. Each call adds a word and a space to the log, which therefore
// shows both the order and the number of calls.
class ClipListener : public Component {
public:
    CLASS(ClipListener, Component)
    METHODS(Hit, Say)
    void Hit() { log += "hit "; }
    void Say(std::string text) { log += text + " "; }
    std::string log;
};
REGISTER_CLASS(ClipListener)

std::shared_ptr<AnimationClip> Clip(std::string name, std::string_view text) {
    // The text of a clip holds no name, so it is set here; Play and IsPlaying look a clip up by
    // it.
    auto clip = AnimationClip::Read(text);
    clip->name = std::move(name);
    return clip;
}

// A puppet with a hand, in a game that runs in frames of 1/8 s.
struct Puppet {
    // The hand is made as a child of the puppet, because curve paths such as "hand/pos" are
    // followed from the object that has the Animation. The listener sits on the puppet itself,
    // where events are delivered.
    Puppet() {
        object = SceneObject::Create("puppet");
        hand = SceneObject::Create("hand", object);
        listener = object->AddComponent<ClipListener>();
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) game.Frame(0.125);
    }
    TestGame game;
    SceneObject* object;
    SceneObject* hand;
    ClipListener* listener;
};

// Lasts 1 s, the time of its last keys. An easing belongs to the key that it leads to: "InQuad"
// shapes the way from 0.5 to 1. The comma after the last curve is deliberate input too, since the
// reader has to accept it.
const char* const wave = R"({
    "curves": {
        "hand/pos": [[0, [0, 0]], [0.5, [0, 20]], [1, [40, 20], "InQuad"]],
        "hand/Image.color": [[0, "#FFFFFF"], [1, "#FF000000"]],
        "hand/active": [[0, true], [0.75, false]],
        "rotation": [[0, 0], [1, 90]],
    },
    "events": [[0, "Hit"], [0.25, "Say", "half"], [1, "Say", "end"]]
})";

}  // namespace

// With a rate of 2 the object moves only at each half second. The curve covers 100 in 1.25 s, or
// 80 a second, so x is 40 from the fourth frame and 80 from the eighth. The tenth frame reaches
// the end between two steps and must still show the last key, 100.
TEST(Animation, MovesInStepsAtItsRate) {
    Puppet puppet;
    auto animation = puppet.object->AddComponent<Animation>();
    animation->clips = {
        Clip("tick", R"({ "rate": 2, "curves": { "pos": [[0, [0, 0]], [1.25, [100, 0]]] } })")};
    animation->Play("tick");
    std::string positions;
    for (int i = 0; i < 10; ++i) {
        puppet.Frames(1);
        positions += std::to_string(int(puppet.object->AnchoredPosition().x)) + " ";
    }
    EXPECT_EQ(positions, "0 0 0 40 40 40 40 80 80 100 ") << "it ends where it should";
}

TEST(Animation, MovesTheObjectsPartsAndCallsItsMethods) {
    Puppet puppet;
    auto image = puppet.hand->AddComponent<Image>();
    auto animation = puppet.object->AddComponent<Animation>();
    animation->clips = {Clip("wave", wave)};
    EXPECT_FALSE(animation->Play("dance"));
    EXPECT_TRUE(animation->Play("wave"));

    // At 0.25 s the hand is halfway to its key at 0.5, so y is 10, and green has fallen by a
    // quarter. "Say half" lies exactly at 0.25 and is not called yet: an event at the time just
    // reached waits for the next frame, unless the clip ends there.
    puppet.Frames(2);
    EXPECT_EQ(puppet.hand->AnchoredPosition(), (Vector2{0, 10}));
    EXPECT_FLOAT_EQ(image->color.g, 0.75f);
    EXPECT_EQ(puppet.listener->log, "hit ");
    // At 0.75 s the hand is halfway between the last two keys; InQuad makes 0.5 into 0.25, and
    // 0.25 * 40 gives x = 10.
    puppet.Frames(4);
    EXPECT_EQ(puppet.hand->AnchoredPosition(), (Vector2{10, 20}));
    EXPECT_FALSE(puppet.hand->IsActive());
    EXPECT_EQ(puppet.listener->log, "hit half ");
    EXPECT_TRUE(animation->IsPlaying());
    puppet.Frames(2);
    EXPECT_EQ(puppet.object->LocalRotation(), Vector3(0, 0, 90));
    EXPECT_EQ(puppet.listener->log, "hit half end ");
    EXPECT_FALSE(animation->IsPlaying());
}

TEST(Animation, PlaysAtItsOwnSpeedAlsoBackwards) {
    Puppet puppet;
    auto animation = puppet.object->AddComponent<Animation>();
    animation->clip =
        Clip("turn", R"({"curves": {"rotation": [[0, 0], [1, 80]]}, "events": [[0.5, "Hit"]]})");
    animation->realTime = true;
    // Stops the scaled time, so that only an animation on real time can still move.
    Time::SetScale(0);

    // GetState without a name gives the state of the default clip. Speed and time are set before
    // Play, which must keep them: a backward run has to start at the end, as from 0 it would be
    // over at once.
    Animation::State& state = *animation->GetState();
    state.speed = -2;
    state.time = state.Length();
    animation->Play();
    // One frame at speed -2 goes back 0.25 s, from 1 to 0.75, and 0.75 * 80 is 60. Three more
    // reach 0, passing the event at 0.5 once on the way.
    puppet.Frames(1);
    EXPECT_FLOAT_EQ(puppet.object->LocalRotation().z, 60);
    puppet.Frames(3);
    EXPECT_EQ(puppet.object->LocalRotation().z, 0);
    EXPECT_EQ(puppet.listener->log, "hit ");
    EXPECT_FALSE(animation->IsPlaying());
}

// Play on a hidden object is remembered. When the object is shown, the chosen clip has to win over
// the default one, "rest".
TEST(Animation, PlaysWhatWasChosenWhileItWasHidden) {
    Puppet puppet;
    auto animation = puppet.object->AddComponent<Animation>();
    animation->clip = Clip("rest", "{\"length\": 1}");
    animation->clips = {Clip("wave", "{\"length\": 1}")};
    puppet.object->SetActive(false);
    animation->Play("wave");
    puppet.object->SetActive(true);
    EXPECT_TRUE(animation->IsPlaying("wave"));
}

TEST(Animation, LoopsUntilStopped) {
    Puppet puppet;
    auto animation = puppet.object->AddComponent<Animation>();
    animation->clip = Clip("turn", R"({"loop": true, "curves": {"rotation": [[0, 0], [1, 80]]},
                                       "events": [[0, "Hit"], [0.875, "Say", "late"]]})");
    animation->Play();
    // 18 frames are 2.25 s, so two rounds are over and the third stands at 0.25, where the
    // rotation is 20. The event at 0 is called at the start of each of the three rounds, the one
    // at 0.875 only in the two full ones.
    puppet.Frames(18);
    EXPECT_FLOAT_EQ(puppet.object->LocalRotation().z, 20);
    EXPECT_EQ(puppet.listener->log, "hit late hit late hit ");
    // Stop leaves the object where it is; it does not go back to the first key.
    animation->Stop();
    puppet.Frames(1);
    EXPECT_FLOAT_EQ(puppet.object->LocalRotation().z, 20);
}

// The puppet has no child "foot", and log is a string that no FIELDS line lists. Each such curve
// is reported by its path, and the errors must be announced before Play raises them.
TEST(Animation, NamesWhatItCannotMove) {
    Puppet puppet;
    auto animation = puppet.object->AddComponent<Animation>();
    animation->clip =
        Clip("lost", R"({"curves": {"foot/pos": [[0, [1, 1]]], "ClipListener.log": [[0, 1]]}})");
    puppet.game.ExpectError("'foot/pos'");
    puppet.game.ExpectError("'ClipListener.log'");
    animation->Play();
}

TEST(Animation, DamagedClipsAreRefusedWithTheirLine) {
    const char* const texts[] = {
        "[]",
        R"({"curves": {"pos": []}})",
        R"({"curves": {"pos": [[0, [0, 0, 0, 0, 0]]]}})",
        R"({"curves": {"pos": [[1, 0], [0, 0]]}})",
        R"({"curves": {"pos": [[0, 0, "Softly"]]}})",
        R"({"curves": {"pos": [[1e300, 0]]}})",
        R"({"curves": {"pos": [[0, 1e300]]}})",
        R"({"events": [[0]]})",
        R"({"length": -1})",
        R"({"speed": 1})",
    };
    for (const char* text : texts) {
        try {
            AnimationClip::Read(text);
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_NE(std::string(error.what()).find("line 1"), std::string::npos) << error.what();
        }
    }
}

TEST(Animator, FollowsTriggersBoolsAndTheEndsOfClips) {
    Puppet puppet;
    auto animator = puppet.object->AddComponent<Animator>();
    animator->states = AnimatorStates::Read(R"({
        "Idle": {"next": {"wave": "Wave", "walks": "Walk"}},
        "Wave": {"speed": 2, "next": {"end": "Idle"}},
        "Walk": {"next": {"!walks": "Idle"}},
        "Dead": {},
        "always": {"die": "Dead"}
    })");
    // Each state puts the puppet on a height of its own.
    std::vector<AnimatorStates::State>& states = animator->states->states;
    // The index of a state becomes its y, so a position tells which state is playing. States whose
    // name begins with W also move x from 0 to 80 in 1 s, which shows how far their clip has run.
    for (size_t i = 0; i < states.size(); ++i) {
        std::string height = std::to_string(i), end = states[i].name[0] == 'W' ? "80, " : "0, ";
        states[i].clip = Clip(states[i].name, R"({"curves": {"pos": [[0, [0, )" + height + "]], [1, [" + end +
                                                  height + "]]]}}");
    }

    // Runs the frames first and then reads the state's index back from y, so each call moves the
    // game on.
    auto stateAfter = [&](int frames) {
        puppet.Frames(frames);
        return states[size_t(puppet.object->AnchoredPosition().y)].name;
    };
    EXPECT_EQ(stateAfter(1), "Idle");
    // The change and the first step of the new state fall into the same frame: at speed 2 that
    // step is 0.25 s, and x is 20. After four frames the clip is at its end but Wave still shows;
    // "end" leads to Idle in the fifth.
    animator->SetTrigger("wave");
    EXPECT_EQ(stateAfter(1), "Wave");
    EXPECT_FLOAT_EQ(puppet.object->AnchoredPosition().x, 20);
    EXPECT_EQ(stateAfter(3), "Wave");
    EXPECT_EQ(stateAfter(1), "Idle");
    EXPECT_EQ(stateAfter(9), "Idle") << "a trigger counts once";

    animator->SetBool("walks", true);
    // Ten frames outlast the clip of 1 s. Walk has no "end" among its ways out, so it stays.
    EXPECT_EQ(stateAfter(10), "Walk");
    animator->SetEnabled(false);
    // Bools can be set while the animator is disabled, but are acted on only once it runs again.
    animator->SetBool("walks", false);
    EXPECT_EQ(stateAfter(1), "Walk");
    animator->SetEnabled(true);
    EXPECT_EQ(stateAfter(1), "Idle");

    // "always" is no state but a set of ways that are open from any state. Dead has no way out of
    // its own, so only hiding and showing the object leads back to Idle.
    animator->SetBool("die", true);
    EXPECT_EQ(stateAfter(3), "Dead");
    animator->SetBool("die", false);
    puppet.object->SetActive(false);
    puppet.object->SetActive(true);
    EXPECT_EQ(stateAfter(1), "Idle") << "begins anew when it is shown again";

    EXPECT_EQ(animator->Clips().size(), 4u);
    EXPECT_EQ(animator->ClipLength("Walk"), 1);
    EXPECT_EQ(animator->ClipLength("Fly"), 0);
    EXPECT_THROW(AnimatorStates::Read(R"({"Idle": {"next": {"end": "Nowhere"}}})"), JsonError);
}

TEST(Gradient, BlendsBetweenItsStops) {
    // Outside its stops a gradient keeps the colour of the nearest one; 0.5 lies halfway between
    // 0.25 and 0.75 and gives the middle grey.
    Gradient gradient{{{0.25f, Color::Black}, {0.75f, Color::White}}};
    EXPECT_EQ(gradient.Evaluate(0), Color::Black);
    EXPECT_EQ(gradient.Evaluate(0.5f), Color(0.5f, 0.5f, 0.5f, 1));
    EXPECT_EQ(gradient.Evaluate(1), Color::White);
}
