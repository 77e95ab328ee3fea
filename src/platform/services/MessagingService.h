#pragma once

#include "platform/base/Event.h"

// Push notifications from the server to this device; NativeService.h has local ones. The token is its
// address; it must not reach a log.
class MessagingService {
public:
    virtual ~MessagingService() = default;

    virtual void Register() = 0;  // at the start of the game; the token follows
    Event<std::string> OnToken;
};
