#pragma once

#include <cstdint>

#include "platform/base/Callback.h"
#include "platform/text/DateTime.h"

struct SharedThing {
    std::string subject, text;
    std::string file;      // of a picture,
    std::string pngBytes;  // or the picture itself
};

struct MailDraft {
    std::vector<std::string> recipients, copies;
    std::string subject, body;
    std::string attachment;  // a file
    // What the player reads where there is no mail program.
    std::string noMailTitle, noMailText;
};

struct LocalNotification {
    int id = 0;
    std::string title, text;
    DateTime at;
};

// What only the phone itself can do. The desktop notes such calls and does nothing, so callbacks never come.
// Quitting and restarting are in Application.
class NativeService {
public:
    virtual ~NativeService() = default;

    virtual void Share(SharedThing thing, Callback<int> done) = 0;  // with the phone's own result
    virtual void ComposeMail(MailDraft draft, Action done = {}) = 0;
    virtual void CrashForTest() = 0;
    virtual void Notify(LocalNotification notification) = 0;
    virtual void CancelNotifications() = 0;
};
