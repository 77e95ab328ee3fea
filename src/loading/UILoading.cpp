/*
 * Drives a loading screen and the download job behind it. StartDownload filters the list and
 * leaves the start to StartJob on the main thread; the job's events then move the bar, collect
 * failed sources and finally report them through OnDownloadError. The screen owns one job at a
 * time, and StopDownload is the single place that unhooks and destroys it. Retries run in separate
 * jobs, which don't touch the bar, and ask again through a popup as long as files fail.
 */
#include "loading/UILoading.h"

#include "backend/GameDBEngine.h"
#include "core/engine/MainThread.h"
#include "core/records/db/GameDB.h"
#include "core/util/Util.h"
#include "loading/OutdatedFiles.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"
#include "ui/framework/UIAnimation.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(UILoading)

static DownloadJobPtr CreateJob(const std::string& name, const std::vector<std::string>& files) {
    DownloadJobPtr job = DownloadJob::Create(name);
    job->AddDownloadObjects(files, true);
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
    doLog("Destroy loading ", *this);
}

void UILoading::Show() {
    // A fade-out still under way would deactivate the object at its end, although it has just been
    // shown again.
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
    ShowProgress(0);
}

void UILoading::ShowProgress(double percentage) {
    // Maps the job's 0 to 100 onto this screen's share of the whole bar. With a share from 20 to
    // 60, a job at 50 gives 40, thus a fill of 0.4 and "40 %".
    percentage = _progressFrom + percentage / 100 * (_progressTo - _progressFrom);
    imagePercentage->fillAmount = float(percentage / 100);
    textPercentage->SetText(ToString(std::lround(percentage)) + " %");
}

// ---- Downloading

