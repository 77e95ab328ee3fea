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
    static Ref<UILoadingDialogue> instance;
    return instance;
}

static constexpr size_t PartsAtOnce = 2;  // whose assets are downloaded together

// ---- What is to be played

// A file that is played by its name, or tried, takes the place of the chapter's.
static std::string SingleFile() {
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
    files.erase(files.begin(), std::ranges::find(files, CurrentFile()));
    return files;
}

// What it shows. Pictures may have an effect of their name.
static std::vector<std::string> SeenIn(const DialogueAssets& assets) {
    std::vector<std::string> names = assets.pictures;
    for (const std::string& picture : assets.pictures) names.push_back("vfx_" + picture);
    names.insert(names.end(), assets.templates.begin(), assets.templates.end());
    for (std::string& name : names) name = Utf8::ToLower(name);
    names = ListUtil::CleanList(names);
    std::erase_if(names, [](const std::string& name) { return !G::GameDB().GetResource(name); });
    return names;
}

static std::vector<std::string> FilesOf(const Json& dialogue) {
    DialogueAssets assets = DialogueManager::LoadingDataFromKELD(dialogue);
    std::vector<std::string> files = SeenIn(assets);
    files.insert(files.end(), assets.sounds.begin(), assets.sounds.end());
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
    isDownloadingDialogueData = false;
}

void UILoadingDialogue::Init() {
    Super::Init();
    dialogue = UIDialogue::myInstance();
    G::UI()->RearrangeChildToTop(dialogue->buttonClose->object);  // the way out stays open
    panelLoadingSubChapter->object->SetActive(false);
    buttonPlay->object->SetActive(false);
    buttonShare->object->SetActive(false);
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
    bool isKnown = chapter && !sideStory && chapter->ChapterEntered();
    textButtonPlay->SetText(isKnown ? "UILoadingDialogue_ButtonContinue" : "UILoadingDialogue_ButtonStart");
    LoadSubtitle();
    ShowLoadingSubtitles();
}

Routine UILoadingDialogue::LoadChapter() {
    // A scene that is opened alone is there before them.
    while (!G::Chapter().Initialized() || !G::Character().Initialized()) co_await NextFrame();
    ShowChapter();

    Names files = FilesOfChapter();
    if (const Chapter* chapter = G::Chapter().CurrentChapter()) files.push_back(chapter->PrefabFile());
    files.push_back("flashback_effect");
    co_await Download(files);
    co_await ReadDialogues(FilesOfChapter());
    MeetCharacters();

    files = FilesToCome();
    files.resize(std::min(files.size(), PartsAtOnce));
    co_await DownloadAssets(files);

    const Chapter* chapter = G::Chapter().CurrentChapter();
    bool isPrologue = chapter && chapter->ID() == ChapterManager::PrologueID;
    if (isPrologue) ButtonPressedPlay();  // what is left to do takes less time than the picture to fade
    co_await LoadAssets();
    if (!isPrologue) OfferPlay();
}

void UILoadingDialogue::OfferPlay() {
    if (dialogue->isLeaving) return;
    RemoveLoadingSubtitles();
    panelProgress->object->SetActive(false);
    buttonPlay->object->SetActive(true);
}

void UILoadingDialogue::ButtonPressedPlay() {
    if (beginning || dialogue->isLeaving) return;
    buttonPlay->object->SetActive(false);
    buttonShare->object->SetActive(false);
    if (Chapter* chapter = G::Chapter().CurrentChapter()) chapter->Save().ChapterEntered = true;
    G::Tracking()->DoTrackOnce("funnel__04_loading_play_pressed");
    G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::playDialogue;
    beginning = StartRoutine(BeginWhenLoaded());
}

// ---- The sub-chapter begins

Routine UILoadingDialogue::BeginWhenLoaded() {
    if (!std::exchange(_isDialoguePlaying, true)) LeaveBackground();
    co_await Wait(1.5_s);
    while (loading) co_await NextFrame();
    if (dialogue->isLeaving) co_return;

    UIAnimation::FadeOut(panelLoadingSubChapter, 0.25_s,
                         {this, [this] { panelLoadingSubChapter->object->SetActive(false); }});
    dialogue->StartSubChapter();
    if (UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu)
        menu->OnChangeState(StateMenu::playDialogue);
    downloadingRest = StartRoutine(DownloadRest());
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
    if (beginning && file == currentFile) return;
    for (RoutineHandle* routine : {&loading, &beginning, &downloadingRest}) routine->Stop();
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
    UIAnimation::FadeIn(panelLoadingSubChapter, 0.25_s);
    ButtonPressedPlay();
    Names files = {currentFile};
    co_await ReadDialogues(files);
    co_await LoadAssets();
}

// ---- Steps of loading

Routine UILoadingDialogue::Download(Names files) {
    listDownloadFiles = ListUtil::CleanList(files);
    isDownloadingDialogueData = true;
    StartDownload();
    while (isDownloadingDialogueData && !(IsSilentFor(30_s) && G::Network()->Connected)) co_await NextFrame();
    StopDownload();
    isDownloadingDialogueData = false;
    if (_isDialoguePlaying) co_return;
    RemoveLoadingSubtitles();  // the end of a download has wiped the present one
    ShowLoadingSubtitles();
}

