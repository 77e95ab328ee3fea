/*
 * Shows the current chapter with its price, picture and bonus part, and starts, unlocks or buys
 * what the player presses. UpdatingUI redraws everything from the chapter and the player's
 * currencies, and runs again after a purchase. The selected items act on the page through the play
 * button's interactable flag, which ShowButtons reads back to choose its text and lock. Both the
 * chapter and its bonus part reach the dialogue through LoadDialogue.
 */
#include "story/screens/UIPopupStory.h"

#include <algorithm>

#include "accounts/TrackingManager.h"
#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/text/Format.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/ChapterOffer.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupStory)

using enum PopupStoryItemType;

void UIPopupStory::Awake() {
    Super::Awake();
    unlockButton->OnClick += {this, &UIPopupStory::OnClickUnlockButton};
    playButton->OnClick += {this, &UIPopupStory::OnClickPlayButton};
    vivuzivShopButton->OnClick += {this, &UIPopupStory::OnClickVivuzivShopButton};
    shardButton->OnClick += {this, &UIPopupStory::OnClickShardButton};
    bonusButton->OnClick += {this, &UIPopupStory::OnClickBonusButton};
    for (PopupStoryItem* item : items) {
        // The item is captured by value, so each handler knows which one was pressed after the
        // loop has ended.
        item->OnPressed += {this, [this, item] { OnClickPopupStoryItemButton(*item); }};
        item->OnAdded += {this, &UIPopupStory::UpdatingUI};
        item->OnNotEnoughCurrency += {this, &UIPopupStory::OpenGameShop};
    }
}

void UIPopupStory::Show() {
    // The texts are filled before the page appears, and the tutorial check follows once it is
    // shown.
    UpdatingUI();
    Super::Show();
    CheckTutorial();
}

void UIPopupStory::OnDisable() {
    shownPicture.clear();  // it may have failed to come
    for (PopupStoryItem* item : items) item->Select(false);
    // ShowButtons takes a disabled play button for time travel chosen alone. With the items
    // deselected, the flag must go back too, or the next opening would show that warning with
    // nothing selected.
    playButton->interactable = true;
}

// ---- What it says

void UIPopupStory::UpdatingUI() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return CDebug::LogNotice("[UIPopupStory].No current chapter");
    // Showing or refreshing the page is enough to record story mode in this chapter's save.
    chapter->Save().IsStoryModeSelected = true;

    G::TableLocalization()->SetStringFormat(
        headerText, {"String-UI-Main", "CHAPTER {0}", {G::UI()->GetChapterNumber(*chapter)}});
    descText->SetText(chapter->Name());
    keyAmountText->SetText(FormatNumber(G::Player().Key(), "n0"));
    for (PopupStoryItem* item : items) item->UpdateUI();
    ShowPicture(*chapter);
    ShowButtons(*chapter);
    ShowBonus(*chapter);
}

void UIPopupStory::ShowPicture(const Chapter& chapter) {
    // The icon is that of a shard owned by the chapter's default commander; without such a row it
    // is cleared.
    auto shard = FindRow(G::GameDB().DB->Shards, &ShardDB::Owner, chapter.DefaultCommanderId());
    shardIcon->ShowSprite(shard ? G::AssetBundle()->GetSprite(shard->ImageName) : nullptr);
    bonusChapter->SetActive(chapter.Type() == ChapterType::Bonus);
    // Every refresh comes through here, but the picture is fetched only when its name differs from
    // the last one asked for. A purchase that redraws the same chapter does not load it again.
    if (std::exchange(shownPicture, chapter.ImageName()) != chapter.ImageName())
        FetchPicture(chapterBGImage, chapter.ImageName(), iconLoading);
}

// A key opens most chapters; the others say what does.
static CurrencyType UnlockCurrency(const Chapter& chapter) {
    // A negative key price means that keys do not open this chapter; a price of 0 still counts as
    // a key price.
    return chapter.GetUnlockPrice(CurrencyType::Key) >= 0 ? CurrencyType::Key
                                                          : chapter.GetUnlockCurrencyType(0);
}

