/*
 * Loads a chapter's dialogue in stages and then hands over to UIDialogue. LoadChapter downloads
 * and parses the texts, registers the speakers and downloads the assets of the first parts;
 * LoadAssets then puts the pictures of the current part where the runtime finds them.
 * OnDialogueDataFinish offers the play button or goes straight on to BeginSubChapter, which starts
 * the part and prefetches the later ones. Further parts enter through CheckSubChapterDataReady and
 * LoadNextPart. The routines share dialogues, the download list and its flag, so the old ones are
 * stopped before a new load starts.
 */
#include "dialogue/loading/UILoadingDialogue.h"

#include "accounts/ThirdPartyManager.h"
#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "backend/NetworkManager.h"
#include "characters/CharacterManager.h"
#include "core/config/IGameConfig.h"
#include "core/util/Helper.h"
#include "core/util/ListUtil.h"
#include "devtools/DebugConsole.h"
#include "dialogue/runtime/DialogueManager.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "platform/text/Utf8.h"
#include "platform/ui/UiTween.h"
#include "story/features/EasterEggManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/framework/UIAnimation.h"

REGISTER_CLASS(UILoadingDialogue)

Ref<UILoadingDialogue>& UILoadingDialogue::Instance() {
    // Returned by reference because Awake stores the instance through it; until then it is empty.
    static Ref<UILoadingDialogue> instance;
    return instance;
}

static constexpr size_t PartsAtOnce = 2;  // whose assets are downloaded together

// ---- What is to be played

// A file that is played by its name, or tried, takes the place of the chapter's.
static std::string SingleFile() {
    // A pending file name goes first; the test path from the configuration is asked for only when
    // there is none.
    const std::string& pending = G::Chapter().subChapterFileName;
    return Helper::ExtractChapterName(pending.empty() ? G::GameConfig().TestChapterPath() : pending);
}

static std::string CurrentFile() {
    if (std::string file = SingleFile(); !file.empty()) return file;
    const SubChapter* part = G::Chapter().CurrentSubChapter();
    return part ? part->DialogueFile() : "";
}

static std::vector<std::string> FilesOfChapter() {
    if (std::string file = SingleFile(); !file.empty()) return {file};
    const Chapter* chapter = G::Chapter().CurrentChapter();
    return chapter ? chapter->DialogueFiles() : std::vector<std::string>();
}

// The current one and those after it.
static std::vector<std::string> FilesToCome() {
    std::vector<std::string> files = FilesOfChapter();
    // With files A, B, C and B as the current one, A is erased and B, C remain. A current file
    // that is not in the list makes find return the end, so that nothing remains.
    files.erase(files.begin(), std::ranges::find(files, CurrentFile()));
    return files;
}

static int IndexOfCurrent() {
    // Counts from zero: in the example above 3 - 2 = 1.
    return int(FilesOfChapter().size() - FilesToCome().size());
}

// The templates that it shows, and those effects of its pictures that there are.
static std::vector<std::string> TemplatesOf(const DialogueAssets& assets) {
    std::vector<std::string> names = assets.Effects();
    // Only the effects are checked against the database, as they are derived from pictures and
    // need not exist. The templates that the dialogue names itself are added afterwards and so are
    // kept in any case.
    std::erase_if(names, [](const std::string& name) { return !G::GameDB().GetResource(name); });
    names.insert(names.end(), assets.templates.begin(), assets.templates.end());
    return ListUtil::CleanList(names);
}

static std::vector<std::string> FilesOf(const Json& dialogue) {
    DialogueAssets assets = DialogueManager::LoadingDataFromKELD(dialogue);
    std::vector<std::string> files = TemplatesOf(assets);
    for (const auto* names : {&assets.pictures, &assets.sounds})
        files.insert(files.end(), names->begin(), names->end());
    return files;
}

// ---- Before the first sub-chapter

void UILoadingDialogue::Awake() {
    Instance() = this;
    buttonPlay->OnClick += {this, &UILoadingDialogue::ButtonPressedPlay};
    buttonShare->OnClick += {this, &UILoadingDialogue::ButtonPressedShare};
    G::ThirdParty()->ShareSocial.OnTakeScreenshotComplete +=
        {this, &UILoadingDialogue::OnTakeScreenshotComplete};
}

