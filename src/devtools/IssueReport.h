#pragma once

#include "platform/routine/Routine.h"

// Writes to the support that something is wrong, with a picture of the screen. What the letter says is the
// tester's.
class IssueReport {
public:
    static void Write();  // takes the picture, and opens the phone's mail program

    // Two more ways, with the latest picture.
    static void SendMessageWithMailto();
    static void SendMessageWithAttachment();  // by the mail server, without a mail program
};
