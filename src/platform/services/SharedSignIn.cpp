#include "platform/services/SharedSignIn.h"

#include "platform/base/Log.h"
#include "platform/reflect/Json.h"

SharedSignIn::SharedSignIn(std::string itsAddress) : address(std::move(itsAddress)) {
    if (CurrentUser()) Later([this] { Refresh(); });
}

// The user may have changed on another device, or be deleted; or an account was linked in an earlier run, and
// the response was lost. And the server has to authorize this device.
void SharedSignIn::Refresh() {
    Callback<ServiceResult> done(this, [this](ServiceResult result) {
        if (result.Succeeded())
            OnUserChanged.Raise();
        else if (CurrentUser())
            Later([this] { Refresh(); }, 60_s);
    });
    Change({.step = SignInRequest::Step::Refresh, .done = done});
}

void SharedSignIn::Send(SignInRequest request, std::function<void(const SignInResponse&)> onResponse) {
    PostToServer(address, WriteJson(request), [=, this](const std::string& text) {
        SignInResponse response{.error = "no connection", .user = request.user};
        // "{}" and a proxy's own JSON would read as if nobody were signed in any more.
        auto read = [&] {
            if (Json::Parse(text).Find("user")) response = ReadJson<SignInResponse>(text);
        };
        if (!text.empty()) TryRun(address, read);
        onResponse(response);
    });
}
