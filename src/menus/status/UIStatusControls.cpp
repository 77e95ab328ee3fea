/*
 * Routes the presses of the status bar through one table: BindControls hooks each entry's button
 * to Press, which drops presses while the UI is blocked or the menu is hiding, and hands the
 * action on as a callback. The inventory, the shops and the jukebox first make room through
 * LeavePanels, which notes the next panel and cancels a pending opening. The gem shop and the
 * jukebox then open from a coroutine that waits until the closing panels are gone. These steps
 * share currentPanelType and opening.
 */
#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "audio/SoundManager.h"
#include "audio/jukebox/UIPanelMusicJukeBox.h"
#include "characters/CharExpression.h"
#include "characters/inventory/UIPanelInventory.h"
#include "characters/portraits/PreviewAvatarExpression.h"
#include "core/engine/CDebug.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialData.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/UITimeTravel.h"

// What the buttons of the status bar do, and the panels that they open.

struct UIStatus::Control {
    Ref<Button> UIStatus::*button;
    TutorialType tutorial;  // comes first, once
    void (UIStatus::*action)();
    // Press reads the first character, so this may be empty but not null. An empty one sends
    // nothing.
    const char* event = "";
};

using enum TutorialType;

// Press looks an entry up by its button and takes the first match, so a button should stand here
// only once.
const UIStatus::Control UIStatus::controls[] = {
    // button                        tutorial                 action                          event
    {&UIStatus::avatarButton, TutorialMain_PreAvatar, &UIStatus::OpenInventory, "PlayerInfoTapped"},
    {&UIStatus::expButton, TutorialMain_PreXP, &UIStatus::OpenShop<RewardType::Exp>, "XpStatusTapped"},
    {&UIStatus::keyButton, TutorialMain_PreKey, &UIStatus::OpenShop<RewardType::Key>, "KeyInfoTapped"},
    {&UIStatus::platinumKeyButton, None, &UIStatus::OpenShop<RewardType::PlatinumKey>, "KeyInfoTapped"},
    {&UIStatus::cashButton, TutorialMain_PreCash, &UIStatus::OpenShop<RewardType::Money>, "CashInfoTapped"},
    {&UIStatus::vivuzivButton, TutorialMain_PreVivuziv, &UIStatus::OpenVivuzivShop, "VivuzivInfoTapped"},
    {&UIStatus::editNameButton, None, &UIStatus::EditName},
    {&UIStatus::extraButton, None, &UIStatus::ToggleExtraMenu},
    {&UIStatus::settingButton, None, &UIStatus::OpenSetting, "SettingsTapped"},
    {&UIStatus::screenCaptureButton, None, &UIStatus::TakeScreenshot},
    {&UIStatus::musicPlayerButton, None, &UIStatus::OpenMusic},
    {&UIStatus::storyBackgroundButton, None, &UIStatus::OpenStoryBackground, "UIStoryBackgroundTapped"},
    {&UIStatus::affiliateButton, None, &UIStatus::InviteFriends},
    {&UIStatus::autoplayButton, None, &UIStatus::ToggleAutoPlay},
    {&UIStatus::homeButton, None, &UIStatus::GoHome},
    {&UIStatus::exitChapterButton, None, &UIStatus::ExitChapter},
};

void UIStatus::BindControls() {
    // The handlers keep a reference to their entry. That holds because the table is static and
    // outlives the bar.
    for (const Control& control : controls)
        (this->*control.button)->OnClick += {this, [this, &control] { Press(control); }};
    textNameInput->OnEndEdit += {this, &UIStatus::OnNameEdited};
    auto comeBack = [this] {
        // Undoes what TakeScreenshot does under the same condition. Without a dialogue the bar was
        // not hidden for the picture, so its state is left alone.
        if (UIDialogue::myInstance()) object->SetActive(true);
    };
    G::ThirdParty()->ShareSocial.OnTakeScreenshotComplete += {this, comeBack};
}

void UIStatus::Press(Ref<Button> UIStatus::*button) {
    // The button must have an entry in the table, as the result is dereferenced without a test for
    // the end.
    Press(*std::ranges::find(controls, button, &Control::button));
}

void UIStatus::Press(const Control& control) {
    UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu;
    // Without a floating menu, only the block counts. A dropped press is not tracked either.
    if (G::UI()->IsBlocked() || (menu && menu->isHidingMenu)) return;
    if (*control.event) G::Tracking()->DoTrack(control.event);
    // The action is not called from here but passed along, so that a tutorial can come before it.
    G::Popup()->ShowTutorial(control.tutorial, {}, {this, control.action});
}

// ---- Shops

// The shop for real money would lie over it.
template <RewardType page>
void UIStatus::OpenShop() {
    // LeavePanels withdraws a waiting UIPanelGameShop, so it has to run before this one is asked
    // for.
    LeavePanels(PanelType::GameShop);
    G::Popup()->ShowPanelGameShop(page);
}

