/*
 * Runs a frame as a fixed sequence: time and whatever has arrived from outside, then input,
 * updates and animations, then layout, picture and sound, and finally the clean-up. A step sees
 * what the ones before it did in the same frame, so moving a call can delay its effect by a frame.
 */
#include "platform/app/FrameLoop.h"

#include "platform/app/Application.h"
#include "platform/assets/Resources.h"
#include "platform/audio/Audio.h"
#include "platform/base/MainQueue.h"
#include "platform/base/Time.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Scenes.h"
#include "platform/routine/Routine.h"
#include "platform/services/Services.h"
#include "platform/tween/Animation.h"
#include "platform/tween/Animator.h"
#include "platform/tween/Tween.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/FrameRenderer.h"
#include "platform/ui/Input.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/web/Web.h"

void FrameLoop::RunFrame(double realSeconds) {
    Time::Advance(realSeconds);
    Application::DeliverEvents();
    Web::Poll();
    Resources::FinishLoads();
    Scenes::FinishLoads();
    Services::Deliver();
    MainQueue::RunPosted();

    Input::BeginFrame();
    EventSystem::HandleInput();

    Lifecycle::RunUpdates();
    Routines::ResumeDue();
    Tween::UpdateAll();
    Animation::UpdateAll();
    Animator::UpdateAll();

    Lifecycle::RunLateUpdates();
    // After the updates and animations, so that what they changed is laid out before it is drawn.
    Layout::UpdateDirty();
    FrameRenderer::DrawFrame();
    Audio::Update();

    Routines::ResumeEndOfFrame();
    Lifecycle::FreeDestroyed();
}
