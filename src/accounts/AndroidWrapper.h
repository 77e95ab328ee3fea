#pragma once

#include "accounts/IThirdParty.h"
#include "core/engine/Logger.h"
#include "platform/services/NativeService.h"

// What the operating system does for the game. Nobody learns whether it did: some phones cannot share or
// write mails, and a computer only notes it.
class AndroidWrapper : public IThirdParty {
public:
    AndroidWrapper() { Log("Android Wrapper created..."); }

    void ShowLayer() {}  // the phone has nothing of its own to show
    void PrintKeyHash() {}
    // A picture's file, or the picture itself; without one the text alone.
    void ShareImage(std::string imagePath, std::string subject, std::string text);
    void ShareImage(std::string imagePNG, std::string text, Callback<int> shareComplete);
    void ComposeMail(MailDraft draft);
    void QuitApplication();
    void RestartApplication();
    void TestCrash();

    void Initialize() override { Log("AndroidWrapper Initialized..."), ReportReady(); }
    std::string ToString() const override { return "AndroidWrapper"; }

private:
    static constexpr Logger Log{"[AndroidWrapper]."};
};
