/*
 * Leads the player through pages of characters and then a page of rewards, with the next button
 * driving each step. Show fills two queues, ShowFinish puts up the first page, and later presses
 * take further characters, then the rewards, then close the popup. Cards and reward items have
 * separate pools but one parent, so the cards are cleared before the rewards are laid out. The
 * reveal routine also acts as a lock, since the next button does nothing while it runs.
 */
#include "characters/portraits/UIPopupUnlockedChar.h"

#include "accounts/ThirdPartyManager.h"
#include "characters/Character.h"
#include "menus/UIManager.h"
#include "story/managers/ChapterManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupUnlockedChar)

static constexpr size_t CharactersOnPage = 5;

void UIPopupUnlockedChar::DescribeMethods(MethodList& list) {
    list.Add("Show", With<std::vector<Ref<Character>>, int, std::vector<std::shared_ptr<Reward>>>(
                         &UIPopupUnlockedChar::Show));
}

void UIPopupUnlockedChar::Awake() {
    Super::Awake();
    charPool.Init("char_item", charPrefab, charItemParent);
    rewardPool.Init("reward_item", rewardItemPrefab, charItemParent);
    nextBtn->OnClick += {this, &UIPopupUnlockedChar::ClickNextBtn};
    shareBtn->OnClick += {this, &UIPopupUnlockedChar::ClickShareBtn};
}

void UIPopupUnlockedChar::Show(std::vector<Ref<Character>> characters, int chapterId,
                               std::vector<std::shared_ptr<Reward>> rewards) {
    // A routine left from an earlier opening would go on scaling items that are cleared below.
    reveal.Stop();
    charactersLeft = std::move(characters);
    // ShowCharacters dereferences each entry, and the number in the description must match the
    // cards.
    std::erase(charactersLeft, nullptr);
    rewardsLeft = std::move(rewards);
    areRewardsShown = false;
    // Its item would stay hidden.
    std::erase_if(rewardsLeft, [](const auto& reward) { return reward->Type == RewardType::Exp; });
    const Chapter* chapter = G::Chapter().GetChapter(chapterId);
    int number = chapter ? G::UI()->GetChapterNumber(*chapter) : chapterId;
    auto write = [](Text* text, const char* key, int value) {
        G::TableLocalization()->SetStringFormat(text, {"String-Portraits", key, {value}});
    };
    write(title, "UIPopupUnlockedChar_Title", number);
    // Read before a page is taken, so this is the total: 12 characters are announced as 12 and
    // then appear as 5, 5 and 2.
    write(description, "UIPopupUnlockedChar_Desc", int(charactersLeft.size()));
    charPool.KillAll();
    rewardPool.KillAll();
    UIPopup::Show();
}

bool UIPopupUnlockedChar::ShowFinish() {
    if (!Super::ShowFinish()) return false;
    ShowCharacters();
    return true;
}

void UIPopupUnlockedChar::ClickNextBtn() {
    if (!AcceptsInput() || reveal.IsRunning()) return;
    if (!charactersLeft.empty()) return ShowCharacters();
    // The exchange returns the old flag while setting it: the first press after the last page of
    // characters shows the rewards, the second falls through to Hide.
    if (!std::exchange(areRewardsShown, true)) return ShowRewards();
    Hide();
}

void UIPopupUnlockedChar::ShowCharacters() {
    charPool.KillAll();
    std::vector<Ref<SceneObject>> cards;
    size_t count = std::min(charactersLeft.size(), CharactersOnPage);
    for (size_t i = 0; i < count; ++i) {
        CharacterItem* card = charPool.GetNewObject();
        card->object->SetActive(true);
        card->Init(*charactersLeft[i]);
        cards.push_back(card->object);
    }
    charactersLeft.erase(charactersLeft.begin(), charactersLeft.begin() + int(count));
    Reveal(std::move(cards));
}

void UIPopupUnlockedChar::ShowRewards() {
    charPool.KillAll();
    description->SetText("UIPopupUnlockedChar_RewardDesc");
    std::vector<Ref<SceneObject>> items;
    for (const std::shared_ptr<Reward>& reward : rewardsLeft) {
        RewardItem* item = rewardPool.GetNewObject();
        item->InitWithReward(reward, true);
        items.push_back(item->object);
    }
    Reveal(std::move(items));
}

// All take their places first, so that none moves aside for the next.
void UIPopupUnlockedChar::Reveal(std::vector<Ref<SceneObject>> items) {
    for (const Ref<SceneObject>& item : items) item->SetLocalScale({0, 0, 1});
    reveal = StartRoutine(RevealOneByOne(std::move(items)));
}

// The list is taken by value because the routine outlives the call that started it. Items grow one
// after another, so five cards take about 1.5 seconds.
Routine UIPopupUnlockedChar::RevealOneByOne(std::vector<Ref<SceneObject>> items) {
    for (const Ref<SceneObject>& item : items) co_await ScaleTo(item, 1, 0.3_s).SetEase(Ease::InOutExpo);
    rewardPool.Iterate([](RewardItem& item) { item.AnimateScore(); }, true);
}

void UIPopupUnlockedChar::ClickShareBtn() {
    if (AcceptsInput()) G::ThirdParty()->ShareSocial.ShareGameScreenshot("UnlockedCharacters");
}

bool UIPopupUnlockedChar::HideStart() {
    if (!Super::HideStart()) return false;
    // Stopped before the scores are, or the routine could still reach its end and start them
    // again.
    reveal.Stop();
    rewardPool.Iterate([](RewardItem& item) { item.KillAnimateScore(); }, true);
    return true;
}
