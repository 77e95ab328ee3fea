#include "platform/web/Web.h"

#include <strings.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <list>

#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/web/FakeWeb.h"
#include "platform/web/WebThread.h"
#include "platform/web/WebTransfer.h"

namespace {

constexpr Seconds PostTimeout = 60_s;
constexpr Seconds Endless(INFINITY);

// A file that is idle for 8 s is asked for on another connection as well, a hedge; after 16 more seconds once
// more, then after 32 ... The idle ones stay, as they may only pass a tunnel: whichever has the whole file
// first wins.
struct ActiveRequest {
    WebRequestPtr request;
    double idleSince;  // a post: since it was sent
    double pause = 8;  // before the next hedge
    double hedgeAt = idleSince + pause;
    std::list<WebTransfer> transfers = {};
};

struct WebState {
    long polledFrame = -1;
    std::chrono::steady_clock::time_point polledAt;
    double ahead = 0;  // of the game's clock, which stands still while one frame polls again and again
    WebThread thread;
    std::vector<ActiveRequest> active;  // ends before its thread

    ~WebState() {
        while (!active.empty()) active.pop_back();  // the latest first, so that none gets a slot now
    }
};
PerGame<WebState> webState;

double Now() {
    return Time::RealNow() + webState->ahead;
}

void Start(const WebRequestPtr& request) {
    ActiveRequest& each = webState->active.emplace_back(ActiveRequest{request, Now()});
    each.transfers.emplace_back(webState->thread, request, false);
}

void Update(ActiveRequest& each) {
    if (each.request->IsDone()) return;  // aborted
    std::list<WebTransfer>& transfers = each.transfers;

    // One success is enough; a failure counts when all have failed.
    auto result = std::ranges::find_if(transfers, &WebTransfer::IsComplete);
    if (std::ranges::all_of(transfers, &WebTransfer::HasFailed)) result = transfers.begin();
    if (result != transfers.end()) return result->Finish();

    size_t most = 0;  // bytes that an active one has
    for (WebTransfer& transfer : transfers) {
        transfer.Report();
        if (!transfer.TakeActivity() || transfer.HasFailed()) continue;
        each.idleSince = Now();
        each.hedgeAt = Now() + each.pause;
        most = std::max(most, transfer.Received());
    }
    // Hedges that lag behind would only take a share of the bandwidth.
    std::erase_if(transfers, [=](const WebTransfer& transfer) {
        return transfer.IsHedge() && transfer.Received() < most;
    });

    const WebRequestOptions& options = transfers.front().Options();
    if (Now() - each.idleSince >= options.timeout.value) return Web::Abort(each.request);
    if (Now() < each.hedgeAt || options.file.empty()) return;
    transfers.emplace_back(webState->thread, each.request, true);
    each.pause *= 2;
    each.hedgeAt = Now() + each.pause;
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
        if (each.request == request) each.transfers.clear();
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
    for (ActiveRequest& each : webState->active) Update(each);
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
