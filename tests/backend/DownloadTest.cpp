/*
 * Checks single downloads from the decision whether a file is needed, through retries, checksum
 * and time-out, to the stored file and what is remembered about it. The fixture starts a download,
 * lets game time pass and notes the reports as words in one string. A download goes on after the
 * helper returns, so a later run of the game can add more words. The last test stands apart: it
 * needs no running game and checks how a file is looked up in the catalogue.
 */
#include "backend/download/DownloadUtil.h"

#include <cmath>

#include "backend/GameDBEngine.h"
#include "backend/records/LocalCopy.h"
#include "backend/records/ResourceCatalogue.h"
#include "core/util/GameUtil.h"
#include "core/util/Util.h"
#include "platform/base/Time.h"
#include "platform/data/Files.h"
#include "platform/text/DeviceClock.h"
#include "support/TestGame.h"

namespace {

class Downloads : public testing::Test {
protected:
    // The address is known already.
    static DownloadObjectPtr Object(const std::string& name, const std::string& content = "") {
        // Without content the object carries an empty checksum, so a test that does not care about
        // the content can leave it out.
        std::string crc32 = content.empty() ? "" : GameUtil::GenCRC32(content);
        auto obj = std::make_shared<DownloadObject>("Android/AssetBundles/" + name, PathOf(name), crc32);
        obj->DownloadURL = "http://files/" + name;
        return obj;
    }
    static std::string PathOf(const std::string& name) { return Util::ToAbsoluteProjectResourcesPath(name); }

    // Downloads it for `time` and notes what is reported.
    DownloadObjectPtr Download(DownloadObjectPtr obj, Seconds time = 0.5_s) {
        auto downloader = std::make_shared<Downloader>();
        auto note = [this](std::string word) {
            // The mark is taken from the object at the moment of the report: "retry! " means that
            // it counted as failed just then, "retry " that it did not.
            return [this, word](DownloadObjectPtr obj) { heard += word + (obj->Failed ? "! " : " "); };
        };
        downloader->OnObjectRetry += note("retry");
        downloader->OnObjectDownloadFailed += note("failed");
        downloader->OnObjectDownloadCompleted += note("completed");
        downloader->OnObjectTimeout += note("timeout");
        DownloadUtil::Download(obj, downloader);
        game.Run(time);
        return obj;
    }
    int CountRequests(const std::string& name) { return int(game.backend.Requests(name).size()); }
    void ExpectFailure(int times = 1) {
        // A round that fails for good logs two errors, one before the stored file is tried and one
        // when that does not help either.
        for (int i = 0; i < times; ++i) game.ExpectError("trying to load from cache");
        for (int i = 0; i < times; ++i) game.ExpectError("cache load failed");
    }