// A level that the story starts ends what is on its way.
void UILoadingDialogue::OnDisable() {
    Super::OnDisable();
    // The loop in Download waits for this flag, so clearing it ends the wait.
    isDownloadingDialogueData = false;
}

void UILoadingDialogue::Init() {
    Super::Init();
    dialogue = UIDialogue::myInstance();
    G::UI()->RearrangeChildToTop(dialogue->buttonClose->object);  // the way out stays open
    panelLoadingSubChapter->object->SetActive(false);
    panelProgress->object->SetActive(false);
    buttonPlay->object->SetActive(false);
    buttonShare->object->SetActive(false);
    // Remembered so that CheckSubChapterDataReady can tell a repeated call for the same part from
    // a call for the next one.
    currentFile = CurrentFile();
    loading = StartRoutine(LoadChapter());
}

void UILoadingDialogue::ShowChapter() {
    if (UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu) menu->Hide();
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (chapter) KeepOpen({chapter->ImageName()});
    FetchPicture(imageChapter, chapter ? chapter->ImageName() : "");
    const SubChapter* sideStory = G::Chapter().FindPlayedFile();
    textChapter->SetText(sideStory ? sideStory->Name() : chapter ? chapter->Name() : "");
    textQuote->SetText(chapter && !sideStory ? chapter->Quote() : "");
    shareQuote->SetActive(!textQuote->GetText().empty());
    // ButtonPressedPlay sets this in the save, so the button says "start" until the chapter has
    // been begun once.
    bool isKnown = chapter && chapter->ChapterEntered();
    textButtonPlay->SetText(isKnown ? "UILoadingDialogue_ButtonContinue" : "UILoadingDialogue_ButtonStart");
    LoadSubtitle();
    ShowLoadingSubtitles();
}

Routine UILoadingDialogue::LoadChapter() {
    // A scene that is opened alone is there before them.
    while (!G::Chapter().Initialized() || !G::Character().Initialized()) co_await NextFrame();
    ShowChapter();
    co_await Wait(0.25_s);
    CheckState("startLoadingDialogue");
    panelProgress->object->SetActive(true);
    UIAnimation::FadeIn(panelProgress, 0.5_s);

    // The texts of the whole chapter, not only of the parts to come, since MeetCharacters goes
    // through all of them.
    Names files = FilesOfChapter();
    if (const Chapter* chapter = G::Chapter().CurrentChapter()) files.push_back(chapter->PrefabFile());
    files.push_back("flashback_effect");
    SetProgressRange(0, 10);  // texts are small, pictures are not
    co_await Download(files);
    CheckState("downloadInitialData");
    co_await ReadDialogues(FilesOfChapter());
    MeetCharacters();
    CheckState("loadCharacterData");

    files = FilesToCome();
    // The current part and at most one more: of five parts to come two are kept, of one just that
    // one. PrefetchRest sees to the others during play.
    files.resize(std::min(files.size(), PartsAtOnce));
    SetProgressRange(10, 100);
    co_await DownloadAssets(files);

    Log("StartLoadingSubChapter ", currentFile);
    co_await LoadAssets();
}

// The player begins the story himself, except for the first one of all.
void UILoadingDialogue::OnDialogueDataFinish() {
    Log("LoadingDialogueData Finished == GameReady ", _isDialoguePlaying);
    const Chapter* chapter = G::Chapter().CurrentChapter();
    bool isPrologue = chapter && chapter->ID() == ChapterManager::PrologueID;
    // Between two parts there is no button to press, so the next one begins by itself.
    // ButtonPressedPlay checks on its own whether the player is leaving, so this line may stand
    // before that question.
    if (_isDialoguePlaying || isPrologue) return ButtonPressedPlay();
    if (dialogue->isLeaving) return;
    RemoveLoadingSubtitles();
    panelProgress->object->SetActive(false);
    buttonPlay->object->SetActive(true);
}

void UILoadingDialogue::ButtonPressedPlay() {
    // Called from the button as well as from OnDialogueDataFinish. While a start is under way, a
    // second call must not begin the part again.
    if (beginning || dialogue->isLeaving) return;
    buttonPlay->object->SetActive(false);
    buttonShare->object->SetActive(false);
    if (Chapter* chapter = G::Chapter().CurrentChapter()) chapter->Save().ChapterEntered = true;
    G::Tracking()->DoTrackOnce("funnel__04_loading_play_pressed");
    G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::playDialogue;
    beginning = StartRoutine(BeginSubChapter());
}

