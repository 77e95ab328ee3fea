/*
 * Runs download jobs against a scripted web server and checks what they report and in which order.
 * The fixture turns events into words in one string: listeners append to it while game time runs,
 * and a test compares the whole string after a given time. Answers for a name are used up in the
 * order in which they were scripted, so what a test scripts before building its job is served
 * first.
 */
#include "backend/download/DownloadJob.h"

#include "backend/download/DownloadEngine.h"
#include "core/util/GameUtil.h"
#include "core/util/Util.h"
#include "platform/data/Files.h"
#include "support/TestGame.h"

namespace {

class DownloadJobs : public testing::Test {
protected:
    DownloadJobs() { G::Download().PreInit(); }

    static DownloadObjectPtr Object(const std::string& name) {
        // The checksum is made from the same text that `Job` scripts as the answer, so an
        // undisturbed download passes its check.
        auto obj = std::make_shared<DownloadObject>("Android/AssetBundles/" + name,
                                                    Util::ToAbsoluteProjectResourcesPath(name),
                                                    GameUtil::GenCRC32("content of " + name));
        obj->DownloadURL = "http://files/" + name;
        return obj;
    }
    static bool Exists(const std::string& name) {
        return Files::Exists(Util::ToAbsoluteProjectResourcesPath(name));
    }
    DownloadJobPtr Job(const std::vector<std::string>& names) {
        DownloadJobPtr job = DownloadJob::Create();
        for (const std::string& name : names) {
            game.backend.On(name, "", {.body = "content of " + name});
            job->AddDownloadObject(Object(name));
        }
        Listen(*job);
        return job;
    }
    void Listen(DownloadJob& job) {
        auto note = [this](std::string word) {
            return [this, word](DownloadJob&, DownloadObjectPtr obj) { heard += word + obj->Name + " "; };
        };
        job.OnDownloadCompleted += note("+");
        job.OnDownloadFailed += note("-");
        job.OnRetry += note("again ");
        job.OnAllDownloadCompleted += [this] { heard += "all "; };
    }

    TestGame game;
    std::string heard;
};

TEST_F(DownloadJobs, EndWhenAllFilesAreThere) {
    DownloadJobPtr job = Job({"a", "b"});
    EXPECT_FALSE(job->AddDownloadObject(Object("a"))) << "it has that one";
    job->StartDownload();
    // Both files are reported within 1.9 seconds, but "all" follows only during the next second.
    game.Run(1.9_s);
    EXPECT_EQ(heard, "+a +b ");
    game.Run(1_s);
    EXPECT_EQ(heard, "+a +b all ");
    EXPECT_EQ(job->TotalDownloaded, 2);
    EXPECT_FALSE(job->AddDownloadObject(Object("c"))) << "nobody would fetch it";

    // A job without files still reports its end. `heard` is not cleared in between, so the second
    // "all" is the new one.
    DownloadJobPtr empty = Job({});
    empty->StartDownload();
    game.Frames(2);
    EXPECT_EQ(heard, "+a +b all all ");
}

TEST_F(DownloadJobs, GoOnWithoutAFileThatFails) {
    // `Job` adds its good answer behind these four, so the first try and three retries fail and
    // the fifth request gets the file.
    for (int i = 0; i < 4; ++i) game.backend.On("a", "", {.status = 404});
    game.ExpectError("trying to load from cache");
    game.ExpectError("cache load failed");
    DownloadJobPtr job = Job({"a", "b"});
    job->StartDownload();
    game.Run(10_s);
    // A file that failed is reported as completed too, right after "-a", and the job still ends.
    // So "+a" alone does not prove that the file arrived.
    EXPECT_EQ(heard, "again a +b again a again a -a +a all ");
    EXPECT_TRUE(Exists("a")) << "it was tried once more later";
}

TEST_F(DownloadJobs, GoOnWithoutAFileWhoseAddressNobodyKnows) {
    DownloadJobPtr job = Job({"a", "b"});
    DownloadObjectPtr lost = Object("lost");
    lost->DownloadURL.clear();  // the storage service is not there in this test
    job->AddDownloadObject(lost);
    job->StartDownload();
    game.Run(5_s);
    EXPECT_EQ(heard, "+a +b -lost +lost all ");
    EXPECT_EQ(lost->ErrorMessage, "Failed to Resolve URL !!!");
}

TEST_F(DownloadJobs, ReportNothingWhileHaltedAndGoOnAfterwards) {
    game.backend.On("a", "", {.body = "content of a", .delay = 1_s});
    DownloadJobPtr job = Job({"a", "b", "c"});
    job->StartDownload();
    game.Run(0.5_s);
    job->HaltDownload();
    job->ResumeDownload();
    game.Run(1.2_s);
    job->HaltDownload();
    game.Run(5_s);
    EXPECT_EQ(heard, "+b +c ");
    // The file has been stored although its report is held back until the job resumes.
    EXPECT_TRUE(Exists("a"));
    job->ResumeDownload();
    game.Run(3_s);
    EXPECT_EQ(heard, "+b +c +a all ");
    // Three files took three requests, so neither halt made the job fetch "a" again.
    EXPECT_EQ(game.backend.Requests().size(), 3u);
}

TEST_F(DownloadJobs, OfTheEngineTakeFilesAgainAfterTheyWereDone) {
    for (std::string name : {"a", "b"}) {
        game.backend.On(name, "", {.body = "content of " + name});
        EXPECT_TRUE(G::Download().AddDownloadObject(Object(name)));
        G::Download().OnDownloadCompleted += [&](DownloadObjectPtr obj) { heard += "+" + obj->Name; };
        G::Download().StartDownload();
        game.Run(4_s);
        EXPECT_TRUE(Exists(name));
    }
    // The second file was added after the first had been fetched, yet one job remains, so finished
    // work does not pile up.
    EXPECT_EQ(G::Download().NumOfJobs(), 1);
}

}  // namespace
