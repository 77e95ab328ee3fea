// How long the game takes to download many files from a server on this machine, and its longest frame:
//
//     build/bench/download
//
// Limits for 500 files of together 200 MB: 4 s from the job's start to its end, 3 of which it waits on
// purpose, and 16 ms a frame. Nothing is drawn. Other programs disturb the first figure of a frame, not the
// second one, the work of the game's own thread.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "Backend.h"
#include "Server.h"
#include "ThreadWork.h"
#include "backend/FirebaseManager.h"
#include "backend/download/DownloadEngine.h"
#include "backend/records/ResourceCatalogue.h"
#include "core/engine/EventQueueEngine.h"
#include "platform/app/FrameLoop.h"
#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/services/LocalServices.h"
#include "platform/services/Services.h"
#include "platform/text/Random.h"

using Clock = std::chrono::steady_clock;

static double MillisecondsSince(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// The game's own server, with nothing but files.
class FileServer {
public:
    explicit FileServer(const std::string& folder) : folder(folder) {}

    // The catalogue of so many new files, in place of the former ones. Nothing may be downloaded meanwhile.
    ProjectResource Publish(int count, size_t size) {
        const std::string sources = folder + "/content/languages";  // these are sent as they are
        Files::Empty(sources);
        for (int i = 0; i < count; ++i)
            Files::Write(sources + "/file" + std::to_string(i), RandomBytes(size));
        ProjectResource catalogue = backend.content->bundles.Update();
        auto& storage = FakeService::Of<LocalStorage>(Services::Storage());
        for (const ResourceFile& file : catalogue.ResourceFiles)
            storage.addresses[file.URL] =
                "http://127.0.0.1:" + std::to_string(server.Port()) + "/files/" + file.URL;
        return catalogue;
    }

private:
    static std::string RandomBytes(size_t size) {
        std::string bytes(size, '\0');
        for (size_t at = 0; at + 4 <= size; at += 64) {
            int value = Random::Shared().Range(0, INT32_MAX);
            std::memcpy(&bytes[at], &value, 4);
        }
        return bytes;
    }

    std::string folder;
    Backend backend{std::make_shared<Content>(folder + "/content", folder + "/packed"), folder + "/saved"};
    Server server{backend, {}, 0};
    std::jthread thread{[this](std::stop_token end) {
        while (!end.stop_requested()) server.RunOnce();
    }};
};

// A frame each 1/60 s until `isDone`; gives the longest one.
struct LongestFrame {
    double time = 0, work = 0;
};
template <class IsDone>
static LongestFrame Play(IsDone isDone) {
    LongestFrame longest;
    Clock::time_point next = Clock::now();
    while (!isDone()) {
        double before = WorkInMilliseconds();
        Clock::time_point start = Clock::now();
        FrameLoop::RunFrame(1.0 / 60);
        longest.time = std::max(longest.time, MillisecondsSince(start));
        longest.work = std::max(longest.work, WorkInMilliseconds() - before);
        next += std::chrono::microseconds(16667);
        std::this_thread::sleep_until(next);
    }
    return longest;
}

static void Download(const char* what, const ProjectResource& catalogue) {
    DownloadJobPtr job = DownloadJob::Create();
    for (const ResourceFile& file : catalogue.ResourceFiles) job->AddDownloadObject(&file, true);
    int failed = 0;
    double lastFile = 0;
    job->OnDownloadFailed += [&] { ++failed; };
    Clock::time_point start = Clock::now();
    job->OnDownloadCompleted += [&] { lastFile = MillisecondsSince(start) / 1000; };
    job->StartDownload();
    LongestFrame longest = Play([&] { return job->IsFinished(); });
    std::printf("%-30s %.2f s (last file %.2f s), longest frame %5.2f ms (work %5.2f ms), %d of %zu failed\n",
                what, MillisecondsSince(start) / 1000, lastFile, longest.time, longest.work, failed,
                catalogue.ResourceFiles.size());
    job->Destroy();
}

int main() {
    // On a real disk: the system's temporary folder may lie in memory.
    const std::string folder = std::filesystem::current_path() / "download-benchmark";
    Folders::Persistent() = folder + "/game";
    G::EventQueue().PreInit();
    G::EventQueue().StartInitializeEngine();
    G::Download().PreInit();
    G::Firebase().PreInit();
    G::Firebase().StartInitializeEngine();
    Play([] { return G::Firebase().Initialized(); });
    {
        FileServer server(folder + "/server");
        Download("500 files, 200 MB", server.Publish(500, 400'000));
        ProjectResource newVersion = server.Publish(500, 400'000);
        Download("all of them in a new version", newVersion);
        Download("all are there already", newVersion);
        Download("one file of 50 MB", server.Publish(1, 50'000'000));
    }
    PerGameBase::EndAll();
    std::filesystem::remove_all(folder);
}
