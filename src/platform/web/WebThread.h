#pragma once

#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

class WebTransfer;

// The network's thread: it runs all transfers, so that downloads go on while a frame is drawn.
class WebThread {
public:
    WebThread();
    ~WebThread();

    void Add(WebTransfer& transfer);
    void Cancel(WebTransfer& transfer);  // returns when the thread has let go of it
    void WaitForResponse(std::chrono::milliseconds atMost);

private:
    void Run(std::stop_token stop);
    void TakeQueue();
    void BeginQueued();
    void Begin(WebTransfer* transfer);
    bool EndDone();
    void Remove(WebTransfer* transfer);

    void* const multi;  // of libcurl
    std::vector<WebTransfer*> running;
    std::vector<WebTransfer*> queued;

    std::mutex mutex;
    std::condition_variable changed;
    std::vector<WebTransfer*> added;
    WebTransfer* cancelled = nullptr;
    bool hasResponse = false;  // since the latest wait for one

    std::jthread thread;  // from the first transfer on
};
