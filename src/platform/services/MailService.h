#pragma once

#include "platform/data/Files.h"
#include "platform/reflect/TypeInfo.h"
#include "platform/services/ServiceResult.h"

struct MailServer {
    std::string address;
    int port = 465;  // encrypted from the first byte
    std::string user;
    std::string password;  // must not reach a log
    FIELDS(address, port, user)
};

struct MailMessage {
    std::string from, to, subject, body;
    std::string attachment;  // a file, or none
    Files::Times attachmentTimes;
    FIELDS(from, to, subject, body, attachment)
};

// Sends mail without the player's mail program.
class MailService {
public:
    virtual ~MailService() = default;

    virtual void Send(MailServer server, MailMessage message, Callback<ServiceResult> done) = 0;
};
