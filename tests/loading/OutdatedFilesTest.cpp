/*
 * Checks which files OutdatedFiles::Filter lists as still to be fetched. Offer puts a catalogue
 * with a single entry into the global game database, the tests write a local copy, and
 * HasToBeDownloaded asks the filter about one name. The last test also runs a real download
 * against a fake backend and asks the filter before and after.
 */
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

// Replaces the whole catalogue, so afterwards the server offers File alone, with the checksum of
// `content`.
void Offer(const std::string& content) {
    ResourceFile file{"Android/AssetBundles/" + std::string(File), File, GameUtil::GenCRC32(content),
                      Changed};
    G::GameDB().ProjectResource = std::make_shared<ProjectResource>();
    G::GameDB().ProjectResource->ResourceFiles = {file};
}

// The list holds one name, so a result that is not empty can only mean this file.
bool HasToBeDownloaded(const std::string& file = File) {
    std::vector<std::string> files = {file};
    return !OutdatedFiles::Filter(files).empty();
}

}  // namespace

TEST(OutdatedFiles, AreThoseWhoseContentIsNotTheLatest) {
    struct Case {
        const char *what, *onDevice;
        int64_t firstSeen;
        bool isOutdated;
    };
    // Where the checksums differ, the time decides: "old" seen at Changed - 1 is outdated, seen
    // exactly at Changed it is not. Where they agree, the time does not matter.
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
        // Without content no file is written, yet the time stamp is still set, so a stamp alone
        // must not pass for a file.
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
    // The content is the latest, so only a failed match of the name could make this outdated, as
    // "unknown" is above.
    Files::Write(LocalCopy(File).Path(), "new");
    EXPECT_FALSE(HasToBeDownloaded("Atlas_Main"));
}

TEST(OutdatedFiles, StayOutdatedUntilTheyHaveArrived) {
    struct Case {
        const char *what, *onDevice;
        int failures;
        bool arrives;
    };
    const Case cases[] = {
        {"immediately", "old", 0, true},
        {"at the second attempt", "old", 1, true},
        {"never", "old", 4, false},
        {"while the download was halted", "new", 0, true},
    };
    for (const Case& c : cases) {
        TestGame game;
        Offer("new");
        Files::Write(LocalCopy(File).Path(), "old");
        ASSERT_TRUE(HasToBeDownloaded());
        Files::Write(LocalCopy(File).Path(), c.onDevice);
        // Answers are given in the order of the attempts: with one failure the first gets 503 and
        // the second "new".
        for (int i = 0; i < c.failures; ++i) game.backend.On(File, "", {.status = 503});
        if (c.arrives) game.backend.On(File, "", {.body = "new"});
        DownloadObjectPtr download = DownloadObject::CreateFromResource(File, true);
        download->DownloadURL = "http://files/" + std::string(File);
        // When no attempt succeeds, the download falls back on the copy on the device and logs
        // both errors. That copy is still "old", so the file stays outdated.
        if (!c.arrives) game.ExpectError("trying to load from cache"), game.ExpectError("cache loaded");
        DownloadUtil::Download(download, std::make_shared<Downloader>());
        game.Run(1_s);
        EXPECT_EQ(LocalCopy(File).CRC32(), GameUtil::GenCRC32(c.arrives ? "new" : "old")) << c.what;
        EXPECT_EQ(HasToBeDownloaded(), !c.arrives) << c.what;
    }
}
