/*
 * Sends an issue report in each of three ways: as a draft in the phone's mail program, as a mailto
 * link, and as a message through the mail service. Fake services record the calls, and the tests
 * read recipients and attachment from the last one.
 */
#include "devtools/IssueReport.h"

#include <gtest/gtest.h>

#include "accounts/ThirdPartyManager.h"
#include "core/config/IGameConfig.h"
#include "platform/services/FakeService.h"
#include "platform/services/Services.h"
#include "support/FullDisk.h"
#include "support/PlayerGame.h"

TEST(IssueReport, ReachesTheSupportOnEachWayWithAScreenshot) {
    // The game has to draw, or there would be nothing to take a screenshot of; a tiny picture
    // keeps that quick.
    PlayerGame game({.width = 64, .height = 36, .draw = true});
    game.StartAtHome();
    std::string support = G::GameConfig().SupportEmail(),
                screenshot = ShareSocialManager::GetScreenShotFile();

    FakeService& phone = FakeService::Of(Services::Native());
    IssueReport::Write();
    // The draft is not composed at once, so frames run until the call is recorded.
    ASSERT_TRUE(game.RunUntil([&] { return phone.Count("ComposeMail") > 0; }));
    const auto* draft = phone.Last("ComposeMail").arguments.at(0).Get<MailDraft>();
    EXPECT_EQ(draft->recipients, std::vector{support});
    EXPECT_EQ(draft->attachment, screenshot);

    IssueReport::SendMessageWithMailto();
    ASSERT_EQ(game.openedLinks.size(), 1u);
    EXPECT_TRUE(game.openedLinks[0].starts_with("mailto:" + support + "?"));
    // The link holds the picture itself, as text within its body, rather than the path of a file.
    EXPECT_NE(game.openedLinks[0].find("base64,%20iVBORw0KGgo"), std::string::npos) << "a PNG";

    IssueReport::SendMessageWithAttachment();
    const auto* message = FakeService::Of(Services::Mail()).Last("Send").arguments.at(1).Get<MailMessage>();
    EXPECT_EQ(message->to, support);
    EXPECT_EQ(message->attachment, screenshot);
}

TEST(IssueReport, GoesWithoutAScreenshotWhenTheDiskIsFull) {
    PlayerGame game({.width = 64, .height = 36, .draw = true});
    game.StartAtHome();
    game.ExpectError("ss.png");
    FakeService& phone = FakeService::Of(Services::Native());
    // Set up only after the game has started, so that just the screenshot fails; the report must
    // still go out, with an empty attachment.
    FullDisk full(0);
    IssueReport::Write();
    ASSERT_TRUE(game.RunUntil([&] { return phone.Count("ComposeMail") > 0; }));
    EXPECT_EQ(phone.Last("ComposeMail").arguments.at(0).Get<MailDraft>()->attachment, "");

    IssueReport::SendMessageWithAttachment();
    EXPECT_EQ(FakeService::Of(Services::Mail()).Last("Send").arguments.at(1).Get<MailMessage>()->attachment,
              "");
}
