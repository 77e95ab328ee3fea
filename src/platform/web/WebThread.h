#pragma once

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/web/WebTransfer.h"

// The network's thread: it runs all transfers, so that downloads go on while a frame is drawn.
class WebThread {
public:
    WebThread();
    ~WebThread();

    void Add(std::shared_ptr<WebTransfer> transfer);
    void Cancel(const WebTransfer& transfer);  // returns when nothing is left of it
    void WaitForResponse(std::chrono::milliseconds atMost);

private:
    using TransferPtr = std::shared_ptr<WebTransfer>;

    void Run(std::stop_token stop);
    void TakeQueue();
    void BeginQueuedGets();
    void Begin(TransferPtr transfer);
    bool EndDone();
    void Remove(const WebTransfer* transfer);

    void* const multi;  // of libcurl
    std::vector<TransferPtr> running;
    std::deque<TransferPtr> queuedGets;

    std::mutex mutex;
    std::condition_variable changed;
    std::vector<TransferPtr> added;
    const WebTransfer* cancelled = nullptr;
    bool hasResponse = false;  // since the latest wait for one

    std::jthread thread;  // from the first transfer on
};
