/*
 * Sends requests through APITools to a fake backend and checks both directions: the JSON that
 * leaves, and the response that the caller gets back. Letter is a body that knows its endpoint and
 * message type, Receipt the content expected in return. Whatever happens to a request, the caller
 * receives one APIResponse, with an error code if there was no usable answer.
 */
#include "backend/APITools.h"

#include <gtest/gtest.h>

#include "platform/base/Time.h"
#include "support/TestGame.h"

namespace {

struct Letter : AbstractAPIRequestBody {
    // The endpoint and the message type go to the base class; FIELDS names what is written into
    // "MessageBody".
    Letter() : AbstractAPIRequestBody("Inbox", "sendInbox") {}
    std::string Text;
    FIELDS(Text)
};

struct Receipt {
    int Number = 0;
    FIELDS(Number)
};

}  // namespace

TEST(APITools, SendsTheBodyInItsEnvelope) {
    TestGame game;
    game.backend.On("Inbox", "", {.body = "{}"});
    Letter letter;
    letter.Text = "hello";
    APITools::InvokeAPIAsync<void>(letter);
    // This request brings a token of its own and no body: the token is replaced by the game's, and
    // "MessageBody" is left out.
    APITools::InvokeAPIAsync<void>("Inbox", APIRequest<void>{"secret", "fetch"});
    game.Frames(3);
    auto requests = game.backend.Requests("Inbox");
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_EQ(
        requests[0]->body,
        R"({"RequestToken":"local-development","MessageType":"sendInbox","MessageBody":{"Text":"hello"}})");
    EXPECT_EQ(requests[1]->body, R"({"RequestToken":"local-development","MessageType":"fetch"})")
        << "the token is the game's";
}

TEST(APITools, GivesEveryRequestOneResponse) {
    struct Case {
        const char* name;
        FakeWeb::Response sent;
        int code;
        const char* desc;
        int number;
    };
    // The code in the body decides, not the HTTP status: "refused" arrives with 500 and still
    // yields its own 5. Valid JSON of the wrong shape, such as "[1]", counts as a failure to
    // parse.
    const Case cases[] = {
        {"success", {.body = R"({"ResponseCode":0,"MessageBody":{"Number":7}})"}, 0, "", 7},
        {"refused", {.body = R"({"ResponseCode":5,"ResponseDesc":"no"})", .status = 500}, 5, "no", 0},
        {"nothing", {}, 99, "Unknown Error", 0},
        {"no JSON", {.body = "<html>"}, 55, "Failed to parse JSON : ", 0},
        {"a response of another form", {.body = "[1]"}, 55, "Failed to parse JSON : ", 0},
        {"a timeout", {.delay = 10000_s}, 99, "Unknown Error", 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        TestGame game;
        // Game time stands still, yet the timeout must run out within the 61 seconds below.
        Time::SetScale(0);
        game.backend.On("Inbox", "sendInbox", c.sent);
        std::vector<APIResponse<Receipt>> responses;
        APITools::InvokeAPIAsync<Receipt>(
            Letter(), [&](const APIResponse<Receipt>& response) { responses.push_back(response); });
        game.Run(61_s);
        ASSERT_EQ(responses.size(), 1u);
        EXPECT_EQ(responses[0].ResponseCode, c.code);
        // Found at 0 means that the description begins with the expected text; a parse error may
        // add details after it.
        EXPECT_EQ(responses[0].ResponseDesc.find(c.desc), 0u);
        EXPECT_EQ(responses[0].MessageBody.Number, c.number);
        // Text that could not be parsed is handed on unchanged. The two failures made on this
        // side, 55 and 99, also name the message type, which none of the answers sent here
        // contains.
        EXPECT_EQ(responses[0].ResponseDetail, c.code == 55 ? c.sent.body : "");
        EXPECT_EQ(responses[0].MessageType, c.code > 5 ? "sendInbox" : "");
    }
}

TEST(APITools, BlocksForASynchronousCall) {
    TestGame game;
    // The answer takes half a second and no frames are run here, so the call itself has to wait
    // for it.
    game.backend.On("Inbox", "sendInbox", {.body = R"({"MessageBody":{"Number":7}})", .delay = 0.5_s});
    EXPECT_EQ(APITools::InvokeAPI<Receipt>(Letter()).MessageBody.Number, 7);
    EXPECT_EQ(APITools::InvokeAPI<Receipt>("Inbox", "sendInbox", Receipt()).MessageBody.Number, 7);
    EXPECT_EQ(APITools::InvokeAPI<Receipt>("Nowhere", APIRequest<void>()).ResponseCode,
              APIResult::NoResponse);
}
