// How dialogues are fetched and registered, and how their files are read.

#include "backend/AssetBundleManager.h"
#include "core/config/IGameConfig.h"
#include "core/util/ListUtil.h"
#include "dialogue/runtime/KD.h"
#include "dialogue/runtime/KeldReader.h"
#include "dialogue/runtime/LocalDialogues.h"
#include "dialogue/runtime/SerializeHelper.h"
#include "platform/assets/Resources.h"
#include "story/managers/ChapterManager.h"

using namespace KELD_Data;

// An entry starts with no more than a name and gets its nodes later, when it is read or linked.
// Entries are picked by index, so an index holds only until the list is next rebuilt.
std::vector<std::shared_ptr<Diags>> KD::diags;
int KD::currentDiag = -1;
std::vector<std::shared_ptr<Sprite>> KD::spriteDatabase;
std::vector<std::shared_ptr<AudioClip>> KD::audioDatabase;
bool KD::_localizationEnabled = false;
KELD_Localization::Language KD::_defaultLanguage, KD::_currentLanguage;

void KD::LoadLanguageSettings() {
    _defaultLanguage = _currentLanguage = KELD_Localization::LoadSettings();
    // Has to follow LoadSettings, which is what sets this flag.
    _localizationEnabled = KELD_Localization::enabledInGame;
}

// Fetches only while nothing is registered. Once the list has entries, the answer is just whether
// the name is among them, so a name outside the list gives false without a fetch. A failed fetch
// registers nothing, and the next call tries again.
void KD::FetchDiagByName(std::string filename, Callback<bool> onCompleted) {
    if (!diags.empty()) return onCompleted(FindDiag(filename) >= 0);
    LoadLanguageSettings();
    Callback<std::shared_ptr<TextAsset>> onFetched([onCompleted](std::shared_ptr<TextAsset> text) {
        // Comes before the callback, so that the caller can already find the dialogue by its name.
        if (text) Register({text});
        onCompleted(text != nullptr);
    });
    FetchTextAsset(filename, onFetched);
}

void KD::FetchTextAsset(std::string filename, Callback<std::shared_ptr<TextAsset>> onCompleted) {
    if (!G::GameConfig().IsUsingOnlineDialogue()) return onCompleted(LocalDialogues::Load(filename));
    CDebug::Log("[KeldData].FetchText : ", filename);
    // Holds copies of the name and the callback, since the answer may come after this method has
    // returned.
    Callback<std::shared_ptr<TextAsset>> onFetched([filename, onCompleted](std::shared_ptr<TextAsset> text) {
        CDebug::Log("[KeldData].FetchText.Completed : ", filename, ", Result : ", text ? text->name : "");
        onCompleted(text);
    });
    G::AssetBundle()->FetchText(filename, onFetched);
}

void KD::FetchDiags() {
    CDebug::Log("KELD_Data FetchDaigs ", diags.size());
    if (!diags.empty()) return;
    LoadLanguageSettings();
    std::vector<std::shared_ptr<TextAsset>> texts;
    // A pending file goes before the other sources, even in online mode, and is then loaded
    // locally instead of being fetched.
    const std::string& pending = G::Chapter().subChapterFileName;
    if (!pending.empty())
        texts.push_back(LocalDialogues::Load(pending));
    else if (G::GameConfig().IsUsingOnlineDialogue())
        texts = TextsOfChapter();
    else if (std::string tried = G::GameConfig().TestChapterPath(); !tried.empty())
        texts.push_back(Resources::Load<TextAsset>(tried));
    else
        texts = Resources::LoadFolder<TextAsset>("Dialogues");
    // A single load may give null, and Register reads the name of each text while it sorts.
    std::erase(texts, nullptr);
    Register(texts);
}

// Those that the device has; the others arrive too late.
std::vector<std::shared_ptr<TextAsset>> KD::TextsOfChapter() {
    // Shared with the callbacks, so that one that runs after the return still has a living list to
    // add to. The caller gets a copy, which such a late text no longer changes.
    auto texts = std::make_shared<std::vector<std::shared_ptr<TextAsset>>>();
    Callback<std::shared_ptr<TextAsset>> add([texts](std::shared_ptr<TextAsset> text) {
        if (text) texts->push_back(text);
    });
    if (const Chapter* chapter = G::Chapter().CurrentChapter())
        for (const std::string& file : chapter->DialogueFiles())
            G::AssetBundle()->FetchAsset<TextAsset>(file, add);
    return *texts;
}

void KD::Register(std::vector<std::shared_ptr<TextAsset>> texts) {
    // Both lists are filled from this one sorted vector, so an index means the same dialogue in
    // diags and in SerializeHelper::files. The move has to stay last, because the loop still reads
    // the texts.
    std::sort(texts.begin(), texts.end(), [](auto& a, auto& b) { return a->name < b->name; });
    ForgetAfterThisGame();
    diags.clear();
    for (const auto& text : texts) diags.push_back(std::make_shared<Diags>(Diags{.name = text->name}));
    SerializeHelper::files = std::move(texts);
}

void KD::ResetDiags() {
    // What is played keeps its nodes until it ends.
    diags.clear();
    SerializeHelper::files.clear();
}