// This way around Press skips the block check and the tutorial, and so has to send the event
// itself. If the shop is already open, only its parent changes, because OpenPanels then returns at
// once.
void UIStatus::ShowVivuzivShop(SceneObject* tempParent) {
    G::Tracking()->DoTrack("VivuzivInfoTapped");
    panelGameShopNew->InitHierarchy(tempParent);
    OpenPanels(PanelType::GameShop);
}

// ---- Panels

static bool IsOpen(const UIPopup* panel) {
    return panel->object->IsActive();
}

void UIStatus::OpenPanels(PanelType type) {
    bool isShop = type == PanelType::GameShop;
    // HidePanels makes no exception for the shop, so without this return an open shop would be
    // closed and opened again.
    if (isShop && IsOpen(panelGameShopNew)) return;
    LeavePanels(type);
    // Some scenes have the shop, but not the bar.
    if (isShop || type == PanelType::MusicJuke)
        opening = G::Popup()->floatingMainMenu->StartRoutine(OpenOnceFree(type));
}

// The older inventory, the shop and the jukebox take the same place.
Routine UIStatus::OpenOnceFree(PanelType type) {
    while (HidePanels(type)) co_await NextFrame();
    type == PanelType::GameShop ? panelGameShopNew->Show() : panelMusic->ShowMusicPanel();
}

// A shop that exists but is inactive counts as none: callers get null in both cases.
static UIPopup* FindOpenShop() {
    UIPopup* shop = G::Popup()->Queue().GetPopupInstance("UIPanelGameShop");
    return shop && IsOpen(shop) ? shop : nullptr;
}

// Hide refuses in the middle of a fade.
static void Close(UIPopup* panel) {
    panel->isAnimating ? panel->ForceHide() : panel->Hide();
}

// Closes what the next one would lie over. A shop that still waits for its turn would open over the next one.
void UIStatus::LeavePanels(PanelType next) {
    currentPanelType = next;
    // A panel still waiting in OpenOnceFree would otherwise appear after the one that is wanted
    // now.
    opening.Stop();
    // This only starts the closing and does not wait. OpenOnceFree calls HidePanels again each
    // frame until it returns false.
    HidePanels(next);
    G::Popup()->Queue().Withdraw("UIPanelGameShop");
    // Only the inventory makes an open real-money shop close; for the other types it stays.
    if (UIPopup* shop = FindOpenShop(); shop && next == PanelType::Inventory) Close(shop);
    if (next != PanelType::None && next != PanelType::TimeTravel)
        G::Popup()->floatingMainMenu->timeTravel->Hide();
    extraGO->SetActive(false);
    SetupChestRewards();
}

// True until they are gone.
bool UIStatus::HidePanels(PanelType next) {
    // For example, with the inventory open and the jukebox next, the first call starts closing the
    // inventory and returns true. Later calls find it closing, leave it alone and still return
    // true, until its object is inactive and the result is false.
    bool isAnyOpen = false;
    for (UIPopup* panel : std::initializer_list<UIPopup*>{panelInventory, panelGameShopNew, panelMusic}) {
        bool isNext = next == PanelType::MusicJuke && panel == panelMusic;
        // None closes nothing, and a jukebox that is wanted next may stay open. The gem shop has
        // to go even for GameShop, since OpenShop uses that type for the other shop.
        if (next == PanelType::None || isNext || !IsOpen(panel)) continue;
        if (!panel->IsClosing()) Close(panel);
        isAnyOpen = true;
    }
    return isAnyOpen;
}

// Only the story background is restored, and for it OpenPanels just clears the way without showing
// a panel.
void UIStatus::RestorePanels() {
    if (currentPanelType == PanelType::StoryBackground) OpenPanels(PanelType::StoryBackground);
}

// currentPanelType stays as it is, so RestorePanels can still tell afterwards that the story
// background was opened last.
void UIStatus::CloseAllPanels() {
    if (IsOpen(panelInventory)) panelInventory->Hide();
    panelMusic->Hide();
    if (UIPopup* shop = FindOpenShop()) shop->Hide();
    G::Popup()->floatingMainMenu->HOResult->Hide();
    G::Popup()->floatingMainMenu->timeTravel->Hide();
}

void UIStatus::Reset() {
    // Comes first, so that no waiting shop or jukebox opens after the panels were reset.
    opening.Stop();
    uiSetting->Reset();
    panelInventory->Reset();
    panelMusic->Reset();
    if (UIPopup* shop = FindOpenShop()) shop->Reset();
    extraGO->SetActive(false);
}

void UIStatus::OpenInventory() {
    LeavePanels(PanelType::Inventory);
    G::Popup()->ShowInventoryNewPanel();
}

// ---- A portrait over everything

