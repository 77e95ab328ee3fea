/*
 * A routine looks four times a second for the one trouble most worth telling and shows it on a
 * panel, or hides the panel when there is none. Events of the engine and the database only note
 * the time of the last step and the unanswered request; the routine turns these notes into text,
 * so the panel follows them a moment later. The button runs the action that came with the trouble
 * shown last.
 */
#include "loading/UILoadingTrouble.h"

#include <cmath>

#include "backend/GameDBEngine.h"
#include "core/engine/GameEngine.h"
#include "platform/app/Application.h"
#include "platform/base/Time.h"
#include "platform/data/Preferences.h"
#include "platform/text/Format.h"
#include "ui/framework/UIAnimation.h"
#include "ui/widgets/LabelOf.h"

REGISTER_CLASS(UILoadingTrouble)

namespace {

constexpr double StepPatience = 6;  // seconds without a step until there is something to say

// Seconds. A failure is often known so soon: there is no need to say that it is asked.
constexpr double AnswerTime = 0.5;

// The latest is the most likely to have stopped the start. Empty when there was none.
std::string LastException() {
    std::string last;
    for (const Log::Entry& entry : Log::Entries())
        if (entry.level == Log::Level::Exception) last = entry.text;
    return last;
}

LocalizedString Entry(const char* text, Variants arguments = {}) {
    return {"String-UI-Loading", text, std::move(arguments)};
}

}  // namespace

void UILoadingTrouble::Awake() {
    panelTrouble->object->SetActive(false);
    buttonTry->OnClick += {this, &UILoadingTrouble::OnTry};
    G::Engine()->OnSubEngineInitialized += {this, &UILoadingTrouble::GoesOn};
    G::GameDB().OnProjectResourceDownloaded += {this, &UILoadingTrouble::GoesOn};
    G::GameDB().OnRequestFailed += {this, &UILoadingTrouble::OnRequestFailed};
}

void UILoadingTrouble::OnEnable() {
    // The patience has to count from now: with lastStep still at 0 the first look could already
    // report a slow start.
    GoesOn();
    StartRoutine(Watch());
}

// ---- What happens

void UILoadingTrouble::OnRequestFailed(double seconds) {
    ShowNoAnswer(seconds, {&G::GameDB(), &GameDBEngine::RequestAgainNow});
}

void UILoadingTrouble::ShowNoAnswer(double seconds, Action askNow) {
    // Zero or less is stored as 0, which DescribeNoAnswer takes for an unknown time and not for a
    // moment long past.
    noAnswer = {seconds > 0 ? Time::RealNow() + seconds : 0, std::move(askNow)};
}

void UILoadingTrouble::GoesOn() {
    lastStep = Time::RealNow();
    noAnswer.reset();
}

void UILoadingTrouble::OnTry() {
    // Dated back by AnswerTime, the try counts as under way, so the next look says "Asking again
    // …" instead of counting down. This comes before the action, which may lead to a new noAnswer
    // or clear it.
    if (noAnswer) noAnswer->nextTry = Time::RealNow() - AnswerTime;
    onTry();
}

// ---- What is said about it

Routine UILoadingTrouble::Watch() {
    while (true) {
        std::optional<Trouble> trouble = FindTrouble();
        if (trouble)
            Show(*trouble);
        else
            panelTrouble->object->SetActive(false);
        co_await WaitReal(0.25_s);
    }
}

std::optional<UILoadingTrouble::Trouble> UILoadingTrouble::FindTrouble() const {
    // The order is the priority: an obstacle hides an unanswered request, and either one is told
    // without waiting for the six seconds of patience.
    if (Preferences::FindObstacle() != Preferences::Obstacle::None) return DescribeObstacle();
    if (noAnswer) return DescribeNoAnswer();
    if (Time::RealNow() < lastStep + StepPatience) return {};

    std::string error = LastException();
    if (error.empty()) return Trouble{Entry("This takes longer than usual …")};
    return Trouble{Entry("The library cannot open: something is missing or damaged."), "Start again",
                   [] { Application::Restart(); }, error};
}

// The saved game is out of reach, so the start does not even begin.
UILoadingTrouble::Trouble UILoadingTrouble::DescribeObstacle() {
    if (Preferences::FindObstacle() == Preferences::Obstacle::OtherRun)
        return {Entry("The library is already open.\nThis window closes by itself."), "Quit",
                &Application::Quit};
    return {Entry("Your bookmark cannot be read at the moment. It was left as it is."), "Start again",
            &Application::Restart, LastException()};
}

UILoadingTrouble::Trouble UILoadingTrouble::DescribeNoAnswer() const {
    const auto& [nextTry, askNow] = *noAnswer;
    if (nextTry == 0) return {Entry("The library does not answer."), "Try now", askNow};
    double seconds = nextTry - Time::RealNow();
    // With 3.2 s left the text says 4. From 0 down to -0.5 it stays at 1, and only after that does
    // it say that it is asked again.
    if (seconds <= -AnswerTime) return {Entry("Asking again …")};
    return {Entry("The library does not answer.\nNext try in {0} s.", {std::max(1, int(std::ceil(seconds)))}),
            "Try now", askNow, G::GameDB().refusal};
}

void UILoadingTrouble::Show(const Trouble& trouble) {
    // The fade belongs to the first showing only; otherwise every look would start it anew.
    if (!panelTrouble->object->IsActiveSelf()) {
        panelTrouble->object->SetActive(true);
        UIAnimation::FadeIn(panelTrouble, 0.25_s);
    }
    // The string tables may be what is damaged.
    LocalizedString::Result text = trouble.text.Fetch();
    // If the lookup fails, the entry itself is readable English and takes the same arguments.
    textTrouble->SetText(text.success ? text.text : Format(trouble.text.entry, trouble.text.arguments));
    textDetails->SetText(trouble.details);
    onTry = trouble.go;
    // Tests the label's first character: an empty label hides the button. wayOn must therefore
    // never be null.
    buttonTry->object->SetActive(*trouble.wayOn);
    LabelOf(buttonTry)->SetText(trouble.wayOn);
}
