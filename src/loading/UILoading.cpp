#include "loading/UILoading.h"

#include "backend/GameDBEngine.h"
#include "core/engine/MainThread.h"
#include "core/records/db/GameDB.h"
#include "core/util/Util.h"
#include "loading/OutdatedFiles.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"
#include "ui/framework/UIAnimation.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(UILoading)

static DownloadJobPtr CreateJob(const std::string& name, const std::vector<std::string>& files) {
    DownloadJobPtr job = DownloadJob::Create(name);
    job->AddDownloadObjects(files, true);
    job->OnDownloadCompleted += [](DownloadJob&, DownloadObjectPtr file) { OutdatedFiles::HasEnded(*file); };
    return job;
}

// ---- The screen

void UILoading::OnEnable() {
    doLog("OnEnable");
}

void UILoading::OnDisable() {
    StopDownload();
}

void UILoading::OnDestroy() {
    doLog("Destroy loading");
}

void UILoading::Show() {
    fade.Kill();
    object->SetActive(true);
    if (canvasGroup) fade = UIAnimation::FadeIn(canvasGroup);
}

void UILoading::Hide() {
    fade.Kill();
    Action deactivate(object, [this] { object->SetActive(false); });
    if (canvasGroup)
        fade = UIAnimation::FadeOut(canvasGroup, deactivate);
    else
        deactivate();
}

void UILoading::Init() {
    doLog("UILoading init");
    _progress = 0;
    ShowProgress(0);
}

// ---- The bar

static constexpr double Patience = 10;  // seconds without news until there is something to say

// Also between two downloads that share the bar
bool UILoading::IsUnderWay() const {
    return currentDownloadJob || (_progress == barPart.to && _progress < 1);
}

bool UILoading::IsSilentFor(Seconds time) const {
    return currentDownloadJob && Time::RealNow() > _latestNews + time.value;
}

// Files arrive in lumps; the bar flows, and creeps on a little while it waits for the next one.
void UILoading::Update() {
    if (IsUnderWay() && !loadingRoutine && Time::RealNow() > _latestNews + Patience)
        textLoading->SetText("This takes longer than usual …");
    float distance = _progress - _shownProgress;
    float speed = distance > 0 ? std::max(distance * 6, 0.3f) : 0.04f;
    float end = distance > 0 || !IsUnderWay() ? _progress : std::min(_progress + 0.1f, 0.99f);
    if (_shownProgress < end) ShowProgress(std::min(_shownProgress + speed * float(Time::RealDelta()), end));
}

void UILoading::ShowProgress(float value) {
    _shownProgress = value;
    imagePercentage->fillAmount = value;
    textPercentage->SetText(ToText(int(std::lround(value * 100))) + " %");
}

// ---- Downloading

void UILoading::StartDownload() {
    if (currentDownloadJob && currentDownloadJob->DownloadStarted) {
        CDebug::LogError("UILoading ", *this, " started DownloadJob!");
        return;
    }
    ClearRedundantFiles(listDownloadFiles);
    doLog("Total file to download : ", listDownloadFiles.size());
    // A second call within the frame only brings another list.
    if (!std::exchange(_isJobRequested, true))
        MainThread::Instance()->ExecuteAsync(Action(this, &UILoading::StartJob));
}

void UILoading::StartJob() {
    if (!_isJobRequested) return;  // stopped meanwhile
    StopDownload();
    _failedFiles.clear();
    _progress = barPart.from;
    _latestNews = Time::RealNow();
    if (barPart.from == 0) ShowProgress(0);
    currentDownloadJob = CreateJob("UILoading." + ToText(), listDownloadFiles);
    currentDownloadJob->OnDownloading += {this, &UILoading::OnDownloading};
    currentDownloadJob->OnDownloadFailed += {this, &UILoading::OnDownloadFailed};
    currentDownloadJob->OnDownloadCompleted += {this, &UILoading::OnDownloadCompleted};
    currentDownloadJob->OnAllDownloadCompleted += {this, &UILoading::OnAllDownloadCompleted};
    currentDownloadJob->StartDownload();
}

void UILoading::StopDownload() {
    _isJobRequested = false;
    if (!currentDownloadJob) return;
    DownloadJobPtr job = std::exchange(currentDownloadJob, nullptr);
    job->OnDownloading -= {this, &UILoading::OnDownloading};
    job->OnDownloadFailed -= {this, &UILoading::OnDownloadFailed};
    job->OnDownloadCompleted -= {this, &UILoading::OnDownloadCompleted};
    job->OnAllDownloadCompleted -= {this, &UILoading::OnAllDownloadCompleted};
    job->Destroy();
    OutdatedFiles::StopAwaiting(listDownloadFiles);
}

std::vector<std::string>& UILoading::ClearRedundantFiles(std::vector<std::string>& input) {
    size_t total = input.size();
    OutdatedFiles::Keep(input);
    doLog("Number of files that don't exist on server or are up-to-date already: ", total - input.size());
    doLog("Number to be (re-) downloaded: ", input.size());
    return input;
}

