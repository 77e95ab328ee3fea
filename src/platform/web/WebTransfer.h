#pragma once

#include <atomic>
#include <cstdio>

#include "platform/web/Web.h"

struct curl_slist;
class WebThread;

// One attempt to get the response to a request, with libcurl. The network's thread runs it for as long as the
// game keeps it.
class WebTransfer {
public:
    // A hedge begins immediately, on a new connection; other gets wait for a slot.
    WebTransfer(WebThread& thread, WebRequestPtr request, bool isHedge);
    ~WebTransfer();  // cancels it
    WebTransfer(const WebTransfer&) = delete;

    // ---- For the game
    const WebRequestOptions& Options() const { return request->options; }
    bool IsHedge() const { return isHedge; }
    bool IsComplete() const { return state == State::Complete; }
    bool HasFailed() const { return state == State::Failed; }
    size_t Received() const { return bodyBytes; }
    bool TakeActivity();  // whether a part of the file came since the last call, or it waits for a slot
    void Report();        // updates the request's progress
    void Finish();        // gives the request its response, or the error

    // ---- For the network's thread
    bool TakesSlot() const { return !request->options.isPost && !isHedge; }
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

    WebThread& thread;
    const WebRequestPtr request;
    const bool isHedge;
    const std::string part;  // the file until it is complete
    void* handle = nullptr;
    curl_slist* headers = nullptr;
    std::map<std::string, std::string, WebRequest::IgnoreCase> responseHeaders;
    std::string packed;  // the request's body, if it is long
    std::string body;
    size_t headerBytes = 0;
    std::FILE* output = nullptr;
    int curlCode = 0;     // how it ended
    std::string problem;  // why we aborted it ourselves
    char curlError[256] = "";

    enum class State { Queued, Running, Failed, Complete };
    std::atomic<State> state;
    std::atomic<bool> hasActivity = false;
    std::atomic<size_t> bodyBytes = 0;
    std::atomic<float> progress = 0;
};
