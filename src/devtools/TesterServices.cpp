/*
 * Tries out downloads, the inbox and the jukebox by calling the real managers and logging what
 * comes back. Downloads and fetched ratings report through callbacks, so their lines may appear in
 * the log after the method that asked has returned. The inbox methods that name a recipient share
 * one constant, so what TestSendInbox sends is what TestFetchInbox asks for and TestResetInbox
 * resets.
 */
#include "accounts/InboxManager.h"
#include "audio/SoundManager.h"
#include "audio/jukebox/MusicManager.h"
#include "backend/GameDBEngine.h"
#include "backend/download/DownloadJob.h"
#include "backend/download/DownloadUtil.h"
#include "backend/records/RateRequests.h"
#include "core/util/Util.h"
#include "devtools/Tester.h"
#include "platform/text/Utf8.h"

// ---- Downloads

void Tester::TestDownloadJob() {
    DownloadJobPtr job = DownloadJob::Create("Test");
    // Builds the handler for the three events that carry a file. It captures only a pointer to the
    // event's name, which stays valid because string literals last as long as the program.
    auto log = [](const char* event) {
        return [event](DownloadJob& running, DownloadObjectPtr file) {
            LogResult(event, "[", running.Name, "] ", running.TotalDownloaded, " of ", running.TotalDownload,
                      " : ", file->Name);
        };
    };
    job->OnDownloadStart += [](DownloadJob& running) { LogResult("onJobDownloadStart[", running.Name, "]"); };
    job->OnDownloading += log("onJobDownloading");
    job->OnDownloadFailed += log("onJobDownloadFailed");
    job->OnDownloadCompleted += log("onJobDownloadCompleted");
    job->OnAllDownloadCompleted += [](DownloadJob& running) {
        LogResult("onJobAllDownloadCompleted[", running.Name, "]");
        // Destroy comes last in the final event, after the job's name has been read for the log.
        running.Destroy();
    };
    for (const char* file : {"001_001-hybrid_action", "001_002-new_chapter", "001_003-a_storm_is_coming",
                             "001_004-threatening_proposition", "001_005-the_end_of_the_island"})
        job->AddDownloadObject(file, true);
    // Started only once the handlers and all five files are in place, so that no early event goes
    // unlogged.
    job->StartDownload();
}

void Tester::TestDownloadAsset() {
    const ResourceFile* file = G::GameDB().GetResource("001_004-threatening_proposition");
    if (!file) return LogResult("The catalogue lacks the file");
    LogResult(*file);
    // The target path is derived from the file's URL, and the checksum is put in lower case first,
    // so A1B2 is passed on as a1b2.
    auto download = std::make_shared<DownloadObject>(
        file->URL, Util::ToAbsoluteProjectResourcesPath(file->URL), Utf8::ToLower(file->CRC32));
    DownloadUtil::Download(download, [](DownloadObjectPtr done) { LogResult("After.Completed : ", *done); });
}

// ---- Mail from the server

static constexpr const char* Recipient = "USER0001";

void Tester::TestSendInbox() {
    InboxPackage package;
    package.Type = PackageType::Message;
    package.Message = "Yo !";
    G::Inbox().Send(Recipient, package);
}

void Tester::TestFetchInbox() {
    G::Inbox().Fetch(Recipient);
}

void Tester::TestReadInbox() {
    G::Inbox().Read(0);
}

void Tester::TestResetInbox() {
    G::Inbox().Reset(Recipient);
}

// ---- Music

void Tester::TestMusicAlbumRate(int ID, double rate) {
    // An ID without an album ends at Exists, and Rate is not called.
    if (Exists(G::Music().GetMusicAlbum(ID), "[Debug].Album", ID))
        LogResult("[Debug].Rate Music Album Result : ", G::Music().Rate(ID, rate));
}

void Tester::TestFetchMusicAlbumRate(int ID) {
    G::Music().FetchMusicAlbumRate(
        ID, [](MusicAlbumRate rate) { LogResult("[Debug].TESTER.OnUpdate : ", rate); });
}

void Tester::TestSoundManager() {
    MusicManager& jukebox = G::Music();
    LogResult(jukebox.Albums.ToStringNodes());
    jukebox.Play(2);
    LogResult(jukebox.Albums.ToStringNodes());
    // There may still be no current track after Play, and the name below is read through this
    // pointer.
    if (!jukebox.CurrentMusic()) return;
    const std::string& name = jukebox.CurrentMusic()->MusicName();
    LogResult("Load audio clip '", name, "'");
    // Works as a toggle: a background source that is already there is stopped, otherwise the clip
    // is played.
    if (G::Sound()->CurrentBGMSource())
        G::Sound()->StopBGM(name);
    else
        G::Sound()->PlayBGM(name, 0, lastPos);
}