    TestGame game;
    std::string heard;
};

TEST_F(Downloads, PutTheFileInItsPlaceAndRememberIt) {
    // The address below holds plain blanks and a tab. A run of white space becomes a single "%20",
    // so "b c \t d" is requested as "b%20c%20d".
    game.backend.On("a/b%20c%20d", "", {.body = "first"});
    DownloadObjectPtr obj = Object("b", "first");
    obj->DownloadURL = "http://files/a/b c \t d";
    Download(obj);
    EXPECT_EQ(heard, "completed ");
    EXPECT_EQ(Files::Read(PathOf("b")), "first");
    EXPECT_EQ(LocalCopy("b").CRC32(), GameUtil::GenCRC32("first"));
    int64_t firstTime = LocalCopy("b").TimeStamp();
    EXPECT_NEAR(double(firstTime), double(DeviceClock::UnixMilliseconds()), 1000);

    // Fetching new content replaces the remembered checksum but leaves the time of the first
    // download as it was.
    game.backend.On("b", "", {.body = "second"});
    Download(Object("b", "second"));
    EXPECT_EQ(LocalCopy("b").CRC32(), GameUtil::GenCRC32("second"));
    EXPECT_EQ(LocalCopy("b").TimeStamp(), firstTime);
}

TEST_F(Downloads, AreRetriedUntilTheResponseIsRight) {
    struct Case {
        std::string name;
        FakeWeb::Response bad;
        std::string message;
    };
    // The last row sends the right content, yet its "Status" header alone makes the response count
    // as an error. For damaged content the message names the checksum that was expected, not the
    // one received.
    const Case cases[] = {
        {"missing", {.status = 404}, "HTTP status 404"},
        {"offline", {.error = WebError::Connection}, "scripted"},
        {"empty", {.body = ""}, "No Result"},
        {"damaged", {.body = "gope"}, "Invalid CRC32 => " + GameUtil::GenCRC32("good")},
        {"refused",
         {.body = "good", .headers = {{"Status", "HTTP/1.1 503 Busy"}}},
         "[503, 1, , 4] There are some error on the server!"},
    };
    for (const Case& c : cases) {
        // Requests 1 to 4 are the first try and its three retries, which make up the first failed
        // round. Requests 5 and 6 fail as a round each, which gives the three failures expected
        // below, and request 7 gets the good answer.
        for (int i = 0; i < 6; ++i) game.backend.On(c.name, "", c.bad);
        game.backend.On(c.name, "", {.body = "good"});
        ExpectFailure(3);
        heard.clear();
        DownloadObjectPtr obj = Download(Object(c.name, "good"));
        EXPECT_EQ(heard, "retry! retry! retry! failed! completed! ") << c.name;
        EXPECT_TRUE(obj->ErrorMessage.starts_with(c.message)) << obj->ErrorMessage;
        // Content that fails its check must not appear under the final name, where it would be
        // taken for the real file.
        EXPECT_FALSE(Files::Exists(PathOf(c.name)));
        // This brings the time to 2 seconds with one more request. Requests 6 and 7 need the 6
        // seconds after that.
        game.Run(1.5_s);
        EXPECT_EQ(CountRequests(c.name), 5) << "the backoff grows";
        game.Run(6_s);
        EXPECT_EQ(CountRequests(c.name), 7);
        EXPECT_TRUE(heard.ends_with("completed ")) << c.name;
        EXPECT_EQ(Files::Read(PathOf(c.name)), "good");
        EXPECT_EQ(obj->ErrorMessage, "");
    }
}

TEST_F(Downloads, FetchOnceWhatTwoWantAtTheSameTime) {
    game.backend.On("shared", "", {.body = "good", .delay = 1_s});
    Download(Object("shared", "good"));
    // The second object starts halfway through the first one's request, which takes a second. It
    // makes no request of its own and ends with the words that the next test shows for a file
    // found on the device.
    Download(Object("shared", "good"), 1_s);
    EXPECT_EQ(heard, "completed retry! retry! retry! completed ");
    EXPECT_EQ(CountRequests("shared"), 1);
}

TEST_F(Downloads, DoNotFetchWhatIsThereAsItShallBe) {
    Files::Write(PathOf("same"), "same");
    DownloadObjectPtr obj = Download(Object("same", "same"));
    EXPECT_EQ(heard, "retry! retry! retry! completed ");
    EXPECT_EQ(obj->Results(), "same");
    // The message stays although the object does not count as failed, as the missing "!" after
    // "completed" shows.
    EXPECT_EQ(obj->ErrorMessage, "Download failed but load from cache is succeeded...");
    EXPECT_EQ(CountRequests("same"), 0);

    ResourceFile res{"Android/AssetBundles/same", "same", obj->CRC32};
    int calls = 0;
    // `calls` grows only when the callback gets a null pointer, which stands for nothing to
    // download. No game time passes before the check, so the callback has to run inside the call.
    DownloadUtil::Download(&res, [&](DownloadObjectPtr none) { calls += !none; });
    EXPECT_EQ(calls, 1) << "synchronously";
}

TEST_F(Downloads, TimeOutAfterFiveMinutesOfGameTimeWithoutProgress) {
    game.backend.On("stalled", "", {.delay = Seconds(INFINITY)});
    // With the time scale at 0, 400 seconds pass without a time-out, because a paused game must
    // not use up the limit.
    Time::SetScale(0);
    Download(Object("stalled"), 400_s);
    EXPECT_EQ(heard, "");
    Time::SetScale(1);
    // This is just over the 300 seconds of the limit, enough for one time-out and the second
    // request, but not for another time-out.
    game.Run(302_s);
    EXPECT_EQ(heard, "timeout retry! ");
    EXPECT_EQ(CountRequests("stalled"), 2);
}

TEST_F(Downloads, AreMadeOnlyOfWhatTheDeviceLacks) {
    int64_t now = DeviceClock::UnixMilliseconds();
    std::string checksum = GameUtil::GenCRC32("content");
    struct Case {
        const char* why;
        bool exists;
        std::string knownCRC32;
        int64_t knownTime;
        bool isMade;
    };
    // The resource has the time `now`. A remembered time of now + 1 wins over a different
    // checksum, while an equal time leaves the decision to the content. In the last row no
    // checksum is remembered, so the file on the device has to show that it matches.
    const Case cases[] = {
        {"missing, whatever is remembered", false, checksum, now + 1, true},
        {"known to be newer, whatever its content", true, "other", now + 1, false},
        {"as old, other content", true, "other", now, true},
        {"same content", true, checksum, 0, false},
        {"same content, not remembered", true, "", 0, false},
    };
    ResourceFile res{"Android/AssetBundles/bundle", "bundle", GameUtil::GenCRC32("content"), now};
    for (const Case& c : cases) {
        Files::Delete(PathOf("bundle"));
        if (c.exists) Files::Write(PathOf("bundle"), "content");
        // Both values are set for each row, as they would otherwise carry over from the row
        // before.
        LocalCopy("bundle").SetCRC32(c.knownCRC32);
        LocalCopy("bundle").SetTimeStamp(c.knownTime);
        EXPECT_EQ(DownloadObject::CreateFromResource(res, false) != nullptr, c.isMade) << c.why;
        EXPECT_TRUE(DownloadObject::CreateFromResource(res, true)) << c.why;
    }
}

TEST_F(Downloads, StayInTheirFolder) {
    // The third address begins in the right folder, but its two ".." lead out again. Even a forced
    // download, asked for with `true`, yields null for these.
    for (const char* url : {"../../evil", "/etc/passwd", "Android/AssetBundles/../../evil"}) {
        game.ExpectError("leads out of the folder");
        EXPECT_FALSE(DownloadObject::CreateFromResource(ResourceFile{url, "evil", "", 1}, true)) << url;
    }
}

TEST(ProjectResource, FindsTheFileWhoseAddressIsShortest) {
    ProjectResource catalogue;
    for (std::string name : {"big_atlas", "atlas.manifest", "atlas", "my_atlas"})
        catalogue.ResourceFiles.push_back({"Android/AssetBundles/" + name, name});
    EXPECT_EQ(GameDBEngine::GetResource(catalogue, "atlas")->FileName, "atlas");
    // Part of a name is enough for a match, and here just one address contains it. Above, four
    // addresses contain "atlas" and the shortest wins, although it is third in the list. Case
    // matters, so "Atlas" finds nothing.
    EXPECT_EQ(GameDBEngine::GetResource(catalogue, "g_atlas")->FileName, "big_atlas");
    EXPECT_FALSE(GameDBEngine::GetResource(catalogue, "Atlas"));
}

}  // namespace