void UIPopupStory::ShowButtons(const Chapter& chapter) {
    // One of three buttons shows: coming soon for an unavailable chapter, unlock for an available
    // but locked one, play for the rest.
    bool isAvailable = chapter.IsAvailable(), isLocked = isAvailable && !chapter.Unlocked();
    // The flag is set in OnClickPopupStoryItemButton, so this must run after it has been updated
    // there.
    bool hasOnlyHourglass = isAvailable && !isLocked && !playButton->interactable;
    comingSoonButton->object->SetActive(!isAvailable);
    unlockButton->object->SetActive(isLocked);
    playButton->object->SetActive(isAvailable && !isLocked);
    buttonLock->SetActive(isLocked || hasOnlyHourglass);

    CurrencyType currency = UnlockCurrency(chapter);
    unlockPriceIcon->ShowSprite(G::UI()->GetSpriteCurrency(currency));
    // The fallback currency may have a negative price as well, which is shown as 0.
    unlockPriceText->SetText(FormatNumber(std::max(chapter.GetUnlockPrice(currency), 0.0), "n0"));
    // Its quote stands on the title page that follows.
    contentsText->SetText(hasOnlyHourglass ? "UIPopupStory_HourglassAlone" : PartNames(chapter));
    ShowKeys(isLocked && currency == CurrencyType::PlatinumKey);
}

void UIPopupStory::ShowKeys(bool isPlatinumNeeded) {
    // The two key counters replace each other: platinum keys are shown only while the chapter is
    // locked and asks for one.
    keyAmountText->object->Parent()->SetActive(!isPlatinumNeeded);
    platinumKeyAmountText->object->Parent()->SetActive(isPlatinumNeeded);
    platinumKeyAmountText->SetText(FormatNumber(G::Player().PlatinumKey(), "n0"));
    platinumKeyUseText->SetText(isPlatinumNeeded ? "UIPopupStory_OpensThisChapter"
                                                 : "UIPopupStory_OpensLevels");
}

static SubChapter* BonusOf(const Chapter& chapter) {
    // Only the first bonus part is ever offered; callers check for null.
    return ListUtil::SafeGet(chapter.BonusSubChapters, 0);
}

// Gold keys open chapters as well: nobody shall spend those for the next chapter here.
static bool LeavesKeysForNextChapter(const SubChapter& bonus) {
    if (bonus.GetUnlockCurrencyType(0) != CurrencyType::Key) return true;
    // Finds the first chapter in list order that is available, still locked and costs keys. Those
    // with a key price of 0 or below take nothing from the player's keys and are passed over.
    auto next = std::ranges::find_if(G::Chapter().Chapters, [](const auto& chapter) {
        return chapter->IsAvailable() && !chapter->Unlocked() &&
               chapter->GetUnlockPrice(CurrencyType::Key) > 0;
    });
    // If the bonus costs 3 keys and the next chapter 2, the player needs 5 before the bonus is
    // offered; with 4 it stays hidden. Without a next chapter to save for, there is no limit.
    return next == G::Chapter().Chapters.end() ||
           G::Player().Key() >= bonus.GetUnlockPrice(0) + (*next)->GetUnlockPrice(CurrencyType::Key);
}

// It takes for granted what the chapter tells, so whoever has not finished that is not offered it.
void UIPopupStory::ShowBonus(const Chapter& chapter) {
    // A locked chapter shows no bonus at all, not even one already bought.
    const SubChapter* bonus = chapter.Unlocked() ? BonusOf(chapter) : nullptr;
    bool isForSale = bonus && !bonus->Save().Unlocked;
    // These conditions hold back only the sale. A bonus that was bought stays on the page for
    // reading, whether or not the chapter is finished.
    if (isForSale && !(chapter.Completed() && LeavesKeysForNextChapter(*bonus))) bonus = nullptr;
    bonusButton->object->SetActive(bonus);
    if (!bonus) return;
    G::TableLocalization()->SetStringFormat(bonusText,
                                            {"String-UI-Popup", "UIPopupStory_Bonus", {bonus->Name()}});
    bonusPriceIcon->ShowSprite(isForSale ? G::UI()->GetSpriteCurrency(bonus->GetUnlockCurrencyType(0))
                                         : nullptr);
    bonusPriceText->SetText(isForSale ? FormatNumber(bonus->GetUnlockPrice(0), "n0") : "");
    bonusReadIcon->SetActive(!isForSale);
}

void UIPopupStory::CheckTutorial() {
    // A tutorial that is already running is not interrupted.
    if (!G::Tutorial().isTutorialEnabled() || G::Tutorial().isTutorialRunning()) return;
    const Chapter* previous = G::Chapter().GetPreviousChapter();
    // The hint is for a player who skipped ahead: it needs a previous chapter that is not
    // completed.
    if (!previous || previous->Completed()) return;
    auto step = std::make_shared<TutorialData>(TutorialType::Tutorial_MainMenu_NeedPlayPreviousChapter);
    step->IsShowCheckbox_ShowThisAgain = true;
    G::Popup()->ShowTutorialWithData(step);
}