// ---- The sub-chapter begins

Routine UILoadingDialogue::BeginSubChapter() {
    // Sets the flag and asks for its former value in one step. It is false for the first part,
    // where the chapter's whole background has to go, and true later, where only the small loading
    // panel fades.
    if (std::exchange(_isDialoguePlaying, true))
        UIAnimation::FadeOut(panelLoadingSubChapter, 0.25_s,
                             {this, [this] { panelLoadingSubChapter->object->SetActive(false); }});
    else
        LeaveBackground();
    // As long as the fade in LeaveBackground, so the first scene starts when the picture is gone.
    // The player may leave during this time, which is why that is asked again afterwards.
    co_await Wait(1.5_s);
    if (dialogue->isLeaving) co_return;

    _indexSubChapterPlaying = IndexOfCurrent();
    dialogue->StartSubChapter();
    if (UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu)
        menu->OnChangeState(StateMenu::playDialogue);
    // Has a handle of its own, so that it can be stopped when the next part is due before
    // everything has been fetched.
    prefetching = StartRoutine(PrefetchRest());
}

// The chapter's picture gives way to the dark, out of which the first scene comes.
void UILoadingDialogue::LeaveBackground() {
    dialogue->coverBG->object->SetActive(true);
    dialogue->coverBG->SetAlpha(1);
    RemoveLoadingSubtitles();
    panelBackground->interactable = false;
    Action leave(this, [this] { panelBackground->object->SetActive(false); });
    UIAnimation::FadeOut(panelBackground, 1.5_s, leave).SetEase(Ease::InQuad);
}

// ---- Between sub-chapters

void UILoadingDialogue::CheckSubChapterDataReady() {
    std::string file = CurrentFile();
    // A load or a start for the same file is left to finish. For another file, or when nothing is
    // under way, everything below starts afresh.
    if ((loading || beginning) && file == currentFile) return;
    // A prefetch that went on beside the new load would replace dialogues and the download list
    // under its hands.
    for (RoutineHandle* routine : {&loading, &beginning, &prefetching}) routine->Stop();
    StopDownload();
    isDownloadingDialogueData = false;
    currentFile = file;
    loading = StartRoutine(_isDialoguePlaying ? LoadNextPart() : LoadChapter());
}

Routine UILoadingDialogue::LoadNextPart() {
    const SubChapter* part = G::Chapter().CurrentSubChapter();
    textSubChapter->SetText(part ? part->Name() : "");
    dialogue->HideActiveConversations({});
    panelLoadingSubChapter->object->SetActive(true);
    co_await UIAnimation::FadeIn(panelLoadingSubChapter, 0.25_s);
    Log("ShowLoadingSubChapter download current index ", IndexOfCurrent(), " ", _indexSubChapterPlaying);
    Log("StartLoadingSubChapter ", currentFile);
    // Read again even if the prefetch has had it: each ReadDialogues replaces the whole map, and
    // PrefetchRest empties it at its end.
    Names files = {currentFile};
    co_await ReadDialogues(files);
    co_await LoadAssets();
}

// ---- Steps of loading

void UILoadingDialogue::CheckState(const char* finished) {
    Log("UILoadingDialogue CheckState OnAllDownloadCompleted ", finished);
}

Routine UILoadingDialogue::Download(Names files) {
    listDownloadFiles = ListUtil::CleanList(files);
    // Set before StartDownload, so that a completion reported from within that call is not
    // overwritten.
    isDownloadingDialogueData = true;
    StartDownload();
    // Ends when the job reports completion, or after a stall of 30 seconds while connected.
    // Without a connection the stall does not count and the wait goes on. After a stall the rest
    // of the job is dropped and loading continues with what has arrived.
    while (isDownloadingDialogueData && !(IsStalledFor(30_s) && G::Network()->Connected))
        co_await NextFrame();
    StopDownload();
    isDownloadingDialogueData = false;
    // During play this runs for the prefetch, when the loading subtitles are no longer on the
    // screen.
    if (_isDialoguePlaying) co_return;
    RemoveLoadingSubtitles();  // the end of a download has wiped the present one
    ShowLoadingSubtitles();
}

