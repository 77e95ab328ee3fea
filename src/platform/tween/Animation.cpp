/*
 * Runs the clips of the enabled Animation components. OnEnable and OnDisable keep the shared list
 * that UpdateAll goes through, and UpdateAll has each playing one Advance. Play looks up the
 * clip's State, makes a new ClipPlayer for it and notes the frame. `playing` points into `states`,
 * a deque, because adding to its end leaves such pointers valid.
 */
#include "platform/tween/Animation.h"

#include <algorithm>

#include "platform/base/PerGame.h"
#include "platform/base/Time.h"

REGISTER_CLASS(Animation)

static PerGame<std::vector<Ref<Animation>>> enabledOnes;

void Animation::UpdateAll() {
    // Goes through a copy, since events of a clip may enable or disable components and so change
    // the list.
    for (const Ref<Animation>& animation : std::vector(*enabledOnes))
        if (animation && animation->playing) animation->Advance();
}

void Animation::OnEnable() {
    enabledOnes->push_back(this);
    if (playOnEnable && clip && !playing) Play();  // unless one was chosen while it was hidden
}

void Animation::OnDisable() {
    std::erase(*enabledOnes, this);
    Stop();
}

Animation::State* Animation::GetState(std::string_view clipName) {
    // The default clip comes before one of the same name in `clips`; among those the first wins.
    std::shared_ptr<AnimationClip> wanted =
        clip && (clipName.empty() || clip->name == clipName) ? clip : nullptr;
    for (const auto& each : clips)
        if (!wanted && each && each->name == clipName) wanted = each;
    if (!wanted) return nullptr;

    for (State& state : states)
        if (state.clip == wanted) return &state;
    // Made when first asked for and then kept, so a speed or time set before Play is still there
    // when it starts.
    return &states.emplace_back(State{wanted});
}

bool Animation::Play(std::string_view clipName) {
    State* state = GetState(clipName);
    if (!state) return false;
    // Playing the running clip again neither rewinds nor restarts it.
    if (state == playing) return true;
    playing = state;
    player = ClipPlayer(state->clip, object);
    playedInFrame = Time::FrameCount();
    return true;
}

void Animation::Stop() {
    // Only the running clip is rewound; one that Play replaced keeps its time and goes on from
    // there later.
    if (playing) playing->time = 0;
    playing = nullptr;
}

bool Animation::IsPlaying(std::string_view clipName) const {
    return playing && (clipName.empty() || playing->clip->name == clipName);
}

void Animation::Advance() {
    State* advancing = playing;
    // When it was started since the frame began, it has not lived through it.
    double seconds = playedInFrame == Time::FrameCount() ? 0 : realTime ? Time::RealDelta() : Time::Delta();
    bool isAtEnd = player.Advance(playing->time, seconds * playing->speed);
    // An event of the clip may have stopped it or played another.
    if (isAtEnd && !advancing->clip->loop && playing == advancing) Stop();
}
