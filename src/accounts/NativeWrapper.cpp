#include "accounts/NativeWrapper.h"

#include "platform/app/Application.h"

void NativeWrapper::QuitApplication() {
    Application::Quit();
}

void NativeWrapper::RestartApplication() {
    Application::Restart();
}
