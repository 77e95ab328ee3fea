/*
 * Builds the developers' console and decides which of its items show. Awake binds the controls;
 * Init then switches the console on or off by the settings and, if it is active, adds the commands
 * and the jump lists. Tabs, buttons and value rows all end up in one list of entries, each with an
 * optional category and a mask of tester types. Choosing a tab or another tester type runs over
 * that list again and switches each object on or off.
 */
#include "devtools/DebugConsole.h"

#include <algorithm>

#include "backend/RemoteConfig.h"
#include "core/config/IGameConfig.h"
#include "devtools/DraggableBtn.h"
#include "devtools/IssueReport.h"
#include "devtools/commands/Commands.h"
#include "dialogue/runtime/KD.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "platform/app/Application.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Template.h"
#include "story/managers/ChapterManager.h"
#include "ui/framework/UIAnimation.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(DebugConsole)

DebugConsole* G::DebugConsole() {
    return ::DebugConsole::Instance();
}

DebugConsole* DebugConsole::Instance() {
    static Ref<DebugConsole> instance;
    // Comes before the creation below, so that a late call during shutdown doesn't make a new
    // console.
    if (Lifecycle::IsQuitting()) return nullptr;
    if (instance) return instance;
    instance = Instantiate<DebugConsole>("DebugConsole");
    if (instance) instance->object->KeepAcrossScenes();
    return instance;
}

// ---- The panel

void DebugConsole::Awake() {
    BindControls();
    TableLocalizationManager::SetPlainText(
        textAppVersion, CDebug::Join("Game version : ", Application::Version(),
                                     ", environment: ", RemoteConfig::Instance().Environtment()));
    AddButton("destroy", {this, &DebugConsole::Destroy}, DebugCategory::None, OnlyAdvanced);
}

void DebugConsole::BindControls() {
    debuggerBtn->SetClickCallback({this, &DebugConsole::Show});
    invisibilityBtn->OnClick += {this, &DebugConsole::OnClickInvisibilityButton};
    closeButton->OnClick += {this, &DebugConsole::Hide};
    buttonCapture->OnClick += IssueReport::Write;
    hideBtn->OnClick += {this, &DebugConsole::HideForCapture};
    OpenLanguageButton->OnClick += {this, &DebugConsole::SwitchLanguage};
    subChapterDropdown->OnValueChanged += {this, [](int) { Log::Info("SubChapterChanged"); }};
    testerTypeDropdown->OnValueChanged += {this, [this](int index) {
                                               // Turns the list position into a bit: 0 gives Basic
                                               // (1), 1 Advanced (2), 2 Ultimate (4), 3 Unlimited
                                               // (8). The dropdown's options must keep this order,
                                               // without None.
                                               testerType = TesterType(1 << index);
                                               ShowAllowed();
                                           }};
}

void DebugConsole::Init() {
    EnableDebugging(G::GameConfig().IsUsingDebugConsole());
    // With the console switched off, no commands or jump lists are built.
    if (!object->IsActive()) return;

    // The log on the screen then disappears together with the menu in HideForCapture.
    if (SceneObject* log = G::UI()->inGameDebugLog) gameObjectToHideWhenCapture.push_back(log);
    AddAllCommands(*this);
    FillJumpLists();
    EnableCategory(DebugCategory::None);
}

void DebugConsole::OnClickInvisibilityButton() {
    // The state to change to, read from the opening button; the log, the button and the panel all
    // follow it.
    bool isShown = !debuggerBtn->object->IsActiveSelf();
    invisibilityBtn->GetComponent<Image>()->color =
        isShown ? Color{1, 0.5f, 1, 1} : Color{0.05f, 0.4f, 0.05f, 0.2f};
    if (SceneObject* log = G::UI()->inGameDebugLog) log->SetActive(isShown);
    debuggerBtn->object->SetActive(isShown);
    isShown ? Show() : Hide();
}

void DebugConsole::Show() {
    OnChapterCompleted();
    // Keeps the story text up to date while the panel is open; Hide takes the handler off again.
    KD::OnEnd += {this, &DebugConsole::OnChapterCompleted};
    Tween::KillAll(layerOpacity);  // it may just be closing
    layerOpacity->object->SetActive(true);
    UIAnimation::FadeIn(layerOpacity);
}

void DebugConsole::Hide() {
    KD::OnEnd -= {this, &DebugConsole::OnChapterCompleted};
    // The panel is switched off only when the fade has ended, or the fade would not be seen.
    UIAnimation::FadeOut(layerOpacity, {this, [this] { layerOpacity->object->SetActive(false); }});
}

void DebugConsole::OnChapterCompleted() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Without a current chapter the text shows zeros for the subchapter and the totals.
    const SubChapter* part = chapter ? chapter->CurrentSubChapter() : nullptr;
    std::string text =
        CDebug::Join("ID Story : ", G::UI()->currentStoryID(), " Episode : ", G::UI()->currentEpisodeID,
                     " Chapter : ", G::UI()->currentChapterID, " SubChapter : ", part ? part->ID() : 0,
                     " total SubChapter : ", chapter ? chapter->SubChapters().size() : 0,
                     "\n index history : ", G::Chapter().indexSubChapterHistory, " total ",
                     chapter ? chapter->ListSubChapterHistory().size() : 0);
    TableLocalizationManager::SetPlainText(textStory, text);
}

