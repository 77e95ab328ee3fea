/*
 * Lists the shards of the current chapter as a row of cards and offers the uncollected ones for
 * sale one at a time. Show needs a current chapter; it fills the titles and hands over to
 * ShowShards, which fits the row to the number of rows found and then sets the buy buttons. A
 * purchase on a card comes back through OnBought and moves the offer along. The currency text
 * follows its event only while the popup is enabled.
 */
#include "story/screens/UIPopupChapterShards.h"

#include <algorithm>
#include <utility>

#include "backend/GameDBEngine.h"
#include "characters/CharacterManager.h"
#include "core/records/db/GameDB.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/text/Format.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(UIPopupChapterShards)

void UIPopupChapterShards::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Action>(&UIPopupChapterShards::Show), "callback");
}

void UIPopupChapterShards::Awake() {
    Super::Awake();
    vivuzivShopButton->OnClick += {this, &UIPopupChapterShards::OnClickVivuzivButton};
    for (ChapterShardItem* item : chapterShards)
        item->OnBought += {this, &UIPopupChapterShards::UpdateBuyable};
}

void UIPopupChapterShards::OnEnable() {
    G::Currency().OnCurrencyChanged += {this, &UIPopupChapterShards::UpdateVivuziv};
    // Changes made while the popup was disabled raised no call here, so the amount is read afresh.
    UpdateVivuziv();
}

void UIPopupChapterShards::OnDisable() {
    G::Currency().OnCurrencyChanged -= {this, &UIPopupChapterShards::UpdateVivuziv};
}

void UIPopupChapterShards::Show(Action onHidden) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Without a chapter nothing opens, and onHidden is neither kept nor called.
    if (!chapter) return CDebug::LogNotice("[UIPopupChapterShards].No current chapter");
    if (onHidden) callback = std::move(onHidden);
    UIPopup::Show();

    const Character* commander = G::Character().GetCharacter(chapter->DefaultCommanderId());
    // The names of things, the same in every language.
    textTitle->SetText((commander ? commander->FirstName() : "") + " Shards");
    textChapter->SetText("CHAPTER " + ToString(G::UI()->GetChapterNumber(*chapter)));
    ShowShards(*chapter);
}

void UIPopupChapterShards::ShowShards(const Chapter& chapter) {
    auto shards = FindRows(G::GameDB().DB->Shards, &ShardDB::ChapterId, chapter.ID());
    // Up to four cards stand 150 apart, five 125, more 50.
    float spacing = shards.size() < 5 ? 150 : shards.size() == 5 ? 125 : 50;
    layoutGroup->SetSpacing(spacing);
    textNone->object->SetActive(shards.empty());
    // Three cards give 1170 and four 1500; two or fewer stay at 1000, five or more at 1560.
    frame->SetWidth(std::clamp(330 * float(shards.size()) + 180, 1000.f, 1560.f));
    for (size_t i = 0; i < chapterShards.size(); ++i) {
        chapterShards[i]->object->SetActive(i < shards.size());
        // Rows beyond the number of card slots are not shown.
        if (i >= shards.size()) continue;
        chapterShards[i]->Init(shards[i]);
        chapterShards[i]->card->SetWidth(chapterShards[i]->object->Size().x + spacing - 20);
    }
    UpdateBuyable();
}

void UIPopupChapterShards::UpdateBuyable() {
    bool isNext = true;
    for (const ChapterShardItem* item : chapterShards) {
        // Slots without a row keep no part in the order.
        if (!item->object->IsActiveSelf()) continue;
        item->buyButton->object->SetActive(isNext && !item->IsCollected());
        // With the first collected and the next two not, the second gets the button and the third
        // waits.
        isNext &= item->IsCollected();
    }
}

void UIPopupChapterShards::UpdateVivuziv() {
    textVivuziv->SetText(FormatNumber(G::Player().VivUziv(), "n0"));
}

void UIPopupChapterShards::OnClickVivuzivButton() {
    if (UIStatus* status = G::StatusBar()) status->ShowVivuzivShop(object->Parent());
}

void UIPopupChapterShards::HideFinish() {
    Super::HideFinish();
    // The member is emptied before the call, so a callback that opens the popup again can store a
    // new one.
    std::exchange(callback, {})();
}
