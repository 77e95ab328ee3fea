/*
 * Leads the game from one menu state to the next and holds what the screens share: settings,
 * pictures and conversions between points. A request notes its target and starts a routine, which
 * fades in the overlay, waits for a scene still loading, enters the state and tells the
 * subscribers while the new scene is on its way. Until the state is entered, targetStateMenu is
 * ahead of currentStateMenu. If the scene did not become the active one in the end, the former
 * state is restored and announced.
 */
#include "menus/UIManager.h"

#include "backend/AssetBundleManager.h"
#include "core/records/Currency.h"
#include "economy/shop/UIPanelGameItemBundle.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "menus/UIMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/app/Device.h"
#include "platform/draw/Camera.h"
#include "platform/draw/Renderer.h"
#include "saves/SaveDataManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIManager)

UIManager* G::UI() {
    return UIManager::Instance();
}

namespace {

const char* SceneOf(StateMenu state) {
    switch (state) {
        case StateMenu::initial: return "0_SceneInitial";
        case StateMenu::storyMenu: return "SceneStoryMenu";
        case StateMenu::loadingStory: return "SceneLoadingStory";
        case StateMenu::storyBackground: return "SceneStoryBackground";
        case StateMenu::home: return "SceneHome";
        case StateMenu::loadDialogue:
        case StateMenu::playDialogue: return "SceneDialogue";
        case StateMenu::playPrologue: return "ScenePrologue";
        case StateMenu::characterGallery: return "SceneCharacterGallery";
        case StateMenu::characterAward: return "SceneCharacterAward";
        // An empty name means that the state brings no scene of its own. A level takes its scene
        // from state_param instead.
        default: return "";
    }
}

// Only roots with a canvas can be faded this way; a group is added where one is missing.
std::vector<Ref<CanvasGroup>> CanvasGroupsOf(const Scene& scene) {
    std::vector<Ref<CanvasGroup>> groups;
    for (SceneObject* root : scene.Roots())
        if (root->GetComponent<Canvas>()) groups.push_back(root->GetOrAddComponent<CanvasGroup>());
    return groups;
}

// Settings are kept as 1 for on and -1 for off; anything else was never chosen.
bool IsOn(const char* setting) {
    return G::Save().GetInteger(setting) == 1;
}
void Set(const char* setting, bool on) {
    G::Save().SetInteger(setting, on ? 1 : -1);
}

constexpr const char* UsingHD = "isUsingHD";
constexpr const char* VibrateActive = "isVibrateActive";

}  // namespace

void UIManager::Awake() {
    G::AssetBundle()->atlasUI = atlasUI;
    G::TableLocalization();  // texts are translated also in a scene that is opened alone
}

void UIManager::Init() {
    // Both settings start as on. A stored -1 passes the test and stays, so a player's choice to
    // switch one off survives the next start.
    for (const char* setting : {UsingHD, VibrateActive})
        if (std::abs(G::Save().GetInteger(setting)) != 1) Set(setting, true);

    G::Popup()->Init();
}

// ---- Menu states

void UIManager::ChangeState(StateMenu state, std::string stateParam, CanvasGroup* loadingPanel,
                            Action callback) {
    targetStateMenu = state;
    state_param = std::move(stateParam);
    this->callback = std::move(callback);
    // Stops only the change, not a scene that is loading: that has its own handle, and the new
    // change waits for it. If the stopped change had not entered its state yet, its callback is
    // already overwritten and never runs.
    change.Stop();
    change = StartRoutine(ChangeScene(true, loadingPanel));
}

void UIManager::ChangeState() {
    // The callback is left as it is: one still waiting from a stopped request runs with this
    // change.
    change.Stop();
    change = StartRoutine(ChangeScene(false, nullptr));
}

Routine UIManager::ChangeScene(bool showsOverlay, Ref<CanvasGroup> loadingPanel) {
    LoadingOverlay& overlay = G::Popup()->Overlay();
    if (showsOverlay) co_await overlay.FadeIn(loadingPanel);
    // A scene that is still on its way would arrive later and take the new one's place.
    if (loading.IsRunning()) co_await loading;

    // Has to be read before EnterTargetState overwrites it, for the way back in StayIn.
    StateMenu former = currentStateMenu;
    EnterTargetState();
    RaiseStateChanged();

    // This time it is the scene that EnterTargetState has started, if it needed one.
    if (loading.IsRunning()) co_await loading;
    // LoadSceneAsync activates only a scene that was found, so another name here means that the
    // loading failed.
    if (!currentScene.empty() && Scenes::Active()->Name() != currentScene) StayIn(former);
    // Also without showsOverlay, since a change that this one stopped may have left the overlay
    // up.
    overlay.HideLoading();
}

void UIManager::EnterTargetState() {
    bool isLevel = targetStateMenu == StateMenu::CoreGameEngine;
    currentScene = isLevel ? state_param : SceneOf(targetStateMenu);
    if (targetStateMenu == StateMenu::loadDialogue) TakeCurrentChapter();
    CDebug::Log("UI Manager change state ", EnumName(targetStateMenu));
    currentStateMenu = targetStateMenu;
    // Another dialogue finds a fresh stage: notices that lead to one may open over a dialogue, too.
    bool isThere = Scenes::Active()->Name() == currentScene && targetStateMenu != StateMenu::loadDialogue;
    // Nothing is loaded when the scene is there already: playDialogue after loadDialogue stays in
    // the same SceneDialogue.
    if (!currentScene.empty() && !isThere) loading = StartRoutine(LoadSceneAsync(currentScene, isLevel));
}