// ---- The way into the chapter

void UIPopupStory::OnClickUnlockButton() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!Frame().AcceptsInput() || !chapter) return;
    CurrencyType currency = UnlockCurrency(*chapter);
    // Without a single key the press leads to the shop, and nothing is unlocked.
    if (currency == CurrencyType::Key && G::Player().InsufficientCurrency(currency, 1))
        return OnClickVivuzivShopButton();
    G::Chapter().UnlockChapter(chapter, currency, false);
    // Once the chapter is unlocked, the redraw replaces the unlock button with the play button.
    UpdatingUI();
}

// Also from the result of a level, which then has to go first.
static void LoadDialogue() {
    CoreEngineLoader& loader = *G::CoreEngineLoader();
    // Without an active level scene the menu changes state directly. Otherwise the target state is
    // left with the loader before the unloading begins.
    if (!loader.loaderSceneActive) return G::UI()->ChangeState(StateMenu::loadDialogue);
    loader.currentGameState = StateMenu::loadDialogue;
    loader.UnloadGameEngine();
}

void UIPopupStory::OnClickPlayButton() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!Frame().AcceptsInput() || !chapter) return;
    Frame().Hide();
    G::Tracking()->DoTrackOnce("funnel__14_start_story_clicked");
    // The chapter is started before the dialogue is loaded, so that the dialogue finds it set.
    G::Chapter().ChapterStart(chapter->ID());
    LoadDialogue();
}

void UIPopupStory::OnClickVivuzivShopButton() {
    // UpdatingUI goes along as the callback, for the key amounts and offers that a purchase may
    // change.
    G::Popup()->ShowVivuzivShopPopup({this, &UIPopupStory::UpdatingUI});
}

void UIPopupStory::OnClickShardButton() {
    G::Popup()->ShowChapterShardsPopup();
}

// By itself: the player's place in the chapter stays.
static void Read(const SubChapter& bonus) {
    // Unlike OnClickPlayButton, this sets only the file and never calls ChapterStart.
    G::Chapter().subChapterFileName = bonus.DialogueFile();
    LoadDialogue();
}

void UIPopupStory::OnClickBonusButton() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Held as a Ref because the confirmation is answered later, after this method has returned.
    Ref<SubChapter> bonus = chapter ? BonusOf(*chapter) : nullptr;
    if (!Frame().AcceptsInput() || !bonus) return;
    // The same button reads a bought bonus and sells one that is not. Buying does not open it: the
    // redraw shows the read icon, and the next press reads it.
    if (bonus->Save().Unlocked) {
        Frame().Hide();
        return Read(*bonus);
    }
    auto buy = [this, bonus] {
        if (bonus && G::Chapter().UnlockBonusSubChapter(bonus, 0, false)) UpdatingUI();
    };
    // Price and currency come from index 0, as in ShowBonus and in the purchase itself, so all
    // three agree.
    G::Popup()->ShowConfirmationBuyItem(bonus->Name(), bonus->GetUnlockPrice(0),
                                        bonus->GetUnlockCurrencyType(0), {this, buy});
}

// ---- What may be taken along: a platinum key, or a key and time travel

void UIPopupStory::OnClickPopupStoryItemButton(PopupStoryItem& pressed) {
    // Only selecting a key needs one in stock; taking back the selection is always possible.
    if (pressed.type == KEY && !pressed.IsSelected() && pressed.Amount() < 1)
        return OnClickVivuzivShopButton();
    pressed.Select(!pressed.IsSelected());
    // A platinum key excludes the others in both directions: pressing it clears them, and pressing
    // another clears it. A key and time travel leave each other alone.
    for (PopupStoryItem* item : items)
        if (item != &pressed && (item->type == PLATINUM_KEY || pressed.type == PLATINUM_KEY))
            item->Select(false);
    // Time travel alone opens no door.
    auto isSelected = [&](PopupStoryItemType type) { return items[size_t(type)]->IsSelected(); };
    // Items are looked up by their type as an index, so the list must stand in the order of
    // PopupStoryItemType. Time travel alone disables play; adding the key, or dropping time
    // travel, enables it again.
    playButton->interactable = !isSelected(TIME_TRAVEL) || isSelected(KEY);
    if (const Chapter* chapter = G::Chapter().CurrentChapter()) ShowButtons(*chapter);
}

void UIPopupStory::OpenGameShop() {
    // The page closes even when there is no status bar to open the shop.
    Frame().Hide();
    if (UIStatus* status = G::StatusBar()) status->ShowVivuzivShop();
}
