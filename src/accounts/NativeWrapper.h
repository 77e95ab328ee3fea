#pragma once

#include "accounts/IThirdParty.h"
#include "platform/services/NativeService.h"

// What the phone itself does for the game. Nobody learns whether it did: some phones cannot share or write
// mails, and a computer only notes it.
class NativeWrapper : public IThirdParty {
public:
    void ShareImage(SharedThing thing);
    void ComposeMail(MailDraft draft);
    void TestCrash();
    void QuitApplication();
    void RestartApplication();

    std::string ToText() const override { return "AndroidWrapper"; }
};
