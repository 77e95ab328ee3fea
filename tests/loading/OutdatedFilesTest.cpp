#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "backend/download/DownloadUtil.h"
#include "backend/records/LocalCopy.h"
#include "core/util/GameUtil.h"
#include "loading/OutdatedFiles.h"
#include "platform/data/Files.h"
#include "support/TestGame.h"

namespace {

constexpr const char* File = "atlas_main";
constexpr int64_t Changed = 1'700'000'000'000;  // when the server's version was made

void Offer(const std::string& content) {
    ResourceFile file{"Android/AssetBundles/" + std::string(File), File, GameUtil::GenCRC32(content),
                      Changed};
    G::GameDB().ProjectResource = std::make_shared<ProjectResource>();
    G::GameDB().ProjectResource->ResourceFiles = {file};
}

bool HasToBeDownloaded(const std::string& file = File) {
    std::vector<std::string> files = {file};
    return !OutdatedFiles::Keep(files).empty();
}

}  // namespace

TEST(OutdatedFiles, AreThoseWhoseContentIsNotTheLatest) {
    struct Case {
        const char *what, *onDevice;
        int64_t firstSeen;
        bool isOutdated;
    };
    const Case cases[] = {
        {"missing", nullptr, 0, true},
        {"missing, but seen later than the change", nullptr, Changed + 1, true},
        {"the former version, never looked at", "old", 0, true},
        {"the former version, seen before the change", "old", Changed - 1, true},
        {"seen after the change", "old", Changed, false},
        {"the latest version, never looked at", "new", 0, false},
        {"the latest version, seen before the change", "new", Changed - 1, false},
    };
    for (const Case& c : cases) {
        TestGame game;
        Offer("new");
        LocalCopy copy(File);
        if (c.onDevice) Files::Write(copy.Path(), c.onDevice);
        copy.SetTimeStamp(c.firstSeen);
        EXPECT_EQ(HasToBeDownloaded(copy.Path()), c.isOutdated) << c.what;
    }
}

TEST(OutdatedFiles, AreNotThoseThatTheServerDoesNotHave) {
    TestGame game;
    Offer("new");
    Files::Write(LocalCopy("my-notes").Path(), "mine");
    EXPECT_FALSE(HasToBeDownloaded("my-notes"));
    EXPECT_TRUE(HasToBeDownloaded("unknown")) << "it may come with the next catalogue";
}

TEST(OutdatedFiles, AreKnownInAnyCaseOfLetters) {
    TestGame game;
    Offer("new");
    Files::Write(LocalCopy(File).Path(), "new");
    EXPECT_FALSE(HasToBeDownloaded("Atlas_Main"));
}

// Its new check value is remembered before it is there.
TEST(OutdatedFiles, StayOutdatedUntilTheyHaveArrived) {
    struct Case {
        const char* what;
        void (*end)(DownloadObject& download);
        bool isOutdated;
    };
    const Case cases[] = {
        {"the game ended on the way", [](DownloadObject&) {}, true},
        {"the download was stopped", [](DownloadObject&) { OutdatedFiles::StopAwaiting({File}); }, true},
        {"it failed",
         [](DownloadObject& download) {
             download.Failed = true;
             OutdatedFiles::HasEnded(download);
         },
         true},
        {"the device's old copy had to do",
         [](DownloadObject& download) {
             download.ErrorMessage = "Download failed but load from cache is succeeded...";
             OutdatedFiles::HasEnded(download);
         },
         true},
        {"it arrived",
         [](DownloadObject& download) {
             Files::Write(LocalCopy(File).Path(), "new");
             OutdatedFiles::HasEnded(download);
         },
         false},
    };
    for (const Case& c : cases) {
        TestGame game;
        Offer("new");
        Files::Write(LocalCopy(File).Path(), "old");
        ASSERT_TRUE(HasToBeDownloaded());
        DownloadObject download(G::GameDB().ProjectResource->ResourceFiles[0].URL);
        c.end(download);
        EXPECT_EQ(HasToBeDownloaded(), c.isOutdated) << c.what;
    }
}

// A file whose check value is forgotten is deleted when the next catalogue comes.
TEST(OutdatedFiles, AreKnownOnceTheyHaveArrived) {
    struct Case {
        const char *what, *onDevice;
        int failures;
    };
    const Case cases[] = {
        {"at once", "old", 0},
        {"at the second attempt", "old", 1},
        {"while the download was halted", "new", 0},
    };
    for (const Case& c : cases) {
        TestGame game;
        Offer("new");
        Files::Write(LocalCopy(File).Path(), "old");
        ASSERT_TRUE(HasToBeDownloaded());
        Files::Write(LocalCopy(File).Path(), c.onDevice);
        for (int i = 0; i < c.failures; ++i) game.backend.On(File, "", {.status = 503});
        game.backend.On(File, "", {.body = "new"});
        DownloadObjectPtr download = DownloadObject::CreateFromResource(File, true);
        download->DownloadURL = "http://files/" + std::string(File);
        DownloadUtil::Download(download, [](DownloadObjectPtr ended) { OutdatedFiles::HasEnded(*ended); });
        game.Run(1_s);
        EXPECT_EQ(LocalCopy(File).CRC32(), GameUtil::GenCRC32("new")) << c.what;
    }
}
