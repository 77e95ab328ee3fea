#include "platform/web/WebThread.h"

#include <curl/curl.h>

#include <algorithm>

#include "platform/web/WebTransfer.h"

namespace {

constexpr int MaxGets = 6;         // at a time; small servers turn more away. Hedges come on top
constexpr int PollTimeout = 1000;  // ms; new requests and responses end it

}  // namespace

WebThread::WebThread() : multi(curl_multi_init()) {
#if LIBCURL_VERSION_NUM >= 0x081400
    // Since 8.20 it does the DNS lookups itself, and would wait for them as well.
    curl_multi_setopt(multi, CURLMOPT_QUICK_EXIT, 1L);
#endif
}

WebThread::~WebThread() {
    thread.request_stop();
    curl_multi_wakeup(multi);
    if (thread.joinable()) thread.join();
    curl_multi_cleanup(multi);
}

// ---- Called by the game

void WebThread::Add(WebTransfer& transfer) {
    std::lock_guard lock(mutex);
    added.push_back(&transfer);
    if (!thread.joinable()) thread = std::jthread([this](std::stop_token stop) { Run(stop); });
    curl_multi_wakeup(multi);
}

void WebThread::Cancel(WebTransfer& transfer) {
    std::unique_lock lock(mutex);
    cancelled = &transfer;
    curl_multi_wakeup(multi);
    changed.wait(lock, [this] { return !cancelled; });
}

void WebThread::WaitForResponse(std::chrono::milliseconds atMost) {
    std::unique_lock lock(mutex);
    changed.wait_for(lock, atMost, [this] { return hasResponse; });
    hasResponse = false;
}

// ---- The thread

void WebThread::Run(std::stop_token stop) {
    while (!stop.stop_requested()) {
        TakeQueue();
        BeginQueued();
        int count = 0;
        curl_multi_perform(multi, &count);
        if (!EndDone()) curl_multi_poll(multi, nullptr, 0, PollTimeout, nullptr);
    }
}

void WebThread::TakeQueue() {
    std::lock_guard lock(mutex);
    queued.insert(queued.end(), added.begin(), added.end());
    added.clear();
    if (!cancelled) return;
    Remove(cancelled);
    cancelled = nullptr;
    changed.notify_all();
}

// Without the lock: a long post is packed first, and the game's next request need not wait for that.
void WebThread::BeginQueued() {
    long free = MaxGets - std::ranges::count_if(running, &WebTransfer::TakesSlot);
    std::erase_if(queued, [&](WebTransfer* transfer) {
        if (transfer->TakesSlot() && free-- <= 0) return false;
        Begin(transfer);
        return true;
    });
}

void WebThread::Begin(WebTransfer* transfer) {
    transfer->Begin();
    curl_multi_add_handle(multi, transfer->Handle());
    running.push_back(transfer);
}

bool WebThread::EndDone() {
    bool any = false;
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        CURLcode result = message->data.result;
        WebTransfer* done = *std::find_if(running.begin(), running.end(), [&](const WebTransfer* each) {
            return each->Handle() == message->easy_handle;
        });
        Remove(done);
        done->End(result);
        any = true;
    }
    if (!any) return false;
    std::lock_guard lock(mutex);
    hasResponse = true;
    changed.notify_all();
    return true;
}

void WebThread::Remove(WebTransfer* transfer) {
    std::erase(queued, transfer);
    if (std::erase(running, transfer)) curl_multi_remove_handle(multi, transfer->Handle());
}