// So that a screenshot shows the game alone.
void DebugConsole::HideForCapture() {
    // The first object decides for all of them, so they end up in the same state even if one was
    // switched separately. If it is hidden now, everything appears and the title offers to hide
    // it.
    bool isHidden = !gameObjectToHideWhenCapture.front()->IsActiveSelf();
    TableLocalizationManager::SetPlainText(hideButtonTitle, isHidden ? "Hide Menu" : "Show Menu");
    for (SceneObject* thing : gameObjectToHideWhenCapture) thing->SetActive(isHidden);
}

std::string DebugConsole::getDebugLabel() {
    return G::GameConfig().IsUsingDebugLog() ? "Disable Debug Log" : "Enable Debug Log";
}

// ---- Commands

template <class Item>
Item* DebugConsole::Find(const std::string& label, DebugCategory category,
                         const std::string& (Item::*text)() const) const {
    for (const Entry& entry : entries) {
        // Tabs have no category and so never match. An object without the wanted component is
        // passed over, so a button and a value row may share a text within one category.
        Item* item = entry.category == category ? entry.thing->GetComponent<Item>() : nullptr;
        if (item && (item->*text)() == label) return item;
    }
    return nullptr;
}

DebugButtonItem* DebugConsole::FindButton(const std::string& label, DebugCategory category) const {
    return Find(label, category, &DebugButtonItem::Label);
}

void DebugConsole::AddButton(const std::string& label, Action action, DebugCategory category,
                             int allowedTypes) {
    AddTab(category);
    // The first button of a label stays; the action passed with a second one is dropped.
    if (FindButton(label, category)) return;
    DebugButtonItem* item = Instantiate(btnPrefab, subContainer);
    item->SetBtn(label, std::move(action));
    item->object->name = label;
    AddEntry(item->object, category, allowedTypes);
}

void DebugConsole::AddCommands(std::span<const DebugCommand> commands) {
    for (const DebugCommand& command : commands)
        AddButton(command.label, command.run, command.category, command.allowedTypes);
}

void DebugConsole::SetUpdateLabel(const std::string& label, DebugCategory category,
                                  std::function<std::string()> updateLabel, bool isUpdatedNow) {
    DebugButtonItem* item = FindButton(label, category);
    // Called before the move below, after which the function might be empty.
    if (isUpdatedNow) item->SetLabel(updateLabel());
    item->UpdateLabel = std::move(updateLabel);
}

void DebugConsole::AddChangeValue(const std::string& title, double initialValue, Callback<double> onExecuted,
                                  DebugCategory category, int allowedTypes) {
    AddTab(category);
    if (Find(title, category, &DebugChangeValueItem::Title)) return;
    DebugChangeValueItem* item = Instantiate(m_ChangeValueItemPrefab, valueContainer);
    item->Set(title, initialValue, std::move(onExecuted));
    AddEntry(item->object, category, allowedTypes);
}

void DebugConsole::DeleteButton(const std::string& label, DebugCategory category) {
    DebugButtonItem* item = FindButton(label, category);
    if (!item) return;
    // The entry goes before its object is destroyed, so that ShowAllowed doesn't reach a destroyed
    // object. The category's tab stays, even when this was its last button.
    std::erase_if(entries, [item](const Entry& entry) { return entry.thing == item->object; });
    item->object->Destroy();
}

// ---- Who sees what

static int TypesForTab(DebugCategory category) {
    using enum DebugCategory;
    // Tabs of other categories get mask 2, which hides them from Basic testers. This concerns the
    // tab alone: each command keeps the mask it was added with.
    constexpr DebugCategory forAll[] = {None, PlayerData, Story, Testing, Tutorial};
    return std::ranges::find(forAll, category) == std::end(forAll) ? DebugConsole::OnlyAdvanced
                                                                   : DebugConsole::BasicAndAdvanced;
}

void DebugConsole::AddTab(DebugCategory category) {
    std::string name = EnumName(category);
    // Tabs are recognised by their object's name, which is set below; without that name each added
    // command would bring another tab.
    if (container->Find(name)) return;
    DebugToggleItem* tab = Instantiate(togglePrefab, container);
    tab->Set(name, {this, [=, this] { EnableCategory(category); }}, categoryToggleGroup);
    tab->object->name = name;
    // The empty category marks the entry as a tab.
    AddEntry(tab->object, {}, TypesForTab(category));
}

void DebugConsole::AddEntry(SceneObject* thing, std::optional<DebugCategory> category, int allowedTypes) {
    entries.push_back({thing, category, allowedTypes});
    // Something added while the console is in use follows the current tab and tester type at once.
    ShowIfAllowed(entries.back());
}

void DebugConsole::EnableCategory(DebugCategory category) {
    currentCategory = category;
    ShowAllowed();
}

void DebugConsole::ShowAllowed() {
    for (const Entry& entry : entries) ShowIfAllowed(entry);
}

void DebugConsole::ShowIfAllowed(const Entry& entry) {
    // Everybody is 0 and would fail the bit test, so it is checked first. A mask of 3 shows for
    // Basic, as 3 & 1 is 1, but not for Ultimate, as 3 & 4 is 0.
    bool isAllowed = entry.allowedTypes == Everybody || (entry.allowedTypes & int(testerType));
    // A tab takes the current category as its own, so only the tester type can hide it.
    entry.thing->SetActive(isAllowed && entry.category.value_or(currentCategory) == currentCategory);
}
