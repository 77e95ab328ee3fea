#include "platform/services/SharedSignIn.h"

#include "platform/base/Log.h"
#include "platform/reflect/Json.h"

SharedSignIn::SharedSignIn(std::string itsAddress) : address(std::move(itsAddress)) {
    // The user may have changed on another device, or be deleted.
    if (CurrentUser()) Later([this] { Change({.step = SignInQuestion::Step::Refresh}); });
}

void SharedSignIn::Ask(SignInQuestion question, std::function<void(const SignInAnswer&)> answered) {
    question.others = accounts.users;
    AskServer(address, WriteJson(question), [=, this](const std::string& text) {
        SignInAnswer answer{.error = "no connection", .user = question.user};
        bool isKnown = !text.empty() && Guarded(address, [&] { answer = ReadJson<SignInAnswer>(text); });
        // The server knows the others now.
        if (isKnown)
            std::erase_if(accounts.users, [this](const auto& user) { return user.Id != accounts.current; });
        answered(answer);
    });
}
