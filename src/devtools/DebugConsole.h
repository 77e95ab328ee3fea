#pragma once

#include <optional>
#include <span>

#include "devtools/DebugItems.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Dropdown.h"

class DraggableBtn;

ENUM(DebugCategory, None, Ads, LocalNotification, Inventory, Trophy, CloudSave, PlayerData, MusicJukebox,
     Story, ThirdParty, Tapfiliate, Utility, TestInbox, Tutorial, Testing)
ENUM(TesterType, None, Basic, Advanced, Ultimate = 4, Unlimited = 8)

// A row of the lists in devtools/commands.
struct DebugCommand {
    const char* label;
    DebugCategory category;
    int allowedTypes;
    void (*run)();
};

// Cheats and tests for developers, above everything else while the settings allow it. A faint mark in the
// corner opens it.
class DebugConsole : public Component {
public:
    CLASS(DebugConsole, Component)
    FIELDS(debuggerBtn, invisibilityBtn, buttonCapture, hideBtn, hideButtonTitle, closeButton,
           gameObjectToHideWhenCapture, categoryToggleGroup, container, subContainer, valueContainer,
           layerOpacity, btnPrefab, togglePrefab, m_ChangeValueItemPrefab, textAppVersion, textStory,
           testerTypeDropdown, subChapterDropdown, shardDropdown, OpenLanguageButton, LanguagePopup)

    static DebugConsole* Instance();

    void Init();  // once the settings are there
    void EnableDebugging(bool enable) { object->SetActive(enable); }
    void Destroy() { object->Destroy(); }  // the next use makes a new one, without the game's own commands

    void OnClickInvisibilityButton();  // all of it appears or disappears
    void Close() { OnClickInvisibilityButton(); }
    void Show();
    void Hide();
    void SwitchLanguage() { LanguagePopup->SetActive(true); }
    static std::string getDebugLabel();  // of the command that switches the log
    void OnChapterCompleted();           // shows where the story stands

    // ---- Commands. Of one label, as it reads now, a category has only one.

    // Who sees it: TesterTypes added up, or everybody.
    static constexpr int Everybody = 0, OnlyAdvanced = 2, BasicAndAdvanced = 3;
    void AddButton(const std::string& label, Action action, DebugCategory category,
                   int allowedTypes = Everybody);
    void AddCommands(std::span<const DebugCommand> commands);
    // The button's label from its next press on, or from now on.
    void SetUpdateLabel(const std::string& label, DebugCategory category,
                        std::function<std::string()> updateLabel, bool isUpdatedNow = false);
    void AddChangeValue(const std::string& title, double initialValue, Callback<double> onExecuted,
                        DebugCategory category, int allowedTypes);
    void DeleteButton(const std::string& label, DebugCategory category);
    DebugButtonItem* FindButton(const std::string& label, DebugCategory category) const;  // often null
    void EnableCategory(DebugCategory category);

    // ---- Into the story, where the two lists say (StoryJumps.cpp)
    void JumpToSubChapter();
    void JumpToShard();

    // ---- Its template
    Ref<DraggableBtn> debuggerBtn;
    Ref<Button> invisibilityBtn, buttonCapture, hideBtn, closeButton;
    Ref<Text> hideButtonTitle;
    std::vector<Ref<SceneObject>> gameObjectToHideWhenCapture;
    Ref<ToggleGroup> categoryToggleGroup;
    Ref<SceneObject> container, subContainer, valueContainer;  // for tabs, buttons and values
    Ref<CanvasGroup> layerOpacity;                             // the panel
    Ref<DebugButtonItem> btnPrefab;
    Ref<DebugToggleItem> togglePrefab;
    Ref<DebugChangeValueItem> m_ChangeValueItemPrefab;
    Ref<Text> textAppVersion, textStory;
    Ref<Dropdown> testerTypeDropdown, subChapterDropdown, shardDropdown;
    Ref<Button> OpenLanguageButton;
    Ref<SceneObject> LanguagePopup;

protected:
    void Awake() override;

private:
    void BindControls();
    void HideForCapture();

    void AddTab(DebugCategory category);
    // A tab, or what belongs to a category. Tabs have none: they show in all of them.
    struct Entry {
        Ref<SceneObject> thing;
        std::optional<DebugCategory> category;
        int allowedTypes;
    };
    void AddEntry(SceneObject* thing, std::optional<DebugCategory> category, int allowedTypes);
    void ShowAllowed();
    void ShowIfAllowed(const Entry& entry);
    template <class Item>
    Item* Find(const std::string& label, DebugCategory category,
               const std::string& (Item::*text)() const) const;

    void FillJumpLists();

    std::vector<Entry> entries;
    DebugCategory currentCategory = DebugCategory::None;
    TesterType testerType = TesterType::Basic;

    std::vector<int> subChapters;  // as the list shows them
};

namespace G {
::DebugConsole* DebugConsole();  // null while the game quits
}
