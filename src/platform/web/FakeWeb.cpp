/*
 * Gives web requests scripted responses in place of the network. Once an instance is active,
 * Web::Send hands requests to Take, which picks the response at once but only queues it with the
 * time it is due. Web::Poll then calls RespondDue, which finishes what has come due, so even a
 * response without delay needs a poll.
 */
#include "platform/web/FakeWeb.h"

#include <algorithm>

#include "platform/base/Log.h"
#include "platform/base/Time.h"
#include "platform/data/Files.h"

// They nest: an inner one takes over until End puts the former back, so the latest has to end
// first.
FakeWeb::FakeWeb() : former(active) {
    active = this;
}

void FakeWeb::End() {
    active = former;
}

// ---- Stubs

void FakeWeb::On(std::string name, std::string messageType, Response response) {
    On(std::move(name), std::move(messageType),
       [response = std::move(response)](const Request&) { return response; });
}

void FakeWeb::On(std::string name, std::string messageType, Responder responder) {
    for (Stub& stub : stubs)
        if (stub.name == name && stub.messageType == messageType)
            return stub.responses.push_back(std::move(responder));
    stubs.push_back({std::move(name), std::move(messageType), {std::move(responder)}});
}

std::vector<const FakeWeb::Request*> FakeWeb::Requests(std::string_view name,
                                                       std::string_view messageType) const {
    std::vector<const Request*> fitting;
    for (const Request& request : requests)
        if (Fits(request, name, messageType)) fitting.push_back(&request);
    return fitting;
}

bool FakeWeb::Fits(const Request& request, std::string_view name, std::string_view messageType) {
    std::string_view path = request.address;
    // The query does not count, and the slash makes the name fit whole: "player" fits
    // "/api/player?id=3" but not "/api/multiplayer".
    path = path.substr(0, path.find('?'));
    if (!name.empty() && !path.ends_with("/" + std::string(name))) return false;
    return messageType.empty() || request.messageType == messageType;
}

// ---- Requests

void FakeWeb::Take(const WebRequestPtr& sent) {
    Request& request = requests.emplace_back(Request{sent->options, {}, ""});
    try {
        request.json = Json::Parse(request.body);
        if (const Json* type = request.json.Find("MessageType"))
            request.messageType = type->AsText() ? *type->AsText() : type->Write();
    } catch (const JsonError&) {
        // Other bodies are fine too; they have no message type.
    }
    sent->begun = true;
    Response response = Respond(request);
    // A delay of 90 s with a timeout of 60 s becomes a connection error that is due after 60 s.
    if (response.delay >= request.timeout)
        response = {.delay = request.timeout, .error = WebError::Connection};
    pending.push_back({sent, response, Now(), Now() + response.delay.value});
    if (!keepsRequests) requests.pop_back();
}

FakeWeb::Response FakeWeb::Respond(const Request& request) {
    // The first stub that fits wins, so one with empty texts hides those added after it.
    for (Stub& stub : stubs) {
        if (!Fits(request, stub.name, stub.messageType)) continue;
        // A copy, as the next line may remove the original from the queue. The last one stays, so
        // the queue never runs empty.
        Responder responder = stub.responses.front();
        if (stub.responses.size() > 1) stub.responses.pop_front();
        return responder(request);
    }
    if (otherwise) return otherwise(request);
    Log::Warning("No stub for " + request.address + " " + request.messageType);
    return {.error = WebError::Connection};
}

double FakeWeb::Now() const {
    return Time::RealNow() + ahead;
}

void FakeWeb::RespondDue(bool isSameFrame) {
    // The game's clock stands still within a frame, so each further poll counts as a sixtieth of a
    // second: a delay of 0.5 s is over after 30 of them.
    if (isSameFrame) ahead += 1.0 / 60;
    // Stable, so that responses due at the same time come in the order of their requests.
    std::stable_sort(pending.begin(), pending.end(),
                     [](const Pending& a, const Pending& b) { return a.due < b.due; });
    for (Pending& each : pending) {
        if (each.due > Now() + 1e-6)  // frame times add up with a little error
            each.request->progress = float((Now() - each.sent) / (each.due - each.sent));
        else
            Finish(*each.request, each.response);
    }
    std::erase_if(pending, [](const Pending& each) { return each.request->IsDone(); });
}

void FakeWeb::Finish(WebRequest& request, Response& response) {
    // Returns before the status is set, which stays 0 as without a response.
    if (response.error != WebError::None) return request.Finish(response.error, "scripted");
    request.status = response.status;
    for (const auto& [name, value] : response.headers) request.headers[name] = value;
    // An error page goes to memory even when a file was asked for, so the file is not written.
    if (request.options.file.empty() || request.status >= 400) {
        request.body = std::move(response.body);
    } else {
        try {
            Files::Write(request.options.file, response.body);
        } catch (const std::runtime_error& error) {
            return request.Finish(WebError::Data, error.what());
        }
    }
    request.Finish(WebError::None, "");
}