void UILoadingDialogue::OnAllDownloadCompleted(DownloadJob& job) {
    Super::OnAllDownloadCompleted(job);
    isDownloadingDialogueData = false;
}

// Until all have arrived, or none has for the length of the timeout: what the server never sends whole must
// not keep the story away. A lost connection does not count, as it comes back.
template <class Responses>
static Routine WaitForResponses(std::shared_ptr<Responses> responses, size_t count, Seconds timeout) {
    size_t known = 0;
    double lastArrival = Time::RealNow();
    while (responses->size() < count && Time::RealNow() < lastArrival + timeout.value) {
        // The exchange returns the count of the frame before, so a difference means that something
        // has arrived. With a timeout of 10 seconds and answers after 4 and 12 seconds, the wait
        // for a third one ends after 22.
        if (std::exchange(known, responses->size()) != responses->size() || !G::Network()->Connected)
            lastArrival = Time::RealNow();
        co_await NextFrame();
    }
}

Routine UILoadingDialogue::ReadDialogues(Names files) {
    // The map below holds one entry for each name, so the names must be distinct. For A, A, B it
    // would stop at 2 entries, and waiting for 3 would run into the timeout.
    files = ListUtil::CleanList(files);  // parts may share one
    // Shared with the callbacks, as an answer may come after the wait has given up. It then lands
    // in a map that is still alive but no longer read.
    auto read = std::make_shared<std::map<std::string, Json>>();
    for (const std::string& file : files) {
        // A missing text is stored as an empty Json, so that it counts as an answer and does not
        // hold up the wait.
        auto keep = [read, file](std::shared_ptr<TextAsset> text) {
            (*read)[file] = text ? DialogueManager::GetDataFromKELDFile(*text) : Json();
        };
        KD::FetchTextAsset(file, keep);
    }
    co_await WaitForResponses(read, files.size(), 30_s);
    // Replaces what was read before instead of adding to it. It is a copy, so late answers cannot
    // change it.
    dialogues = *read;
}

// Whoever appears in the chapter is known from now on.
void UILoadingDialogue::MeetCharacters() const {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;
    for (const auto& [file, dialogue] : dialogues) {
        for (const std::string& tag : DialogueManager::LoadingDataFromKELD(dialogue).speakers)
            Meet(*chapter, tag);
    }
}

void UILoadingDialogue::Meet(Chapter& chapter, const std::string& tag) {
    Log("Character Name ", tag);
    std::optional<int> id = SpeakerTag(tag).id;
    if (!id)  // the system's questions have none either
        return CDebug::LogNotice(Log.name, "Character for name ", tag, " using wrong format. Need have ID");
    Character* character = G::Character().GetCharacter(*id);
    if (!character) return Log.Error("Character for name ", tag, " is not available");
    chapter.AddCharacter(*character);
    Log("Character '", character->Name(), "' has been added to Chapter '", chapter.Name(), "'");
}

Routine UILoadingDialogue::DownloadAssets(Names files) {
    // The names come from dialogues, so the same files must have been read just before. For a file
    // that was not answered in time, operator[] supplies an empty Json.
    Names names;
    for (const std::string& file : files)
        for (const std::string& name : FilesOf(dialogues[file])) names.push_back(name);
    co_await Download(names);
    CheckState("downloadDataAsync");
}

// While the player reads.
Routine UILoadingDialogue::PrefetchRest() {
    Names files = FilesToCome();
    // Starts at 1 because files[0] is the part being played. With six files the rounds take 1 and
    // 2, then 3 and 4, then 5 alone, as min cuts the end off at 6.
    for (size_t i = 1; i < files.size(); i += PartsAtOnce) {
        Names next(files.begin() + long(i), files.begin() + long(std::min(i + PartsAtOnce, files.size())));
        co_await ReadDialogues(next);
        co_await DownloadAssets(next);
    }
    dialogues.clear();
}

