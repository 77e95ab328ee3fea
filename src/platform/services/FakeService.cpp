/*
 * Ends the calls of fake services as scripted and delivers their callbacks later. Respond takes
 * the script for a method, records the call and hands the ending to Later, which puts it into one
 * queue that the fakes share. DeliverDue has to be called in each frame to run what is due;
 * without it no callback arrives.
 */
#include "platform/services/FakeService.h"

#include <algorithm>
#include <utility>

#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/services/PostWithAuthToken.h"

namespace {

struct Delivery {
    double due;
    long calledIn;  // the frame of the call
    Action step;

    // The frame has to be a later one even without a delay, so that a callback never runs inside
    // the call that asked for it.
    bool IsDue() const { return due <= Time::RealNow() && calledIn < Time::FrameCount(); }
};
PerGame<std::vector<Delivery>> deliveries;

}  // namespace

std::string FakeService::Call::ToString() const {
    std::string text = method + "(";
    for (size_t i = 0; i < arguments.size(); ++i) text += (i ? ", " : "") + arguments[i].ToString();
    return text + ")";
}

void FakeService::Next(const std::string& method, ServiceResult result, Seconds delay) {
    next[method].push_back({std::move(result), delay, ""});
}
void FakeService::Always(const std::string& method, ServiceResult result, Seconds delay) {
    always[method] = {std::move(result), delay, ""};
}
// Shares the queue with Next, so results and errors come in the order in which they were scripted.
// An empty `error` does not throw, since Respond goes by the text.
void FakeService::NextThrows(const std::string& method, std::string error) {
    next[method].push_back({{}, {}, std::move(error)});
}

int FakeService::Count(std::string_view method) const {
    return int(
        std::count_if(calls.begin(), calls.end(), [&](const Call& call) { return call.method == method; }));
}
// The reference stays valid while further calls are recorded, until Record drops this one as the
// oldest.
const FakeService::Call& FakeService::Last(std::string_view method) const {
    for (auto call = calls.rbegin(); call != calls.rend(); ++call)
        if (call->method == method) return *call;
    throw std::runtime_error("nobody called " + std::string(method));
}

// Scripts from Next are used up first; the one from Always stays for all later calls. Where
// neither exists, the map creates a default Script.
FakeService::Script FakeService::Take(const std::string& method) {
    std::deque<Script>& scripts = next[method];
    if (scripts.empty()) return always[method];
    Script script = std::move(scripts.front());
    scripts.pop_front();
    return script;
}

// Beyond 1000 calls the oldest go, so Count and Last only know the latest 1000 of all methods
// together.
void FakeService::Record(std::string method, Variants arguments) {
    constexpr size_t kept = 1000;  // a long session logs many events
    calls.push_back({std::move(method), std::move(arguments)});
    if (calls.size() > kept) calls.pop_front();
}

void FakeService::ForgetArguments(std::string_view method) {
    for (Call& call : calls)
        if (call.method == method) call.arguments.clear();
}

void FakeService::Respond(std::string method, Variants arguments,
                          std::function<void(const ServiceResult&)> finish) {
    // Has to come before Record, which moves `method` away. A call that throws is recorded too,
    // but its `finish` never runs.
    Script script = Take(method);
    Record(std::move(method), std::move(arguments));
    if (!script.thrown.empty()) throw std::runtime_error(script.thrown);
    Later([finish = std::move(finish), result = std::move(script.result)] { finish(result); }, script.delay);
}

void FakeService::Later(std::function<void()> step, Seconds delay) {
    deliveries->push_back({Time::RealNow() + delay.value, Time::FrameCount(), Action(this, std::move(step))});
}

void FakeService::PostToServer(const std::string& address, std::string body,
                               std::function<void(const std::string&)> onResponse) {
    AwaitResponse(PostWithAuthToken(address, {{"Content-Type", "application/json"}}, std::move(body)),
                  std::move(onResponse));
}

// Asks again frame by frame by queueing itself until the request is done. The queued step holds
// the request alive meanwhile.
void FakeService::AwaitResponse(std::shared_ptr<WebRequest> request,
                                std::function<void(const std::string&)> onResponse) {
    Later([=, this] {
        if (!request->IsDone()) return AwaitResponse(request, onResponse);
        onResponse(request->Status() == 200 ? request->Body() : "");
    });
}

void FakeService::DeliverDue() {
    // Taken out first: what a callback calls in turn waits for the next frame.
    std::vector<Delivery> waiting = std::exchange(*deliveries, {});
    auto later = std::stable_partition(waiting.begin(), waiting.end(),
                                       [](const Delivery& delivery) { return delivery.IsDue(); });
    // What is not due goes back before any step runs. Steps may then append to the queue while the
    // loop below walks a vector of its own, and the stable partition keeps both parts in the order
    // of the calls.
    deliveries->assign(later, waiting.end());
    waiting.erase(later, waiting.end());
    for (const Delivery& delivery : waiting) delivery.step();
}
