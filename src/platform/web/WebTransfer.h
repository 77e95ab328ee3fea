#pragma once

#include <chrono>
#include <cstdio>

#include "platform/web/Web.h"

struct curl_slist;

// One request on its way over the network.
class WebTransfer {
public:
    explicit WebTransfer(WebRequestPtr request);
    ~WebTransfer();
    WebTransfer(const WebTransfer&) = delete;

    void* Handle() const { return handle; }  // of libcurl
    const WebQuestion& Question() const { return request->question; }
    bool HasAnswer() const { return headerBytes > 0; }         // at least its beginning
    bool TakeNews() { return std::exchange(hasNews, false); }  // whether anything came since the last call
    void UpdateProgress();

    // Until this time of the frame transfers take what arrives; the rest waits for the next frame.
    static inline std::chrono::steady_clock::time_point frameEnd;
    void GoOn();

    // The request then has its answer. `curlCode` says how the transfer ended.
    void Finish(int curlCode);
    void FinishAfterSilence();

private:
    static size_t TakeBody(const char* data, size_t size, size_t count, WebTransfer* transfer);
    static size_t TakeHeader(const char* data, size_t size, size_t count, WebTransfer* transfer);
    bool Write(const char* data, size_t size);
    bool OpenFile();
    bool CompleteFile();
    long Status() const;

    WebRequestPtr request;
    void* handle;
    curl_slist* headers = nullptr;
    size_t headerBytes = 0;
    bool hasNews = false;
    bool waiting = false;  // for the next frame
    std::FILE* output = nullptr;
    std::string problem;  // our own reason for breaking off
    char curlError[256] = "";
};