void UILoading::OnDownloading(DownloadJob& job, DownloadObjectPtr) {
    float progress = std::lerp(barPart.from, barPart.to, float(job.TotalPercentage / 100));
    if (progress <= _progress) return;  // a retried file begins anew
    _progress = progress;
    _latestNews = Time::RealNow();
}

void UILoading::OnDownloadFailed(DownloadJob&, DownloadObjectPtr downloadObject) {
    CDebug::LogError("Download Failed : ", *downloadObject);
    _failedFiles.push_back(downloadObject->Source);
}

void UILoading::OnDownloadCompleted(DownloadJob&, DownloadObjectPtr) {}

void UILoading::OnAllDownloadCompleted(DownloadJob& job) {
    if (&job != currentDownloadJob.get()) return;
    doLog("UILoading OnAllDownloadCompleted");
    _progress = barPart.to;
    textLoading->SetText("");
    StopDownload();
    if (!_failedFiles.empty()) OnDownloadError(GetLocalization("UILoading_DownloadFailed"));
    _failedFiles.clear();
}

// ---- A second try

void UILoading::ShowRetryNotice(const std::string& text, const std::string& retryLabel) {
    AskToRetry(
        {_failedFiles, {.type = PopupType::Notification, .sDescription = text, .sOptionYES = retryLabel}});
}

// One notice is enough for all that is missing: further files join the one that waits for its answer.
void UILoading::AskToRetry(Missed missed) {
    static PerGame<std::weak_ptr<Missed>> asked;  // gone with its notice
    if (auto waiting = asked->lock()) {
        waiting->files.insert(waiting->files.end(), missed.files.begin(), missed.files.end());
        return;
    }
    auto shared = std::make_shared<Missed>(std::move(missed));
    *asked = shared;
    PopupData notice = shared->notice;
    notice.callbackAccept = [shared] {
        asked->reset();
        OnDownloadRetry(*shared);
    };
    G::Popup()->AddPopup(notice);
}

void UILoading::OnDownloadRetry(Missed missed) {
    CDebug::Log("[UILoading].OnDownloadRetry");
    DownloadJobPtr job = CreateJob("UILoading.Retry", OutdatedFiles::Keep(missed.files));
    missed.files.clear();
    // Whoever has tried in vain may want to play without them: what is needed is fetched then, too.
    missed.notice.type = PopupType::Confirmation;
    missed.notice.sOptionNO = "TextCancel";
    auto missedAgain = std::make_shared<Missed>(missed);
    job->OnDownloadFailed +=
        [missedAgain](DownloadJob&, DownloadObjectPtr file) { missedAgain->files.push_back(file->Source); };
    job->OnAllDownloadCompleted += [missedAgain](DownloadJob& done) {
        done.Destroy();
        if (!missedAgain->files.empty()) AskToRetry(*missedAgain);
    };
    job->StartDownload();
}

// ---- Texts

std::string UILoading::GetLocalization(const std::string& key) const {
    static const std::pair<const char*, const char*> builtIn[] = {
        {"UILoading_Loading", "Loading"},
        {"UILoading_DownloadFailed", "Download Failed"},
        {"UILoadingInitial_OnDownloadError_Yes", "Retry"},
    };
    std::string text = G::Localization().GetValue(key);
    if (!Utf8::EqualAnyCase(text, key)) return text;
    for (const auto& [name, english] : builtIn)
        if (name == key) return english;
    return text;
}

void UILoading::LoadSubtitle() {
    _listSubtitle = FindRows(G::GameDB().DB->LoadingScreenSubtitles, &LoadingScreenSubtitle::IsEnabled, true);
}

void UILoading::ShowLoadingSubtitles() {
    if (!loadingRoutine) loadingRoutine = StartRoutine(RotateSubtitles());
}

void UILoading::RemoveLoadingSubtitles() {
    loadingRoutine.Stop();
}

Routine UILoading::RotateSubtitles() {
    while (!_listSubtitle) co_await NextFrame();
    while (!_listSubtitle->empty()) {
        textLoading->SetText(Util::PickRandom(*_listSubtitle)->Subtitle);
        co_await Wait(5_s);
    }
}

// ---- The last step

// The menu lies over all scenes. It is made ready behind the cover, since dialogues are played without it.
static void RefreshMenu() {
    G::Popup()->ShowFloatingMainMenu();
    G::StatusBar()->UpdateUI();
    G::UI()->UpdatePanelStatusPlayer();
}

void UILoading::PlayChapter(Chapter& chapter) {
    G::Chapter().ForceUnlock(&chapter);
    G::Chapter().ChapterStart(&chapter);
    G::UI()->ChangeState(StateMenu::loadDialogue, "", nullptr, RefreshMenu);
}
