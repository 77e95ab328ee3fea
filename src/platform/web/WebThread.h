#pragma once

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/web/WebTransfer.h"

// Where transfers run, so that files go on pouring in while a frame is drawn.
class WebThread {
public:
    WebThread();
    ~WebThread();

    void Add(std::shared_ptr<WebTransfer> transfer);
    void Drop(const WebTransfer& transfer);  // returns when nothing is left of it
    void WaitForResponse(std::chrono::milliseconds atMost);

private:
    using TransferPtr = std::shared_ptr<WebTransfer>;

    void Run(std::stop_token stop);
    void TakeOrders();
    void BeginWaiting();
    void Begin(TransferPtr transfer);
    bool EndDone();
    void Remove(const WebTransfer* transfer);

    void* const multi;  // of libcurl
    std::vector<TransferPtr> running;
    std::deque<TransferPtr> waitingGets;

    std::mutex mutex;
    std::condition_variable changed;
    std::vector<TransferPtr> added;
    const WebTransfer* dropped = nullptr;
    bool hasResponse = false;  // since the latest wait for one

    std::jthread thread;  // from the first transfer on
};
