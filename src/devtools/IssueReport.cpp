/*
 * Offers three ways to report an issue, all addressed to the support address of the game's config.
 * One captures the screen and then opens a mail draft, one packs everything into a mailto link,
 * and one sends through a mail server. The last two capture nothing themselves: they use the
 * screenshot file that is there already.
 */
#include "devtools/IssueReport.h"

#include <cstdlib>

#include "accounts/ThirdPartyManager.h"
#include "core/config/IGameConfig.h"
#include "core/engine/CoroutineManager.h"
#include "devtools/ConsoleSettings.h"
#include "platform/app/Device.h"
#include "platform/data/Files.h"
#include "platform/services/Services.h"
#include "platform/text/Base64.h"

// Empty when none was taken, or the disk had no room for it.
static std::string FindScreenshot() {
    std::string file = ShareSocialManager::GetScreenShotFile();
    return Files::Exists(file) ? file : "";
}

// Runs as the callback of the capture in Write, so that the new screenshot can be attached.
static void OpenMailProgram() {
    MailDraft draft;
    draft.recipients = {G::GameConfig().SupportEmail()};
    draft.copies = {ConsoleSettings::Instance().DeveloperEmail};
    draft.subject = "Bug Report";
    draft.body = "Describe here:";
    draft.attachment = FindScreenshot();
    draft.noMailText = "There is no email client installed.";
    G::ThirdParty()->Native.ComposeMail(draft);
}

void IssueReport::Write() {
    G::CoroutineManager()->StartRoutine(G::ThirdParty()->ShareSocial.CaptureScreen(OpenMailProgram));
}

void IssueReport::SendMessageWithMailto() {
    // If the file can't be read, the link opens all the same, with an image that holds no data.
    std::string screenshot = Files::Read(ShareSocialManager::GetScreenShotFile()).value_or("");
    // URL-encoded: a link may hold no blanks.
    Device::OpenLink(
        "mailto:" + G::GameConfig().SupportEmail() +
        "?subject=Issue%20reported%20from%20Mirevale"
        "&body=Hi%20support%20team.%0A%0AI’ve%20discovered%20an%20issue%20with%20the%20Mirevale%20app."
        "%0A%0A<img%20src=%22data:image/png;base64,%20" +
        EncodeBase64(screenshot) + "%22%20alt=%22screen%20shot%22/>");
}

void IssueReport::SendMessageWithAttachment() {
    const ConsoleSettings& settings = ConsoleSettings::Instance();
    // The password comes from the environment and not from the settings. getenv gives null when
    // the variable is not set, and a string must not be built from null, hence the check below.
    const char* password = std::getenv("GAME_MAIL_PASSWORD");
    MailServer server;
    server.address = settings.MailServer;
    server.user = settings.MailUser;
    server.password = password ? password : "";

    MailMessage message;
    message.from = settings.DeveloperEmail;
    message.to = G::GameConfig().SupportEmail();
    message.subject = "Bug Report";
    message.body = "Describe here.";
    message.attachment = FindScreenshot();
    // Default times stand in when the file's own can't be had, as without a screenshot.
    message.attachmentTimes = Files::TimesOf(message.attachment).value_or(Files::Times());
    // The answer comes through the callback; only a failure is logged.
    Services::Mail().Send(server, message, [](ServiceResult result) {
        if (!result.Succeeded()) CDebug::LogError(result.Error());
    });
}
