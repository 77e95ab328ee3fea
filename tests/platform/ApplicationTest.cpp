#include <gtest/gtest.h>

#include <set>

#include "platform/app/Application.h"
#include "platform/app/Device.h"
#include "support/TestGame.h"

TEST(Device, OpensOnlyWebPagesAndMail) {
    struct Case { const char* address; bool opens; };
    const Case cases[] = {
        {"https://example.com/?a=1&b=$(x)", true},
        {"HTTP://example.com", true},
        {"mailto:help@example.com?subject=Hi", true},
        {"file:///etc/passwd", false},
        {"javascript:alert(1)", false},
        {"--help", false},
        {"https://example.com\nfile:///etc/passwd", false},
        {"", false},
    };
    for (const Case& c : cases) {
        TestGame game;
        EXPECT_EQ(Device::OpenLink(c.address), c.opens) << c.address;
        EXPECT_EQ(game.openedLinks.size(), c.opens ? 1u : 0u) << c.address;
    }
}

TEST(Device, HasOneIdentifierForEachInstall) {
    std::set<std::string> identifiers;
    for (int install = 0; install < 2; ++install) {
        TestGame game;
        identifiers.insert(Device::Identifier());
        identifiers.insert(Device::Identifier());
    }
    EXPECT_EQ(identifiers.size(), 2u);
}
