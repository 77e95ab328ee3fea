/*
 * Lists the episodes of the current story and shows one of them large, with buttons to open or
 * unlock it. Choosing an episode also stores it as the UI manager's currentEpisodeID, which the
 * chapter panel reads afterwards. UpdateEpisodeOverview() sets `episode` and has to run before
 * UpdateLocalization(), whose text depends on it.
 */
#include "story/screens/UIPanelEpisodes.h"

#include "accounts/TrackingManager.h"
#include "menus/UIManager.h"
#include "platform/text/Format.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPanelEpisodes)

void UIPanelEpisodes::Awake() {
    Super::Awake();
    pool.Init("Button Episode", buttonEpisode, containerEpisode, 1);
    buttonClose->OnClick += {this, &UIPanelEpisodes::ButtonPressedClose};
    buttonChapters->OnClick += {this, &UIPanelEpisodes::ButtonPressedChapters};
    buttonUnlock->OnClick += {this, &UIPanelEpisodes::ButtonPressedUnlockEpisode};
}

void UIPanelEpisodes::Show() {
    CDebug::Log("UIPanelEpisode Show");
    G::UI()->UpdateAndroidBackButton({this, &UIPanelEpisodes::ButtonPressedClose});
    Super::Show();
    UpdateUI();
    UpdateLocalization();
}

// ---- The episodes

void UIPanelEpisodes::UpdateUI() {
    UpdateEpisodeList();
    UpdateEpisodeOverview(G::Episode().GetCurrentEpisode());
}

void UIPanelEpisodes::UpdateEpisodeList() {
    pool.KillAll();
    const Story* story = G::Story().GetCurrentStory();
    episodes = story ? story->Episodes() : std::vector<Episode*>();
    for (int i = 0; i < int(episodes.size()); ++i) {
        ButtonText* button = pool.GetNewObject();
        button->Show();
        // The ID is the index into `episodes`, not the episode's own ID, so list and buttons must
        // be rebuilt together. Labels count from one: index 0 is shown as episode 1.
        button->ID = i;
        G::TableLocalization()->SetStringFormat(button->text,
                                                {"String-UI-Main", "UIPanelEpisodes_Episode", {i + 1}});
        button->SetHandler({this, &UIPanelEpisodes::OnButtonEpisodePressed});
    }
}

void UIPanelEpisodes::OnButtonEpisodePressed(ButtonText* button) {
    if (!AcceptsInput()) return;
    UpdateEpisodeOverview(episodes[size_t(button->ID)]);
    UpdateLocalization();
    G::Tracking()->DoTrack("UIEpisodeSelected", {{"EpisodeId", episode->ID()}});
}

// ---- The one that is shown large

void UIPanelEpisodes::UpdateEpisodeOverview(Episode* shown) {
    // With no episode the panel keeps what it showed before, and currentEpisodeID stays as it is.
    if (!shown) return CDebug::LogNotice("[UIPanelEpisodes].No episode to show");
    episode = shown;
    G::UI()->currentEpisodeID = episode->ID();
    textTitle->SetText(episode->Name());
    // An episode that is not available passes an empty name, which clears the picture and hides
    // the spinner.
    FetchPicture(imagePreview, episode->IsAvailable() ? episode->ImageName() : "", iconLoading, "", 0_s);
    UpdateButtons();
}

// They lead to its chapters, or unlock it for a price.
void UIPanelEpisodes::UpdateButtons() {
    // An unlocked episode shows the chapters button, and one that can be unlocked shows its price.
    // One that is available but neither open nor for sale shows the locked text. One that is not
    // available keeps the chapters button visible but disabled, as it carries the "coming soon"
    // text.
    bool isOpen = episode->IsAvailable() && episode->Unlocked();
    bool isForSale = episode->IsAvailable() && G::Episode().Unlockable(episode);
    panelLock->SetActive(!isOpen);
    buttonChapters->object->SetActive(isOpen || !episode->IsAvailable());
    buttonChapters->interactable = isOpen;
    buttonUnlock->object->SetActive(isForSale);
    textLocked->object->SetActive(episode->IsAvailable() && !isOpen && !isForSale);
    if (!isForSale) return;
    // An episode for sale without a key price shows 0.
    const Price* price = episode->GetPrice(CurrencyType::Key);
    textPrice->SetText(FormatNumber(price ? price->Value : 0, "n0"));
    imageCurrency->sprite = G::UI()->GetSpriteCurrency(CurrencyType::Key);
}

void UIPanelEpisodes::UpdateLocalization() {
    textUnlock->SetText("UIPanelEpisodes_UnlockEpisode");
    // Before any episode is chosen the usual label is used.
    bool isAvailable = !episode || episode->IsAvailable();
    textChapters->SetText(isAvailable ? "UIPanelEpisodes_ButtonSeeAllChapters" : "Story_Update_ComingSoon");
}

// ---- Its buttons

bool UIPanelEpisodes::AcceptsInput() const {
    return !G::UI()->IsBlocked() && !isAnimating;
}

void UIPanelEpisodes::ButtonPressedChapters() {
    if (!AcceptsInput()) return;
    // Remembered for the chapter panel, so that its Close leads back here.
    isFromEpisode() = true;
    GotoPanel(PanelMenuType::chapter);
}

void UIPanelEpisodes::ButtonPressedUnlockEpisode() {
    // The buttons change only when the unlock succeeded. The picture needs no update, as it
    // depends on availability and not on the unlock.
    if (AcceptsInput() && G::Episode().UnlockEpisode(episode, CurrencyType::Key, false)) UpdateButtons();
}

void UIPanelEpisodes::ButtonPressedClose() {
    if (!AcceptsInput()) return;
    isFromEpisode() = false;
    GotoPanel(PanelMenuType::main);
}
