#include "platform/services/SharedSignIn.h"

#include "platform/base/Log.h"
#include "platform/reflect/Json.h"

SharedSignIn::SharedSignIn(std::string itsAddress) : address(std::move(itsAddress)) {
    if (CurrentUser()) Later([this] { Refresh(); });
}

// The user may have changed on another device, or be deleted. And the server has to know this device.
void SharedSignIn::Refresh() {
    Callback<ServiceResult> done(this, [this](ServiceResult result) {
        if (!result.Succeeded() && CurrentUser()) Later([this] { Refresh(); }, 60_s);
    });
    Change({.step = SignInQuestion::Step::Refresh, .done = done});
}

void SharedSignIn::Ask(SignInQuestion question, std::function<void(const SignInAnswer&)> answered) {
    AskServer(address, WriteJson(question), [=, this](const std::string& text) {
        SignInAnswer answer{.error = "no connection", .user = question.user};
        if (!text.empty()) Guarded(address, [&] { answer = ReadJson<SignInAnswer>(text); });
        answered(answer);
    });
}