// Then whoever asks for an asset again gets the same one, already rasterised.
void UILoadingDialogue::KeepOpen(Names bundles) {
    constexpr const char* key = "list_assetbundle_dialogue";
    // One key stands for everything held open here. The former set is released before the new one
    // is loaded, so the bundles of earlier parts do not pile up.
    G::AssetBundle()->UnloadAssetBundle(key);
    // Added on each call, because the release above has let go of them too.
    bundles.insert(bundles.end(), {"circles_color", "circles_icon"});
    for (const std::string& bundle : bundles) G::AssetBundle()->LoadAssetBundle(key, Utf8::ToLower(bundle));
}

// What the current sub-chapter shows. The runtime finds its pictures by name.
Routine UILoadingDialogue::LoadAssets() {
    const Json& file = dialogues[currentFile];
    // Catches the empty Json that ReadDialogues keeps for a missing text. This comes before the
    // runtime is cleared, so a broken part does not get as far as the steps below.
    if (!file.AsObject()) co_return dialogue->LeaveBrokenDialogue();
    if (DebugConsole* console = G::DebugConsole()) console->OnChapterCompleted();
    KD::EndDialogue();
    KD::ResetDiags();
    // As pictures are found by name, those of the former part have to go before the new ones are
    // added.
    KD::spriteDatabase.clear();
    KD::audioDatabase.clear();
    DialogueAssets assets = DialogueManager::LoadingDataFromKELD(file);
    co_await FetchStage(assets);

    // The stage holds pictures, templates and nulls for what could not be loaded. The cast lets
    // only the pictures through, so a failed one is simply absent from the database.
    for (const auto& asset : stage)
        if (auto sprite = std::dynamic_pointer_cast<Sprite>(asset)) KD::spriteDatabase.push_back(sprite);
    if (!KD::spriteDatabase.empty()) dialogue->imageBackground->Prepare(*KD::spriteDatabase.front());
    OnDialogueDataFinish();
}

Routine UILoadingDialogue::FetchStage(DialogueAssets assets) {
    Names templates = TemplatesOf(assets), bundles = templates;
    bundles.insert(bundles.end(), assets.pictures.begin(), assets.pictures.end());
    KeepOpen(bundles);

    auto loaded = std::make_shared<std::vector<std::shared_ptr<Asset>>>();
    for (const std::string& name : assets.pictures) {
        auto keep = [loaded, name](std::shared_ptr<Sprite> sprite) {
            if (!sprite) Log.Error("Loading dialogue data error when FetchSpriteAsync for sprite : ", name);
            // Pushed even when it is null, since the wait below counts answers and not successes.
            loaded->push_back(sprite);
        };
        G::AssetBundle()->FetchSpriteAsync(name, keep);
        // One request a frame, so that a part with many pictures does not start them all at once.
        co_await NextFrame();
    }
    Callback<std::shared_ptr<Asset>> keep(
        [loaded](std::shared_ptr<Asset> asset) { loaded->push_back(asset); });
    for (const std::string& name : templates) {
        G::AssetBundle()->FetchAssetAsync<Asset>(name, keep);
        co_await NextFrame();
    }
    Log("Wait until all done...");
    // One answer is expected for each template and each picture: 3 templates and 5 pictures make
    // 8. After the timeout the part goes on with those that came.
    co_await WaitForResponses(loaded, bundles.size(), 10_s);
    // Keeps the assets alive through their shared pointers until the next part replaces them.
    stage = *loaded;
}

// ---- Sharing the quote

void UILoadingDialogue::ButtonPressedShare() {
    // Both buttons go before the screenshot, so that they are not in the picture. Only the play
    // button is brought back afterwards.
    buttonShare->object->SetActive(false);
    buttonPlay->object->SetActive(false);
    std::string code = G::UI()->CurrentPlayingStoryData();
    G::EasterEgg().SetCurrentEasterEgg(G::EasterEgg().GetEasterEgg(code, EasterEggType::ChapterQuote));
    G::ThirdParty()->ShareSocial.ShareGameScreenshot("ChapterQuote");
}

void UILoadingDialogue::OnTakeScreenshotComplete(bool) {
    // The result is not looked at: the player can go on even if no picture was made. The state is
    // asked because the event belongs to a shared service and may come when this screen is no
    // longer the current one.
    if (G::UI()->currentStateMenu == StateMenu::loadDialogue) buttonPlay->object->SetActive(true);
}
