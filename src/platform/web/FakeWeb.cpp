#include "platform/web/FakeWeb.h"

#include <algorithm>

#include "platform/base/Log.h"
#include "platform/base/Time.h"
#include "platform/data/Files.h"

FakeWeb::FakeWeb() : former(active) {
    active = this;
}

void FakeWeb::End() {
    active = former;
}

// ---- The script

void FakeWeb::On(std::string name, std::string messageType, Answer answer) {
    On(std::move(name), std::move(messageType),
       [answer = std::move(answer)](const Request&) { return answer; });
}

void FakeWeb::On(std::string name, std::string messageType, Answerer answerer) {
    for (Line& line : lines)
        if (line.name == name && line.messageType == messageType)
            return line.answers.push_back(std::move(answerer));
    lines.push_back({std::move(name), std::move(messageType), {std::move(answerer)}});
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
    path = path.substr(0, path.find('?'));
    if (!name.empty() && !path.ends_with("/" + std::string(name))) return false;
    return messageType.empty() || request.messageType == messageType;
}

// ---- Requests

void FakeWeb::Take(const WebRequestPtr& asked) {
    Request& request = requests.emplace_back(Request{asked->question, {}, ""});
    try {
        request.json = Json::Parse(request.body);
        if (const Json* type = request.json.Find("MessageType"))
            request.messageType = type->AsText() ? *type->AsText() : type->Write();
    } catch (const JsonError&) {
        // Other bodies are fine too; they have no message type.
    }
    asked->begun = true;
    Answer answer = Decide(request);
    if (answer.delay >= request.timeout) answer = {.delay = request.timeout, .error = WebError::Connection};
    due.push_back({asked, answer, Now(), Now() + answer.delay.value});
    if (!keepsRequests) requests.pop_back();
}

FakeWeb::Answer FakeWeb::Decide(const Request& request) {
    for (Line& line : lines) {
        if (!Fits(request, line.name, line.messageType)) continue;
        Answerer answerer = line.answers.front();
        if (line.answers.size() > 1) line.answers.pop_front();
        return answerer(request);
    }
    if (otherwise) return otherwise(request);
    Log::Warning("No answer in the script for " + request.address + " " + request.messageType);
    return {.error = WebError::Connection};
}

double FakeWeb::Now() const {
    return Time::RealNow() + ahead;
}

void FakeWeb::AnswerDue(bool isSameFrame) {
    if (isSameFrame) ahead += 1.0 / 60;
    std::stable_sort(due.begin(), due.end(), [](const Due& a, const Due& b) { return a.at < b.at; });
    for (Due& each : due) {
        if (each.at > Now() + 1e-6)  // frame times add up with a little error
            each.request->progress = float((Now() - each.asked) / (each.at - each.asked));
        else
            Finish(*each.request, each.answer);
    }
    std::erase_if(due, [](const Due& each) { return each.request->IsDone(); });
}

void FakeWeb::Finish(WebRequest& request, Answer& answer) {
    if (answer.error != WebError::None) return request.Finish(answer.error, "scripted");
    request.status = answer.status;
    for (const auto& [name, value] : answer.headers) request.headers[name] = value;
    if (request.question.file.empty() || request.status >= 400) {
        request.body = std::move(answer.body);
    } else {
        try {
            Files::Write(request.question.file, answer.body);
        } catch (const std::runtime_error& full) {
            return request.Finish(WebError::Data, full.what());
        }
    }
    request.Finish(WebError::None, "");
}
