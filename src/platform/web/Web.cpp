#include "platform/web/Web.h"

#include <curl/curl.h>
#include <strings.h>

#include <algorithm>
#include <chrono>
#include <deque>

#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/web/WebScript.h"
#include "platform/web/WebTransfer.h"

namespace {

constexpr double TimeOut = 60;
// So many files may pour in together. One whose server is slow to answer, or falls silent later, does not
// count, so that any number may wait.
constexpr int MostGetsReceiving = 8;
constexpr double PromptAnswer = 0.1;
constexpr double LongestGap = 1;
constexpr auto TimePerFrame = std::chrono::milliseconds(2);

struct Running {
    std::unique_ptr<WebTransfer> transfer;
    double since;  // when a post was sent; when a get last heard from its server
};

struct State {
    CURLM* multi = curl_multi_init();
    std::vector<Running> running;
    std::deque<WebRequestPtr> waitingGets;
    long polledFrame = -1;
    std::chrono::steady_clock::time_point polledAt;
    double ahead = 0;  // of the game's clock, which stands still while one frame polls again and again

    ~State() {
        for (Running& each : running) curl_multi_remove_handle(multi, each.transfer->Handle());
        running.clear();
        curl_multi_cleanup(multi);
    }
};
PerGame<State> state;

double Now() {
    return Time::RealNow() + state->ahead;
}

void Start(WebRequestPtr request) {
    auto transfer = std::make_unique<WebTransfer>(std::move(request));
    curl_multi_add_handle(state->multi, transfer->Handle());
    state->running.push_back({std::move(transfer), Now()});
}

int CountReceivingGets() {
    return int(std::count_if(state->running.begin(), state->running.end(), [](const Running& each) {
        double patience = each.transfer->HasAnswer() ? LongestGap : PromptAnswer;
        return !each.transfer->Question().isPost && Now() - each.since < patience;
    }));
}

void StartWaiting() {
    for (int free = MostGetsReceiving - CountReceivingGets(); free > 0 && !state->waitingGets.empty();
         --free) {
        Start(std::move(state->waitingGets.front()));
        state->waitingGets.pop_front();
    }
}

void End(size_t index) {
    curl_multi_remove_handle(state->multi, state->running[index].transfer->Handle());
    state->running.erase(state->running.begin() + long(index));
}

bool FinishDone() {
    bool any = false;
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(state->multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        auto found = std::find_if(state->running.begin(), state->running.end(), [&](const Running& each) {
            return each.transfer->Handle() == message->easy_handle;
        });
        found->transfer->Finish(message->data.result);
        End(size_t(found - state->running.begin()));
        any = true;
    }
    return any;
}

void FinishSilent() {
    for (size_t i = state->running.size(); i-- > 0;) {
        Running& each = state->running[i];
        const WebQuestion& question = each.transfer->Question();
        if (each.transfer->TakeNews() && !question.isPost) each.since = Now();
        if (!question.GivesUp() || Now() - each.since < TimeOut) continue;
        each.transfer->FinishAfterSilence();
        End(i);
    }
}

}  // namespace

// ---- Asking

WebRequestPtr Web::Post(std::string address, WebHeaders headers, std::string body) {
    return Ask({true, std::move(address), std::move(headers), std::move(body), ""});
}

WebRequestPtr Web::Get(std::string address, WebHeaders headers) {
    return Ask({false, std::move(address), std::move(headers), "", ""});
}

WebRequestPtr Web::GetFile(std::string address, std::string file, WebHeaders headers) {
    return Ask({false, std::move(address), std::move(headers), "", std::move(file)});
}

WebRequestPtr Web::Ask(WebQuestion question) {
    auto request = std::make_shared<WebRequest>();
    request->question = std::move(question);
    if (WebScript::active)
        WebScript::active->Take(request);
    else if (request->question.isPost)
        Start(request);
    else
        state->waitingGets.push_back(request);
    return request;
}

// ---- Answers

void Web::Poll() {
    auto now = std::chrono::steady_clock::now();
    bool isSameFrame = state->polledFrame == Time::FrameCount();
    if (isSameFrame) state->ahead += std::chrono::duration<double>(now - state->polledAt).count();
    state->polledFrame = Time::FrameCount();
    state->polledAt = now;
    if (WebScript::active) WebScript::active->AnswerDue(isSameFrame);
    if (state->running.empty() && state->waitingGets.empty()) return;

    // Whoever polls in a loop would otherwise keep the processor busy with nothing.
    if (isSameFrame) curl_multi_poll(state->multi, nullptr, 0, 1, nullptr);
    WebTransfer::frameEnd = std::chrono::steady_clock::now() + TimePerFrame;
    for (Running& each : state->running) each.transfer->GoOn();
    bool finishedSome = true;
    while (finishedSome && std::chrono::steady_clock::now() < WebTransfer::frameEnd) {
        StartWaiting();
        int count = 0;
        curl_multi_perform(state->multi, &count);
        finishedSome = FinishDone();
    }
    FinishSilent();
    for (Running& each : state->running) each.transfer->UpdateProgress();
}

void WebRequest::Finish(WebError kind, std::string message) {
    if (kind == WebError::None && status >= 400 && !question.isPost) {
        kind = WebError::Protocol;
        message = "HTTP status " + std::to_string(status);
    }
    if (question.isPost && kind != WebError::None) body.clear();  // half an answer is none
    errorKind = kind;
    error = std::move(message);
    done = true;
}

bool WebRequest::IgnoringCase::operator()(const std::string& a, const std::string& b) const {
    return strcasecmp(a.c_str(), b.c_str()) < 0;
}
