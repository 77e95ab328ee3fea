#include "platform/web/Web.h"

#include <strings.h>

#include <chrono>
#include <cmath>
#include <cstdio>

#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/web/FakeWeb.h"
#include "platform/web/WebThread.h"

namespace {

constexpr Seconds PostTimeout = 60_s;
constexpr Seconds Endless(INFINITY);
constexpr double HedgeAfter = 8;  // seconds without data

struct ActiveRequest {
    WebRequestPtr request;
    std::shared_ptr<WebTransfer> transfer;
    double timeoutStart;                           // when a post was sent; the last activity of a get
    std::shared_ptr<WebTransfer> hedge = nullptr;  // asks for the same file while `transfer` is idle
    double hedgeActivity = 0;
};

struct WebState {
    std::vector<ActiveRequest> active;
    long polledFrame = -1;
    std::chrono::steady_clock::time_point polledAt;
    double ahead = 0;  // of the game's clock, which stands still while one frame polls again and again
    WebThread thread;
};
PerGame<WebState> webState;

double Now() {
    return Time::RealNow() + webState->ahead;
}

void Start(const WebRequestPtr& request) {
    auto transfer = std::make_shared<WebTransfer>(request);
    webState->active.push_back({request, transfer, Now()});
    webState->thread.Add(transfer);
}

void EndHedge(ActiveRequest& each) {
    if (!each.hedge) return;
    webState->thread.Cancel(*each.hedge);
    std::remove(each.hedge->Options().file.c_str());
    each.hedge = nullptr;
}

// One that fails or is idle as well gives way to the next.
void Hedge(ActiveRequest& each) {
    if (each.hedge) {
        each.hedge->Report();
        if (each.hedge->TakeActivity()) each.hedgeActivity = Now();
        if (each.hedge->HasFile()) webState->thread.Cancel(*each.transfer);
        each.transfer->Follow(*each.hedge);
        if (each.request->IsDone() || Now() - each.hedgeActivity < HedgeAfter) return;
    }
    EndHedge(each);
    if (each.transfer->IsBroken()) return;
    each.hedge = each.transfer->CreateHedge();
    each.hedgeActivity = Now();
    webState->thread.Add(each.hedge);
}

void Update(ActiveRequest& each) {
    if (each.request->IsDone()) return;  // aborted
    WebTransfer& transfer = *each.transfer;
    if (each.hedge && transfer.IsBroken()) return Hedge(each);  // which may have most of the file by now
    transfer.Report();
    if (each.request->IsDone()) return;
    const WebRequestOptions& options = transfer.Options();
    bool isActive = transfer.TakeActivity() || !each.request->HasBegun();
    if (isActive) EndHedge(each);
    if (isActive && !options.isPost) each.timeoutStart = Now();
    double idle = Now() - each.timeoutStart;
    if (idle >= options.timeout.value) return Web::Abort(each.request);
    if (idle >= HedgeAfter && !options.file.empty()) Hedge(each);
}

}  // namespace

// ---- Requests

WebRequestPtr Web::Post(std::string address, WebHeaders headers, std::string body) {
    return Send({true, std::move(address), std::move(headers), std::move(body), "", PostTimeout});
}

WebRequestPtr Web::Get(std::string address, WebHeaders headers) {
    return Send({false, std::move(address), std::move(headers), "", "", Endless});
}

WebRequestPtr Web::GetFile(std::string address, std::string file, Seconds timeout) {
    return Send({false, std::move(address), {}, "", std::move(file), timeout});
}

void Web::Abort(const WebRequestPtr& request) {
    for (ActiveRequest& each : webState->active)
        if (each.request == request) webState->thread.Cancel(*each.transfer);
    request->Finish(WebError::Connection, "timed out");
}

WebRequestPtr Web::Send(WebRequestOptions options) {
    auto request = std::make_shared<WebRequest>();
    request->options = std::move(options);
    if (FakeWeb::active)
        FakeWeb::active->Take(request);
    else
        Start(request);
    return request;
}

// ---- Responses

void Web::Poll() {
    auto now = std::chrono::steady_clock::now();
    bool isSameFrame = webState->polledFrame == Time::FrameCount();
    if (isSameFrame) webState->ahead += std::chrono::duration<double>(now - webState->polledAt).count();
    webState->polledFrame = Time::FrameCount();
    webState->polledAt = now;
    if (FakeWeb::active) FakeWeb::active->RespondDue(isSameFrame);
    if (webState->active.empty()) return;

    // Else a loop that polls would be a busy wait.
    if (isSameFrame) webState->thread.WaitForResponse(std::chrono::milliseconds(1));
    for (ActiveRequest& each : webState->active) {
        Update(each);
        if (each.request->IsDone()) EndHedge(each);
    }
    std::erase_if(webState->active, [](const ActiveRequest& each) { return each.request->IsDone(); });
}

void Web::WaitForResponses(Seconds atMost) {
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(atMost.value);
    while (!webState->active.empty() && std::chrono::steady_clock::now() < end) Poll();
}

void WebRequest::Finish(WebError kind, std::string message) {
    if (kind == WebError::None && status >= 400 && !options.isPost) {
        kind = WebError::Protocol;
        message = "HTTP status " + std::to_string(status);
    }
    if (options.isPost && kind != WebError::None) body.clear();  // a part of a response is none
    errorKind = kind;
    error = std::move(message);
    done = true;
}

bool WebRequest::IgnoreCase::operator()(const std::string& a, const std::string& b) const {
    return strcasecmp(a.c_str(), b.c_str()) < 0;
}
