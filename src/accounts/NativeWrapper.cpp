/*
 * Passes each request straight on to the platform's native services or to Application and keeps no
 * state of its own. Only sharing hands over a callback, which does no more than write a log line.
 */
#include "accounts/NativeWrapper.h"

#include "core/engine/CDebug.h"
#include "platform/app/Application.h"
#include "platform/services/Services.h"

void NativeWrapper::ShareImage(SharedThing thing) {
    auto onShared = [] { CDebug::Log("[AndroidWrapper].OnShareComplete"); };
    Services::Native().Share(std::move(thing), {this, onShared});
}

void NativeWrapper::ComposeMail(MailDraft draft) {
    Services::Native().ComposeMail(std::move(draft));
}

void NativeWrapper::TestCrash() {
    Services::Native().CrashForTest();
}

void NativeWrapper::QuitApplication() {
    Application::Quit();
}

void NativeWrapper::RestartApplication() {
    Application::Restart();
}
