/*
 * The way in for whoever wants something shown over the game. Notices go as requests to the queue,
 * which shares this object with the overlay and SystemNotices. The menu, the reward timer, the
 * tutorial and the offer panel are made from their templates on first demand and then reused,
 * through Prepare.
 */
#include "menus/popups/UIPopupManager.h"

#include "accounts/settings/UIPanelSettingNew.h"
#include "economy/shop/UIPanelGameItemBundle.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/UnlimitedRewardTimer.h"
#include "menus/popups/SystemNotices.h"
#include "menus/tutorial/TutorialManager.h"
#include "menus/tutorial/UIPopupTutorial.h"

REGISTER_CLASS(UIPopupManager)

UIPopupManager* G::Popup() {
    return UIPopupManager::Instance();
}

PopupQueue& UIPopupManager::Queue() {
    return *GetComponent<PopupQueue>();
}

LoadingOverlay& UIPopupManager::Overlay() {
    return *GetComponent<LoadingOverlay>();
}

void UIPopupManager::Init() {
    // A second call would subscribe the queue and the notices twice.
    if (std::exchange(_isInitialized, true)) return;
    G::UI()->OnChangeStateFinished += {&Queue(), &PopupQueue::OnChangeStateFinished};
    GetComponent<SystemNotices>()->Init();
    CDebug::Log("[UIPopupManager].Init");
}

void UIPopupManager::AddPopup(PopupData data) {
    CDebug::Log("[UIPopupManager] add popup ", data.Id);
    // Thrown at the caller, since ShowPopup would drop such a request without a word.
    if (data.type == PopupType::None) throw std::invalid_argument("Popup type cannot be none!");

    CDebug::Log("Popup '", data.Id, "' added...");
    ShowPopup(std::move(data));
}

void UIPopupManager::ShowPopup(PopupData data) {
    bool isNotice = data.type == PopupType::Notification || data.type == PopupType::Confirmation;
    // The data becomes the single argument, which selects UIPopupConfirmation's Show(PopupData).
    if (isNotice) AddToPriorityPopup("UIPopupConfirmation", {}, {std::move(data)});
}

// ---- Over everything

// False when there is no template for it. One that went with its scene is made again.
template <class T>
static bool Prepare(Ref<T>& instance, SceneObject* source, SceneObject* parent) {
    if (instance) return true;
    if (!source) {
        CDebug::LogError("[UIPopupManager].There is no ", T::StaticClass().name);
        return false;
    }
    // T has to sit on the root of the template, as only that object is asked for it.
    instance = Instantiate(source, parent)->template GetComponent<T>();
    return true;
}

void UIPopupManager::ShowFloatingMainMenu() {
    // Asked before Prepare fills the reference. Only a new menu gets its place among the siblings;
    // Init and Show run each time.
    bool isNew = !floatingMainMenu;
    if (!Prepare(floatingMainMenu, G::UI()->prefabPanelFloatingMainMenu, canvasUI()->object)) return;
    if (isNew) floatingMainMenu->object->SetSiblingIndex(1);
    floatingMainMenu->Init();
    floatingMainMenu->object->SetActive(true);
    floatingMainMenu->Show();
}

void UIPopupManager::ShowUnlimitedRewardTimer(SceneObject* container) {
    // Without a container a timer can be shown again but not made.
    if (!_unlimitedRewardTimer && !container) return;  // the home page makes it
    if (!Prepare(_unlimitedRewardTimer, G::UI()->prefabUnlimitedRewardTimer, container)) return;
    _unlimitedRewardTimer->Show(container);
    _unlimitedRewardTimer->object->SetAsLastSibling();
}

void UIPopupManager::ShowTutorial(TutorialType type, std::vector<SceneObject*> arrowPlacements,
                                  Action onCloseTutorial) {
    // No tutorial will come to call it, so it is called right here and the caller's flow goes on.
    if (!G::Tutorial().isTutorialEnabled() || !G::Tutorial().CheckTutorialIsAvailable(type))
        return onCloseTutorial();
    if (!PrepareTutorial()) return;
    popupTutorial->Show(type, arrowPlacements, onCloseTutorial, TutorialDialoguePosition::Middle);
}

void UIPopupManager::ShowTutorialWithData(std::shared_ptr<TutorialData> tutorialData) {
    if (PrepareTutorial()) popupTutorial->Show(std::move(tutorialData));
}

bool UIPopupManager::PrepareTutorial() {
    bool isNew = !popupTutorial;
    if (!Prepare(popupTutorial, G::UI()->prefabPopupTutorial, canvasUI()->object)) return false;
    // A new instance stays hidden until its Show has content for it.
    if (isNew) popupTutorial->object->SetActive(false);
    // Repeated on each call, as siblings added since then would otherwise come after it.
    popupTutorial->object->SetAsLastSibling();
    return true;
}

void UIPopupManager::ShowAccountPage() {
    UIStatus* status = G::StatusBar();
    if (!status) return;
    // The settings have to be opened first: the account page belongs to their panel.
    status->UI_PressedSetting();
    status->GetUIPanelSetting()->OpenAccountPage();
}

UIPanelGameItemBundle* UIPopupManager::panelGameItemBundle() {
    // One that exists comes back as it is, open or not, while a new one starts hidden. Without a
    // template the result is null.
    if (_panelGameItemBundle) return _panelGameItemBundle;
    if (!Prepare(_panelGameItemBundle, G::UI()->prefabPanelGameItemBundle, canvasUI()->object))
        return nullptr;
    _panelGameItemBundle->object->SetActive(false);
    return _panelGameItemBundle;
}

bool UIPopupManager::IsOfferOpen() const {
    // Looks at the field and not at panelGameItemBundle(), so that asking does not create the
    // panel.
    return _panelGameItemBundle && _panelGameItemBundle->object->IsActive();
}
