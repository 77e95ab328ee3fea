#pragma once

// What both settings popups offer. Each does nothing while a tutorial runs, but for the last two.
void OpenTerms();
void OpenPrivacyPage();
void OpenMakersPage();
void WriteToSupport();
void CopyUserId();
void AskToLogOut();         // a guest is asked twice
void AskToDeleteAccount();  // everybody is asked twice
void ForgetEverything();    // on this device, and quits
