#include "platform/app/FrameLoop.h"

#include "platform/app/Application.h"
#include "platform/assets/Resources.h"
#include "platform/audio/Audio.h"
#include "platform/base/MainQueue.h"
#include "platform/base/Time.h"
#include "platform/draw/Camera.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Scenes.h"
#include "platform/routine/Routine.h"
#include "platform/services/Services.h"
#include "platform/tween/Animation.h"
#include "platform/tween/Animator.h"
#include "platform/tween/Tween.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Input.h"
#include "platform/ui/InterfaceDrawing.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/web/Web.h"

// While parts of the platform are still being written, a step that does not exist yet is passed over.
#pragma weak _ZN3Web4PollEv
#pragma weak _ZN5Audio6UpdateEv
#pragma weak _ZN16InterfaceDrawing9DrawFrameEv
#pragma weak _ZN9Resources11FinishLoadsEv
#pragma weak _ZN6Scenes11FinishLoadsEv
#pragma weak _ZN5Input10BeginFrameEv
#pragma weak _ZN11EventSystem11HandleInputEv
#pragma weak _ZN9Lifecycle10RunUpdatesEv
#pragma weak _ZN9Lifecycle14RunLateUpdatesEv
#pragma weak _ZN6Layout11UpdateDirtyEv
#pragma weak _ZN9Lifecycle13FreeDestroyedEv
#pragma weak _ZN6Camera4MainEv
[[gnu::noipa]] static bool IsThere(Camera* (*function)()) {
    return function;
}
[[gnu::noipa]] static void Step(void (*step)()) {
    if (step) step();
}

void FrameLoop::RunFrame(double realSeconds) {
    Time::Advance(realSeconds);
    Application::DeliverNotices();
    Step(&Web::Poll);
    Step(&Resources::FinishLoads);
    Step(&Scenes::FinishLoads);
    Services::Deliver();
    MainQueue::RunPosted();

    Step(&Input::BeginFrame);
    if (IsThere(&Camera::Main)) Step(&EventSystem::HandleInput);

    Step(&Lifecycle::RunUpdates);
    Routines::ResumeDue();
    Tween::UpdateAll();
    Animation::UpdateAll();
    Animator::UpdateAll();

    Step(&Lifecycle::RunLateUpdates);
    Step(&Layout::UpdateDirty);
    Step(&InterfaceDrawing::DrawFrame);
    Step(&Audio::Update);

    Routines::ResumeEndOfFrame();
    Step(&Lifecycle::FreeDestroyed);
}