void UILoadingDialogue::OnAllDownloadCompleted(DownloadJob& job) {
    Super::OnAllDownloadCompleted(job);
    isDownloadingDialogueData = false;
}

// Until all have answered. What the server never sends whole keeps the story away for a moment only; a lost
// connection comes back.
template <class Answers>
static Routine WaitForAnswers(std::shared_ptr<Answers> answers, size_t count, Seconds patience) {
    size_t known = 0;
    double latestNews = Time::RealNow();
    while (answers->size() < count && Time::RealNow() < latestNews + patience.value) {
        if (std::exchange(known, answers->size()) != answers->size() || !G::Network()->Connected)
            latestNews = Time::RealNow();
        co_await NextFrame();
    }
}

Routine UILoadingDialogue::ReadDialogues(Names files) {
    files = ListUtil::CleanList(files);  // parts may share one
    auto read = std::make_shared<std::map<std::string, Json>>();
    for (const std::string& file : files) {
        auto keep = [read, file](std::shared_ptr<TextAsset> text) {
            (*read)[file] = text ? DialogueManager::GetDataFromKELDFile(*text) : Json();
        };
        KD::FetchTextAsset(file, keep);
    }
    co_await WaitForAnswers(read, files.size(), 30_s);
    dialogues = *read;
}

// Whoever appears in the chapter is known from now on.
void UILoadingDialogue::MeetCharacters() const {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;
    for (const auto& [file, dialogue] : dialogues) {
        for (const std::string& tag : DialogueManager::LoadingDataFromKELD(dialogue).speakers) {
            std::optional<int> id = SpeakerTag(tag).id;
            if (Character* character = id ? G::Character().GetCharacter(*id) : nullptr)
                chapter->AddCharacter(*character);
            else
                CDebug::LogWarning("No character for name ", tag);
        }
    }
}

Routine UILoadingDialogue::DownloadAssets(Names files) {
    Names names;
    for (const std::string& file : files)
        for (const std::string& name : FilesOf(dialogues[file])) names.push_back(name);
    co_await Download(names);
}

// While the player reads.
Routine UILoadingDialogue::DownloadRest() {
    Names files = FilesToCome();
    for (size_t i = 1; i < files.size(); i += PartsAtOnce) {
        Names next(files.begin() + long(i), files.begin() + long(std::min(i + PartsAtOnce, files.size())));
        co_await ReadDialogues(next);
        co_await DownloadAssets(next);
    }
    dialogues.clear();
}

// Then whoever asks for something again gets the same, already drawn.
void UILoadingDialogue::KeepOpen(Names bundles) {
    constexpr const char* key = "list_assetbundle_dialogue";
    G::AssetBundle()->UnloadAssetBundle(key);
    bundles.insert(bundles.end(), {"circles_color", "circles_icon"});
    for (const std::string& bundle : bundles) G::AssetBundle()->LoadAssetBundle(key, bundle);
}

using Assets = std::vector<std::shared_ptr<Asset>>;

// What the current sub-chapter shows. The runtime finds its pictures by name.
Routine UILoadingDialogue::LoadAssets() {
    const Json& file = dialogues[currentFile];
    if (!file.AsObject()) co_return dialogue->LeaveBrokenDialogue();
    if (DebugConsole* console = G::DebugConsole()) console->OnChapterCompleted();
    KD::EndDialogue();
    KD::ResetDiags();
    KD::spriteDatabase.clear();
    KD::audioDatabase.clear();
    Names names = SeenIn(DialogueManager::LoadingDataFromKELD(file));
    KeepOpen(names);

    auto loaded = std::make_shared<Assets>();
    Callback<std::shared_ptr<Asset>> keep(
        [loaded](std::shared_ptr<Asset> asset) { loaded->push_back(asset); });
    for (const std::string& name : names) {
        G::AssetBundle()->FetchAssetAsync<Asset>(name, keep);
        co_await NextFrame();
    }
    co_await WaitForAnswers(loaded, names.size(), 10_s);

    for (const auto& asset : *loaded)
        if (auto sprite = std::dynamic_pointer_cast<Sprite>(asset)) KD::spriteDatabase.push_back(sprite);
    stage = *loaded;
    if (!KD::spriteDatabase.empty()) dialogue->imageBackground->Prepare(*KD::spriteDatabase.front());
}

// ---- Sharing the quote

void UILoadingDialogue::ButtonPressedShare() {
    buttonShare->object->SetActive(false);
    buttonPlay->object->SetActive(false);
    std::string code = G::UI()->CurrentPlayingStoryData();
    G::EasterEgg().SetCurrentEasterEgg(G::EasterEgg().GetEasterEgg(code, EasterEggType::ChapterQuote));
    G::ThirdParty()->ShareSocial.ShareGameScreenshot("ChapterQuote");
}

void UILoadingDialogue::OnTakeScreenshotComplete(bool) {
    if (G::UI()->currentStateMenu == StateMenu::loadDialogue) buttonPlay->object->SetActive(true);
}
