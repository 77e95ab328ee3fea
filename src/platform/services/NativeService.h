#pragma once

#include <cstdint>

#include "platform/base/Callback.h"
#include "platform/text/DateTime.h"

struct SharedContent {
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

// What only the phone's operating system can do: share sheet, mail program, local notifications. The desktop
// records such calls and does nothing, so callbacks never come.
// Quitting and restarting are in Application.
class NativeService {
public:
    virtual ~NativeService() = default;

    virtual void Share(SharedContent content, Callback<int> done) = 0;  // with the system's own result
    virtual void ComposeMail(MailDraft draft, Action done = {}) = 0;
    virtual void CrashForTest() = 0;
    virtual void Notify(LocalNotification notification) = 0;
    virtual void CancelNotifications() = 0;
};
