/*
 * Shows one shard in one of three states, not collected, collected, or played, and lets the player
 * buy or play it. Init() binds the row and fills in what stays the same, while UpdateState() reads
 * the save again and switches the visible parts. Both a purchase and a won level end up as
 * Collected in the shard's save, so the state is derived from there and not kept in the item.
 * Buying passes through a confirmation, and playing through a possible warning, before the
 * callbacks here do the work.
 */
#include "story/screens/ChapterShardItem.h"

#include "backend/AssetBundleManager.h"
#include "core/records/save/UserData.h"
#include "economy/player/CurrencyBalance.h"
#include "economy/player/PlayerManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/object/Template.h"
#include "platform/text/ParseNumber.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/ShardTutorials.h"
#include "story/screens/UIPopupChapterMenuSwitch.h"
#include "story/screens/UIPopupChapterShards.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(ChapterShardItem)

void ChapterShardItem::Awake() {
    playButton->OnClick += {this, &ChapterShardItem::OnClickPlayButton};
    replayButton->OnClick += {this, &ChapterShardItem::OnClickPlayButton};
    buyButton->OnClick += {this, &ChapterShardItem::OnclickBuyButton};
}

// The visual is a separate instance, so hiding the item does not remove it. UpdateState() makes a
// new one when it is needed again.
void ChapterShardItem::OnDisable() {
    if (shardItem) shardItem->object->Destroy();
}

ShardSave& ChapterShardItem::Save() const {
    return *G::Data().UserData->GetShardSave(shard->Id);
}

// Six shards of a chapter turn up by themselves, as its levels are won. 0: this one does not.
static int LevelOf(const ShardDB& shard) {
    // The number is read from the two digits behind the last dash. A name ending in "-03" gives 3,
    // which means level 15 in the first chapter and level 30 in any other. Endings of another
    // length, unreadable ones and numbers outside 1 to 6 give 0.
    std::string digits = shard.FileName.substr(shard.FileName.rfind('-') + 1);
    int number = digits.size() == 2 ? ParseInt(digits).value_or(0) : 0;
    if (number < 1 || number > 6) return 0;
    return number * (shard.ChapterId == ChapterManager::ChapterOneID ? 5 : 10);
}

// Asking also writes: once the latest level has reached the shard's level, Collected is set in the
// save and stays set. A shard with level 0 can only be collected by other means, such as buying.
bool ChapterShardItem::IsFound(const ShardDB& shard) {
    ShardSave& save = *G::Data().UserData->GetShardSave(shard.Id);
    int level = LevelOf(shard);
    if (level > 0 && G::Data().UserData->GetLatestLevel(shard.ChapterId)->Level >= level)
        save.Collected = true;
    return save.Collected;
}

void ChapterShardItem::Init(std::shared_ptr<const ShardDB> row) {
    shard = std::move(row);
    int level = LevelOf(*shard);
    for (Text* text : {levelText.Get(), orText.Get()}) text->object->SetActive(level > 0);
    G::TableLocalization()->SetStringFormat(levelText, {"String-UI-Main", "Level {0}", {level}});
    for (Image* image : shardImages) image->sprite = G::AssetBundle()->GetSprite(shard->ImageName);
    for (Button* button : {playButton.Get(), replayButton.Get()}) button->interactable = shard->IsEnabled;
    buyPriceText->SetText(ToString(shard->VivuzivPrice));
    const SubChapter* story = G::Chapter().FindFile(shard->FileName);
    nameText->SetText(story ? story->Name() : "");
    UpdateState();
}

void ChapterShardItem::UpdateState() {
    bool isCollected = IsCollected(), isPlayed = Save().Played;
    shardNotCollectedGO->SetActive(!isCollected);
    shardCollectedNotPlayedGO->SetActive(isCollected && !isPlayed);
    shardCollectedAndPlayedGO->SetActive(isCollected && isPlayed);
    // The visual has to exist and be initialised before GetTexture() is asked below, as both
    // pictures show what it renders.
    if (!shardItem) shardItem = Instantiate(visual);  // also when it went with its scene
    shardItem->object->SetActive(isCollected);
    if (!isCollected) return;
    shardItem->Init(isPlayed ? ShardItem::ShardState::Played : ShardItem::ShardState::Normal);
    play->texture = played->texture = shardItem->GetTexture();
}

// ---- Buying

void ChapterShardItem::OnclickBuyButton() {
    if (!CanPay(CurrencyType::Vivuziv, shard->VivuzivPrice)) return;
    G::Popup()->ShowConfirmationBuyItem("Shard", shard->VivuzivPrice, CurrencyType::Vivuziv,
                                        {this, &ChapterShardItem::ProceedBuy});
}

// The confirmation may have been shown twice, or have waited while the money went elsewhere.
void ChapterShardItem::ProceedBuy() {
    if (IsCollected()) return;
    if (!CanPay(CurrencyType::Vivuziv, shard->VivuzivPrice)) return;
    Save().Collected = true;
    G::Player().AddCurrencyValue(CurrencyType::Vivuziv, -shard->VivuzivPrice);
    // Payment and save are done by now. Only the display, the event and the tutorial are skipped
    // for a closed popup.
    if (!object->IsActive()) return;  // the popup was closed behind the confirmation
    UpdateState();
    OnBought();
    ExplainShards(0.75_s);
}

// ---- Playing

void ChapterShardItem::OnClickPlayButton() {
    PlayShardAfterWarning({this, &ChapterShardItem::PlayShardChapter});
}

// The item must lie inside a UIPopupChapterShards, which is used without a check. Its
// AcceptsInput() stops a second tap while it is closing. The chapter menu is hidden too if it is
// open, before the status bar starts the shard.
void ChapterShardItem::PlayShardChapter() {
    auto popup = object->GetComponentInParents<UIPopupChapterShards>();
    if (!popup->AcceptsInput()) return;
    popup->Hide();
    if (auto chapter = G::Popup()->Popup<UIPopupChapterMenuSwitch>()) chapter->DoHide(true);
    if (UIStatus* status = G::StatusBar()) status->StartShard(shard->FileName);
}
