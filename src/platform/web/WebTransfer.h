#pragma once

#include <atomic>
#include <cstdio>

#include "platform/web/Web.h"

struct curl_slist;

// One request on its way over the network. The network's thread runs it; the game sees how far it is.
class WebTransfer {
public:
    explicit WebTransfer(WebRequestPtr request) : request(std::move(request)) {}
    ~WebTransfer();
    WebTransfer(const WebTransfer&) = delete;

    const WebRequestOptions& Options() const { return request->options; }

    // ---- For the game
    void Report();    // tells the request how far it is; at the end it gets its answer
    bool TakeNews();  // whether anything came since the last call

    // ---- For the network's thread
    void Begin();
    void* Handle() const { return handle; }  // of libcurl; none before the begin
    void End(int curlCode);

private:
    static size_t TakeBody(const char* data, size_t size, size_t count, WebTransfer* transfer);
    static size_t TakeHeader(const char* data, size_t size, size_t count, WebTransfer* transfer);
    bool Write(const char* data, size_t size);
    size_t PromisedBytes() const;
    bool OpenFile();
    bool CompleteFile();
    void DropFile();  // half a file
    long Status() const;
    void Finish();

    WebRequestPtr request;
    void* handle = nullptr;
    curl_slist* headers = nullptr;
    size_t headerBytes = 0, bodyBytes = 0;
    std::FILE* output = nullptr;
    int curlCode = 0;     // how it ended
    std::string problem;  // our own reason for breaking off
    char curlError[256] = "";

    std::atomic<bool> hasBegun = false, hasNews = false, hasEnded = false;
    std::atomic<float> progress = 0;
};
