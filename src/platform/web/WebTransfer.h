#pragma once

#include <atomic>
#include <cstdio>

#include "platform/web/Web.h"

struct curl_slist;

// Transfers one request with libcurl. The network's thread runs it; the game sees its progress.
class WebTransfer {
public:
    explicit WebTransfer(WebRequestPtr request) : request(std::move(request)) {}
    ~WebTransfer();
    WebTransfer(const WebTransfer&) = delete;

    const WebRequestOptions& Options() const { return request->options; }

    // ---- For the game
    void Report();          // updates the request's progress, and completes it at the end
    bool IsBroken() const;  // the connection is, before the end
    bool TakeActivity();    // whether anything came since the last call

    // A connection that is idle may be dead, or only passing a tunnel. So it stays, while a hedge asks for
    // the same file on another one: until data comes here again, or the hedge has it whole. A server that
    // turns the hedge away changes nothing.
    std::shared_ptr<WebTransfer> CreateHedge() const;
    bool HasFile() const;  // the whole one
    // Takes over the progress of a hedge, and its file. By then this one must have been cancelled.
    void Follow(const WebTransfer& hedge);

    // ---- For the network's thread
    bool WaitsForItsTurn() const { return !request->options.isPost && !isHedge; }
    void Begin();
    void* Handle() const { return handle; }  // of libcurl; null before Begin
    void End(int curlCode);

private:
    static size_t TakeBody(const char* data, size_t size, size_t count, WebTransfer* transfer);
    static size_t TakeHeader(const char* data, size_t size, size_t count, WebTransfer* transfer);
    bool Write(const char* data, size_t size);
    size_t ContentLength() const;
    bool OpenFile();
    bool CompleteFile();
    void DeletePart();  // of a file that is not complete
    long Status() const;
    void Finish();

    WebRequestPtr request;
    bool isHedge = false;
    void* handle = nullptr;
    curl_slist* headers = nullptr;
    size_t headerBytes = 0, bodyBytes = 0;
    std::FILE* output = nullptr;
    int curlCode = 0;     // how it ended
    std::string problem;  // why we aborted it ourselves
    char curlError[256] = "";

    std::atomic<bool> hasBegun = false, hasActivity = false, hasEnded = false;
    std::atomic<float> progress = 0;
};
