/*
 * Passes sharing, mails and the test crash to the native service, and quitting and restarting to
 * the application, with no state of its own.
 */
#include "accounts/AndroidWrapper.h"

#include "platform/app/Application.h"
#include "platform/services/Services.h"

void AndroidWrapper::ShareImage(std::string imagePath, std::string subject, std::string text) {
    Services::Native().Share({.subject = subject, .text = text, .file = imagePath}, {});
}

// A callback as third argument picks this overload, where the first string holds the picture's
// bytes and not a path.
void AndroidWrapper::ShareImage(std::string imagePNG, std::string text, Callback<int> shareComplete) {
    Services::Native().Share({.text = text, .pngBytes = imagePNG}, shareComplete);
}

void AndroidWrapper::ComposeMail(MailDraft draft) {
    Services::Native().ComposeMail(std::move(draft));
}

void AndroidWrapper::QuitApplication() {
    Application::Quit();
}

void AndroidWrapper::RestartApplication() {
    Application::Restart();
}

void AndroidWrapper::TestCrash() {
    Services::Native().CrashForTest();
}
