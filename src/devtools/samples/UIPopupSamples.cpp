/*
 * Copies one template button for each row of the samples table; a press runs the row's function,
 * which opens a popup, panel, scene or menu state, or stages an event such as a lost connection.
 * Rows marked Away hide this list first, rows marked Above leave it open. Some functions bring
 * texts and rewards of their own, others take chapter one, character 1 or the first shard from the
 * managers, so that data has to be loaded before the button is pressed.
 */
#include "devtools/samples/UIPopupSamples.h"

#include <functional>

#include "accounts/ThirdPartyManager.h"
#include "accounts/news/UIPanelInitialMaintenanceNews.h"
#include "accounts/settings/UIPanelLanguageSelection.h"
#include "accounts/settings/UIPanelSetting.h"
#include "backend/FirebaseManager.h"
#include "backend/GameDBEngine.h"
#include "backend/NetworkManager.h"
#include "characters/CharacterManager.h"
#include "core/engine/MainThread.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "devtools/samples/SampleTutorials.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "menus/Doors.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/object/Scenes.h"
#include "platform/object/Template.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/UIPopupChapterComplete.h"
#include "story/screens/UITimeTravel.h"

REGISTER_CLASS(UIPopupSamples)

static void Notice() {
    G::Popup()->AddPopup({.type = PopupType::Notification,
                          .sTitle = "A visitor",
                          .sDescription = "Somebody left an umbrella, a key and half a story at the counter.",
                          .sOptionYES = "OK"});
}

static void Question() {
    G::Popup()->AddPopup(
        {.type = PopupType::Confirmation,
         .sTitle = "Closing time",
         .sDescription = "The lamps go out in five minutes. Do you want to stay all the same?",
         .sOptionYES = "TextYes",
         .sOptionNO = "TextNo"});
}

// Made when it is first asked for, and brought to the top.
template <class Screen>
static Screen* Place(const char* path, SceneObject* parent) {
    // There is one such variable for each Screen type, not for each path. Path and parent count
    // only while it is empty; a second path with the same type would get the first one's instance
    // back.
    static Ref<Screen> screen;
    if (!screen) screen = Instantiate<Screen>(path, parent);
    screen->object->SetAsLastSibling();
    return screen;
}

static void ChooseLanguage() {
    Place<UIPanelLanguageSelection>("Prefabs/UIPanelLanguageSelection", G::Popup()->canvasUI()->object)
        ->object->SetActive(true);
}

static void ShowMaintenance() {
    Place<UIPanelInitialMaintenanceNews>("Prefabs/UIPanelInitialMaintenanceNews",
                                         G::Popup()->canvasUI()->object)
        ->Show();
}

// Below what it asks: right under the popups' canvas it would be kept above every question.
static void ShowOldSettings() {
    Place<UIPanelSetting>("Settings/OldPopup", G::Popup()->floatingMainMenu->object)->Show();
}

// Its notice closes by itself when the connection is back.
static void LostConnection() {
    NetworkManager& network = *G::Network();
    // Connected and the event are set by hand, so that listeners react at once. DebugStatus holds
    // 1 for six seconds and then returns to 0; Connected is not put back here, that is left to the
    // network manager.
    network.DebugStatus = 1;
    network.Connected = false;
    network.OnNetworkStateChanged(false);
    MainThread::Instance()->ExecuteAsync(Action([] { G::Network()->DebugStatus = 0; }), 6_s);
}

// Points at the button that was pressed.
static void ExplainItself() {
    // The name is the one that Start gives the button from its label, so this string and the label
    // of the row must stay the same. Further presses reuse the component that the first one added.
    SceneObject::FindActive("Tutorial")->GetOrAddComponent<SampleTutorials>()->Show();
}

static void EndChapter() {
    auto popup =
        Instantiate<UIPopupChapterComplete>("Popups/UIPopupChapterComplete", G::Popup()->canvasUI()->object);
    popup->ShowReward(G::Chapter().CurrentChapter(), {}, true);
    // Each press makes a new popup, so it is destroyed once it has finished hiding. Otherwise the
    // copies would pile up under the canvas.
    popup->OnPopupHideFinish += {popup, [popup] { popup->object->Destroy(); }};
}

static void RateCharacter() {
    G::Popup()->AddToPriorityPopup("UICharacterRate", {}, {Variant(G::Character().GetCharacter(1))});
}

static void ShowNewFaces() {
    std::vector<Ref<Character>> cast;
    // Takes in every character without asking whether the player has unlocked it, so the popup is
    // tried with a full list.
    for (const auto& character : G::Character().Characters) cast.push_back(character.get());
    G::Popup()->ShowUnlockedChar(cast, ChapterManager::ChapterOneID,
                                 {RewardFactory::CreateReward(RewardType::Money, "150"),
                                  RewardFactory::CreateReward(RewardType::Key, "2")});
}