void UIManager::RaiseStateChanged() {
    // The member is emptied before the call, so a new request made inside the callback keeps the
    // callback it sets.
    std::exchange(callback, {})();
    if (!OnChangeStateFinished.HasSubscribers()) return;
    CDebug::Log("UI Manager OnChangeStateFinished ", EnumName(currentStateMenu));
    OnChangeStateFinished.Raise(currentStateMenu);
}

// There is no such scene: the player stays where they are, and so does the state.
void UIManager::StayIn(StateMenu former) {
    currentScene = Scenes::Active()->Name();
    currentStateMenu = targetStateMenu = former;
    // The subscribers have already been told of the state that failed, so they need to hear of the
    // former one again.
    OnChangeStateFinished.Raise(former);
}

Routine UIManager::LoadSceneAsync(std::string sceneName, bool additive) {
    auto load = Scenes::Load(sceneName, additive ? LoadMode::Add : LoadMode::Replace);
    while (!load->IsDone()) co_await NextFrame();
    if (!load->scene) co_return;
    Scenes::SetActive(sceneName);

    // A frame has no time to draw a background. While nobody sees the scene it stays faded out, and other
    // threads draw its pictures.
    std::vector<Ref<CanvasGroup>> hidden;
    // Levels, and changes without an overlay, are seen at once and are not held back.
    if (!additive && G::Popup()->Overlay().IsShown()) hidden = CanvasGroupsOf(*load->scene);
    for (const Ref<CanvasGroup>& group : hidden) group->alpha = 0;
    // At least one frame passes in any case; with hidden groups it goes on until the renderer has
    // finished preparing.
    do co_await NextFrame();
    while (!hidden.empty() && Renderer::IsPreparing());
    // A group can vanish during the wait, so each one is checked before it is shown again.
    for (const Ref<CanvasGroup>& group : hidden)
        if (group) group->alpha = 1;
}

bool UIManager::IsBlocked() const {
    return G::Tutorial().isTutorialRunning();
}

// ---- Settings of the player

bool UIManager::isUsingHD() const {
    return IsOn(UsingHD);
}
void UIManager::isUsingHD(bool value) {
    Set(UsingHD, value);
}

void UIManager::SetGraphic_HD(bool value) {
    // An unchanged value must not set off another round of refreshing pictures.
    if (value == isUsingHD()) return;
    isUsingHD(value);
    StartRoutine(LoadAllAtlas(currentStoryID()));
}

bool UIManager::isVibrateActive() const {
    return IsOn(VibrateActive);
}
void UIManager::isVibrateActive(bool value) {
    Set(VibrateActive, value);
}

// ---- Pictures

std::shared_ptr<Sprite> UIManager::GetSpriteCurrency(CurrencyType type) const {
    return G::AssetBundle()->GetSprite(Currency::Of(type).icon);
}

// Rewards without a currency of their own are named here, and the rest take the icon of their
// currency. Booster and Energy share one.
static const char* IconOf(RewardType type) {
    switch (type) {
        case RewardType::Exp: return "icon_collectible_xp";
        case RewardType::TimeTravel: return "item_time_travel";
        case RewardType::Booster:
        case RewardType::Energy: return "button_ability_energy";
        default: return Currency::Of(Currency::OfReward(type)).icon;
    }
}

std::shared_ptr<Sprite> UIManager::GetSpriteReward(RewardType type) const {
    return G::AssetBundle()->GetSprite(IconOf(type));
}

Routine UIManager::LoadAllAtlas(int) {
    CDebug::Log("UIManager UpdateAsset start");
    OnLoadAllAtlasFinished.Raise();
    co_await EndOfFrame();
    CDebug::Log("UIManager UpdateAsset finish");
}

// ---- For all screens

void UIManager::ResetGame() {
    if (gameHiddenObject) gameHiddenObject->ResetGame();
}

void UIManager::ShowGameItemBundle(GameItemBundle* bundle) {
    if (!bundle || bundle->completed() || !bundle->isMeetRequirement) return;
    // Only a stored 1 keeps the offer away; any other number lets it through.
    if (G::Save().GetInteger("disable_game_item_bundle_panel_") == 1) return;

    UIPanelGameItemBundle* panel = G::Popup()->panelGameItemBundle();
    if (panel && !panel->isDisplayedOnce) panel->Show(bundle);
}

void UIManager::OpenURL(std::string url) {
    // Links are passed with "#" in place of dots: "a#b" opens as "a.b". A link that needs a real
    // "#" cannot be given here.
    std::replace(url.begin(), url.end(), '#', '.');
    Device::OpenLink(url);
}

void UIManager::RearrangeChildToTop(SceneObject* child) {
    child->SetAsLastSibling();
}

Vector3 UIManager::GetScreenPointFromRectTransform(const SceneObject* rect) const {
    Canvas* canvas = Canvas::Of(rect);
    if (!canvas) {
        CDebug::LogError("Canvas not found! Check object [", rect->name, "]");
        return {};
    }
    // Going through Vector2 drops the depth, as only the place on the screen counts.
    return Vector2(ScreenPoint::FromWorld(canvas->EventCamera(), rect->Position()));
}

Vector3 UIManager::GetLocalPointFromScreenPoint(const Canvas* canvas, Vector2 screenPoint,
                                                const SceneObject* container) const {
    Vector2 local;
    // The result is relative to the container, or to the canvas itself when none is given.
    ScreenPoint::ToLocal(container ? container : canvas->object, screenPoint, canvas->EventCamera(), local);
    return local;
}

Vector3 UIManager::GetWorldPointFromScreenPoint(const Canvas* canvas, Vector2 screenPoint) const {
    Vector3 world;
    ScreenPoint::ToWorld(canvas->object, screenPoint, canvas->EventCamera(), world);
    return world;
}