void UILoading::StartDownload() {
    // Only a job that is already running turns the call away. Until StartJob has run, further
    // calls are accepted; they filter the list anew, and the one pending start uses whatever
    // listDownloadFiles holds by then.
    if (currentDownloadJob && currentDownloadJob->DownloadStarted) {
        doLogError("UILoading ", *this, " started DownloadJob!");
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
    // Also resets _isJobRequested, so that a later StartDownload can queue a start again.
    StopDownload();
    _failedFiles.clear();
    // The stall clock begins with the job; otherwise IsStalledFor would count from the progress of
    // a former one.
    _lastProgress = Time::RealNow();
    currentDownloadJob = CreateJob("UILoading." + ToString(), listDownloadFiles);
    currentDownloadJob->OnDownloading += {this, &UILoading::OnDownloading};
    currentDownloadJob->OnDownloadFailed += {this, &UILoading::OnDownloadFailed};
    currentDownloadJob->OnDownloadCompleted += {this, &UILoading::OnDownloadCompleted};
    currentDownloadJob->OnAllDownloadCompleted += {this, &UILoading::OnAllDownloadCompleted};
    currentDownloadJob->StartDownload();
}

void UILoading::StopDownload() {
    _isJobRequested = false;
    if (!currentDownloadJob) return;
    // The member is emptied before the job is destroyed, so code that runs meanwhile sees no
    // current job; the local pointer holds it until the handlers are removed.
    DownloadJobPtr job = std::exchange(currentDownloadJob, nullptr);
    job->OnDownloading -= {this, &UILoading::OnDownloading};
    job->OnDownloadFailed -= {this, &UILoading::OnDownloadFailed};
    job->OnDownloadCompleted -= {this, &UILoading::OnDownloadCompleted};
    job->OnAllDownloadCompleted -= {this, &UILoading::OnAllDownloadCompleted};
    job->Destroy();
}

std::vector<std::string>& UILoading::ClearRedundantFiles(std::vector<std::string>& input) {
    // Filter shrinks the list in place, so the former size has to be kept for the log.
    size_t total = input.size();
    OutdatedFiles::Filter(input);
    doLog("Number of files that don't exist on server or are up-to-date already: ", total - input.size());
    doLog("Number to be (re-) downloaded: ", input.size());
    return input;
}

void UILoading::OnDownloading(DownloadJob& job, DownloadObjectPtr) {
    float former = imagePercentage->fillAmount;
    ShowProgress(job.TotalPercentage);
    // Only a bar that has grown counts as progress. Events that leave it where it was let the
    // stall time run on.
    if (imagePercentage->fillAmount > former) _lastProgress = Time::RealNow();
}

bool UILoading::IsStalledFor(Seconds time) const {
    // Without a job nothing can stall, however old _lastProgress is.
    return currentDownloadJob && Time::RealNow() > _lastProgress + time.value;
}

void UILoading::OnDownloadFailed(DownloadJob&, DownloadObjectPtr downloadObject) {
    doLogError("Download Failed : ", *downloadObject);
    _failedFiles.push_back(downloadObject->Source);
}

void UILoading::OnDownloadCompleted(DownloadJob&, DownloadObjectPtr) {}

void UILoading::OnAllDownloadCompleted(DownloadJob& job) {
    // A job that has been replaced must not finish the present one.
    if (&job != currentDownloadJob.get()) return;
    doLog("UILoading OnAllDownloadCompleted");
    ShowProgress(100);
    textLoading->SetText("");
    // Releasing the job before the error is reported lets OnDownloadError call StartDownload
    // without being turned away. The failed files are cleared only afterwards, because
    // ShowRetryNotice reads them; it passes on a copy that outlasts the clearing.
    StopDownload();
    if (!_failedFiles.empty()) OnDownloadError(GetLocalization("UILoading_DownloadFailed"));
    _failedFiles.clear();
}

// ---- Retries

void UILoading::ShowRetryNotice(const std::string& text, const std::string& retryLabel,
                                const std::string& refusalLabel) {
    AskToRetry(_failedFiles,
               {.type = refusalLabel.empty() ? PopupType::Notification : PopupType::Confirmation,
                .sDescription = text,
                .sOptionYES = retryLabel,
                .sOptionNO = refusalLabel});
}

void UILoading::AskToRetry(std::vector<std::string> files, PopupData notice) {
    // The lambda copies notice before the callback is assigned, so the copy doesn't contain the
    // callback itself. Each further round sets a fresh one here.
    notice.callbackAccept = [=] { OnDownloadRetry(files, notice); };
    G::Popup()->AddPopup(notice);
}

void UILoading::OnDownloadRetry(std::vector<std::string> files, PopupData notice) {
    CDebug::Log("[UILoading].OnDownloadRetry");
    // Filtering again drops files that have become current since the popup was opened.
    DownloadJobPtr job = CreateJob("UILoading.Retry", OutdatedFiles::Filter(files));
    // Both handlers need the same list, and it has to outlive this call, hence the shared pointer.
    // If 2 of 5 files fail again, the next popup is about those 2 only.
    auto missed = std::make_shared<std::vector<std::string>>();
    job->OnDownloadFailed += [=](DownloadJob&, DownloadObjectPtr file) { missed->push_back(file->Source); };
    job->OnAllDownloadCompleted += [=](DownloadJob& done) {
        done.Destroy();
        if (!missed->empty()) AskToRetry(*missed, notice);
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
    // A value equal to its own key is taken as a missing translation. "UILoading_Loading" then
    // becomes the built-in "Loading", while a key outside the table is returned as it came.
    if (!Utf8::EqualsIgnoreCase(text, key)) return text;
    for (const auto& [name, english] : builtIn)
        if (name == key) return english;
    return text;
}

void UILoading::LoadSubtitle() {
    _listSubtitle = FindRows(G::GameDB().DB->LoadingScreenSubtitles, &LoadingScreenSubtitle::IsEnabled, true);
}

void UILoading::ShowLoadingSubtitles() {
    // A rotation under way is kept; a second one would write to the same text.
    if (!loadingRoutine) loadingRoutine = StartRoutine(RotateSubtitles());
}

void UILoading::RemoveLoadingSubtitles() {
    loadingRoutine.Stop();
}

// Waits frame by frame until LoadSubtitle has filled the list, so the subtitles may be asked for
// first. An empty list ends the routine and leaves the text as it is.
Routine UILoading::RotateSubtitles() {
    while (!_listSubtitle) co_await NextFrame();
    while (!_listSubtitle->empty()) {
        textLoading->SetText(Util::PickRandom(*_listSubtitle)->Subtitle);
        co_await Wait(5_s);
    }
}

// ---- The last step

void UILoading::PlayChapter(Chapter& chapter) {
    G::Chapter().ForceUnlock(&chapter);
    G::Chapter().ChapterStart(&chapter);
    G::Popup()->ShowFloatingMainMenu();
    G::StatusBar()->UpdateUI();
    G::UI()->UpdatePanelStatusPlayer();
    // Comes last, when the chapter has been started and the menu and status displays are
    // refreshed. In this state ContinuousAssetsLoader holds back its own fetches.
    G::UI()->ChangeState(StateMenu::loadDialogue);
}