void UIStatus::UI_PressedChangeAvatar() {
    if (CharExpression* avatar = G::Player().Avatar())
        G::Popup()->ShowCharacterCustomize(avatar->Character());
}

void UIStatus::PreviewAvatarExpression(std::shared_ptr<Sprite> sprite) {
    previewAvatar->Show(std::move(sprite));
}

void UIStatus::HidePreviewAvatar() {
    if (previewAvatar->object->IsActive()) previewAvatar->Hide();
}

// ---- The small menu

void UIStatus::ToggleExtraMenu() {
    G::Popup()->Queue().Withdraw("UIPanelGameShop");  // one that still waits would cover what follows
    // The toggle goes by the menu's own flag. The explanation follows only when the menu was
    // opened, not when it was closed.
    extraGO->SetActive(!extraGO->IsActiveSelf());
    if (extraGO->IsActive()) ExplainExtraMenu();
}

void UIStatus::HideExtraMenu() {
    extraGO->SetActive(false);
    extraButton->object->SetActive(false);
}

void UIStatus::ExplainExtraMenu() {
    auto step = std::make_shared<TutorialData>(TutorialDialogue_ShowMenu, TutorialDialoguePosition::Top,
                                               TutorialBackgroundLayerType::LayerCutout, extraButton->object);
    step->ListArrow = {extraButton->object};
    step->IsEnableCloseLayer = true;
    step->IsShowCheckbox_ShowThisAgain = true;
    G::Popup()->ShowTutorialWithData(step);
}

void UIStatus::OpenSetting() {
    extraGO->SetActive(false);
    uiSetting->Show();
}

void UIStatus::OpenMusic() {
    // A second press closes the jukebox and returns before the tracking, so only openings are
    // counted. That is why its table entry has no event.
    if (IsOpen(panelMusic)) return panelMusic->Hide();
    G::Tracking()->DoTrack("MusicPlayerTapped");
    OpenPanels(PanelType::MusicJuke);
}

void UIStatus::OpenStoryBackground() {
    // Shows nothing itself: it closes the other panels and notes the type for RestorePanels. The
    // change of state at the end brings the screen.
    OpenPanels(PanelType::StoryBackground);
    // Who has just closed the shop for gems reaches this over the popup that had opened it.
    G::Popup()->Queue().HideAll();
    G::UI()->ChangeState(StateMenu::storyBackground);
}

void UIStatus::TakeScreenshot() {
    extraGO->SetActive(false);
    if (UIDialogue::myInstance()) object->SetActive(false);  // the picture shows the story alone
    G::ThirdParty()->ShareSocial.ShareGameScreenshot("Share");
}

void UIStatus::InviteFriends() {
    extraGO->SetActive(false);
    G::Popup()->ShowInviteAffiliatePopup();
}

void UIStatus::ToggleAutoPlay() {
    extraGO->SetActive(false);  // it would cover the panel
    panelDialogueAutoPlay->IsShown() ? panelDialogueAutoPlay->Hide() : panelDialogueAutoPlay->Show();
}

void UIStatus::GoHome() {
    G::UI()->ChangeState(StateMenu::home);
}

void UIStatus::ExitChapter() {
    if (UIDialogue* dialogue = UIDialogue::myInstance()) dialogue->ButtonPressedExit();
}

// ---- For controls that no layout has yet

void UIStatus::HideMenu() {
    CloseAllPanels();
    extraGO->SetActive(false);
}

void UIStatus::ShowTutorialGear() {
    if (G::UI()->currentStateMenu == StateMenu::storyMenu)
        G::Popup()->ShowTutorial(TutorialStory_Gear, {extraButton->object, extraButton->object});
}

void UIStatus::UpdateMusicButtonUI() {
    // Both icons are optional, but only this one is tested: a template that has it must have
    // musicOnGO too.
    if (!musicOffGO) return;
    musicOffGO->SetActive(G::Sound()->IsBGMMuted);
    musicOnGO->SetActive(!G::Sound()->IsBGMMuted);
}

// ---- Side stories

void UIStatus::StartShard(std::string shardFileName) {
    auto shard = G::Data().UserData->GetShardSaveByFilename(shardFileName);
    // Nothing has been changed or tracked yet when the save is missing.
    if (!shard) return CDebug::LogError("There is no side story ", shardFileName);
    G::Tracking()->DoTrackOnce("funnel__" + shardFileName + "_started");
    // The name and the flag are set before both ways out, since neither call below is given the
    // story.
    G::Chapter().subChapterFileName = shardFileName;
    shard->Played = true;
    // The loader goes on with the side story once the level is gone.
    if (G::UI()->currentStateMenu == StateMenu::CoreGameEngine)
        return G::CoreEngineLoader()->UnloadGameEngine();
    G::UI()->ChangeState(StateMenu::loadDialogue);
}