// The index of the last one by this name; -1: none.
int KD::FindDiag(const std::string& name) {
    // Searches from the back. With three entries and a match at index 2, found is rbegin, the
    // distance to rend is 3, and 3 - 1 gives 2. Without a match the distance is 0, which gives -1.
    auto found = std::find_if(diags.rbegin(), diags.rend(), [&](auto& each) { return each->name == name; });
    return int(diags.rend() - found) - 1;
}

int KD::FindAssigned(const KELD_Assign& assignment) {
    int found = FindDiag(assignment.assignedDialogue);
    if (found < 0)
        CDebug::LogError("'", assignment.assignedDialogue, "' dialogue assigned to ", assignment.object->name,
                         " not found! Did you delete the dialogue?");
    return found;
}

// ---- Reading

// Null unless one was begun.
static std::shared_ptr<Diags> Current() {
    return ListUtil::SafeGet(KD::diags, KD::currentDiag);
}

// False also means that there was no dialogue or that it was loaded before, not only that reading
// failed. The text is looked up by dName but the result goes into `dialogue`, so both have to mean
// the same one.
static bool Read(const std::shared_ptr<Diags>& dialogue, const std::string& dName,
                 KeldReader::Assets assets) {
    if (!dialogue || dialogue->loaded) return false;
    // Filled apart from the registered entry: if reading throws halfway, the entry keeps its name,
    // has no half of the nodes and is not marked as loaded. The move then changes the entry in
    // place, so whoever shares it sees the nodes.
    Diags read{.name = dialogue->name};
    return TryRun("reading dialogue " + dName, [&] {
        Json file = SerializeHelper::ReadFromFile(dName);
        KeldReader(file, assets).ReadInto(read);
        read.loaded = true;
        *dialogue = std::move(read);
    });
}

static void Translate(const Diags& dialogue, const KELD_Localization::VLanguage& language) {
    const DialogueNodes& translations = language.playerDiags;
    for (size_t i = 0; i < std::min(translations.size(), dialogue.playerNodes.size()); ++i) {
        DialogueNode& node = *dialogue.playerNodes[i];
        node.sprite = translations[i]->sprite;
        node.playerTag = translations[i]->playerTag;
        for (size_t j = 0; j < std::min(node.comment.size(), translations[i]->comment.size()); ++j) {
            const Comment& translation = *translations[i]->comment[j];
            node.comment[j]->text = translation.text;
            node.comment[j]->audios = translation.audios;
            node.comment[j]->sprites = translation.sprites;
        }
    }
}

void KD::LoadLocalized(bool onlyLoadDefault) {
    std::shared_ptr<Diags> dialogue = Current();
    if (!dialogue) return;
    // Also empties the nodes of the languages when this dialogue has no translation, so that
    // Translate finds nothing to copy and the original text stays.
    KELD_Localization::LoadLanguages(dialogue->name, onlyLoadDefault);
    if (auto language = onlyLoadDefault ? _defaultLanguage : _currentLanguage)
        Translate(*dialogue, *language);
}

// Works on the entry at currentDiag, which must be set before. Sprites and sounds come from the
// databases, so these have to be filled first. A dialogue already loaded gives false and is not
// translated again.
bool KD::LoadDialogueData(const std::string& dName) {
    if (!Read(Current(), dName, KeldReader::Assets::Database)) return false;
    LoadLocalized(!_localizationEnabled);
    return true;
}

bool KD::Load(const std::string& dName) {
    CDebug::Log("total sprite database ", spriteDatabase.size());
    if (!Read(Current(), dName, KeldReader::Assets::BuiltIn)) return false;
    // With localization off, the translation of the default language is still applied.
    LoadLocalized(!_localizationEnabled);
    return true;
}

// The result stays out of diags and needs no currentDiag. It is not translated, and it is null
// when reading fails.
std::shared_ptr<Diags> KD::PreloadLoad(const std::string& dName) {
    SerializeHelper::files = TextsOfChapter();
    auto dialogue = std::make_shared<Diags>(Diags{.name = dName});
    return Read(dialogue, dName, KeldReader::Assets::BuiltIn) ? dialogue : nullptr;
}

void KD::LoadFromVA(const KELD_Assign& assignment) {
    FetchDiags();
    std::shared_ptr<Diags> dialogue = ListUtil::SafeGet(diags, FindAssigned(assignment));
    // Nodes that were read or linked before are kept.
    if (!dialogue || dialogue->loaded) return;
    dialogue->loadTag = assignment.loadtag;
    dialogue->start = assignment.startp;
    // Copies the lists but shares the nodes with the component, so linking and translating change
    // them there too.
    dialogue->playerNodes = assignment.playerDiags;
    dialogue->actionNodes = assignment.actionNodes;
    dialogue->loaded = TryRun("linking dialogue " + dialogue->name, [&] { dialogue->Link(); });
    // Compared by name, because the component holds language objects of its own, apart from those
    // of the settings.
    for (const KELD_Localization::Language& language : assignment.langs)
        if (_currentLanguage && language->name == _currentLanguage->name) Translate(*dialogue, *language);
}
