#pragma once

#include "platform/routine/Routine.h"

// Sends a bug report to the support, with a screenshot. What the mail says is the tester's.
class IssueReport {
public:
    static void Write();  // takes the screenshot, and opens the phone's mail program

    // Two more ways, with the latest screenshot.
    static void SendMessageWithMailto();
    static void SendMessageWithAttachment();  // by the mail server, without a mail program
};