static std::function<void()> Scene(const char* name) {
    // Returns a function instead of loading at once, as the table is built long before a button is
    // pressed. Only the pointer to the name is captured, so the name must be a literal or live as
    // long as the table.
    return [name] { Scenes::Load(name); };
}

static std::function<void()> State(StateMenu state) {
    return [=] { G::UI()->ChangeState(state); };
}

static void PlayLevel() {
    // The challenge has to be set first, because LoadGameEngine takes no argument that would tell
    // it what to play.
    G::CoreEngineLoader()->SetChallenge(
        G::Data().UserData->GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, 1));
    G::CoreEngineLoader()->LoadGameEngine();
}

// Of the home scene, which lies below.
static std::function<void()> Page(PanelMenuType page) {
    return [page] { GoToPage(page); };
}

enum Way { Above, Away };  // away from here: the list closes

static const struct {
    const char* label;
    Way way;
    // A std::function and not a plain pointer, because Scene, State and Page return lambdas that
    // carry their argument with them.
    std::function<void()> open;
} samples[] = {
    {"Notice", Above, Notice},
    {"Question", Above, Question},
    {"Banner", Above, [] { G::Popup()->ShowNotifcationBanner("A new chapter has arrived.", 1); }},
    {"Feedback", Above, [] { G::Popup()->ShowFeedbackPopup("Press this away when you have read it.", -1); }},
    {"Offline", Above, LostConnection},
    {"Log-out", Above, [] { G::ThirdParty()->Google.OnBeforeLoggedOut("Google", {}); }},
    {"Update", Above, [] { G::Firebase().OnNeedUpdate(); }},
    {"Maintenance", Away, ShowMaintenance},
    {"Tutorial", Above, ExplainItself},
    {"Language", Above, ChooseLanguage},
    {"Old settings", Away, ShowOldSettings},
    {"Read again", Above,
     [] { G::Popup()->ShowChapterPopup(G::Chapter().GetChapter(ChapterManager::ChapterOneID), 0, {}); }},
    {"Boosters", Away, [] { G::Popup()->ShowVivuzivShopPopup(); }},
    {"Workshop", Away, [] { G::Popup()->ShowTechUpgradePanel(); }},
    {"Time travel", Away, [] { G::Popup()->floatingMainMenu->timeTravel->ShowPopup(); }},
    {"Last page", Away, [] { G::Popup()->ShowChapterEnded([] {}); }},
    {"Rewards", Away, EndChapter},
    {"Chapter", Away, [] { G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr); }},
    {"Shards", Away, [] { G::Popup()->ShowChapterShardsPopup(); }},
    {"New shard", Away, [] { G::Popup()->ShowPlayShardPopup(G::GameDB().DB->Shards.front()); }},
    {"Portraits", Away, [] { G::Popup()->ShowCharacterCustomize(G::Character().GetCharacter(1)); }},
    {"Stars", Away, RateCharacter},
    {"New faces", Away, ShowNewFaces},
    {"Effects", Away, Scene("SampleEffects")},
    {"Films", Away, Scene("SampleFilms")},
    {"Templates", Away, Scene("LookSheet")},
    {"Episodes", Away, Page(PanelMenuType::episode)},
    {"Chapters", Away, Page(PanelMenuType::chapter)},
    {"Quiz", Away, Page(PanelMenuType::quiz)},
    {"Stories", Away, State(StateMenu::storyMenu)},
    {"Loading", Away, State(StateMenu::loadingStory)},
    {"Backstory", Away, State(StateMenu::storyBackground)},
    {"Prologue", Away, State(StateMenu::playPrologue)},
    {"Dialogue", Away, State(StateMenu::playDialogue)},
    {"Level", Away, PlayLevel},
};

void UIPopupSamples::Start() {
    // Hidden before it is copied, so the template does not stand in the list as a button without a
    // sample. The copies are switched on one by one below.
    sample->SetActive(false);
    for (const auto& each : samples) {
        SceneObject* button = Instantiate(sample.Get(), content);
        // Not only for show: ExplainItself finds its button by this name.
        button->name = each.label;
        button->SetActive(true);
        button->GetComponentInChildren<Text>()->SetText(each.label);
        // The reference to the row outlives the loop because samples is static.
        button->GetComponent<Button>()->OnClick += {this, [this, &each] {
                                                        // The list goes first, so that it does not lie over
                                                        // what opens next.
                                                        if (each.way == Away) Hide();
                                                        each.open();
                                                    }};
    }
}
