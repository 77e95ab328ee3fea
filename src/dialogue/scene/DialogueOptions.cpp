/*
 * Takes a pressed option from the check of its price to the next node, and stores choices that
 * later nodes depend on. Check nodes use what was stored to pick their way without being shown.
 * Lines about a character whom the player replaced get their tags and pictures swapped before they
 * appear. Checkpoints lead back to the same options until each was visited. Answers can come late,
 * from a popup or a fetch, so the steps that follow are tied to the place in the story where they
 * began.
 */
#include "backend/AssetBundleManager.h"
#include "characters/InventoryManager.h"
#include "core/config/IGameConfig.h"
#include "core/config/OnlineConfig.h"
#include "core/engine/CDebug.h"
#include "dialogue/panels/RewardInventoryItem.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardItem.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/base/Time.h"
#include "platform/text/ParseNumber.h"
#include "story/managers/ChapterManager.h"
#include "ui/localization/LocalizationManager.h"

// What the player chooses, and what follows from it.

// ---- An option is pressed. The panel ignores others until it hears whether this one is taken.

void UIDialogue::OnEventDialogueOptionChoosed(UIDialoguePanel& panel, int buttonIndex) {
    CDebug::Log("[UIDialogue].OnEventDialogueOptionChoosed : ", buttonIndex);
    // Such a panel offers nothing to choose, so the press goes to its cancel handler without any
    // price or record.
    if (panel._actionType == DialogueActionTypeEnum::introduceCharacter) return panel.OnPressedCancel();
    // The bypass goes straight on: nothing is paid, and the choice is not recorded through
    // ChooseChoice.
    if (G::GameConfig().IsBypassChapterChoiceValidation()) return OptionSelected(panel, buttonIndex);
    CheckChapterChoices(panel, buttonIndex);
}

void UIDialogue::CheckChapterChoices(UIDialoguePanel& panel, int buttonIndex) {
    const KD::NodeData& data = *panel.dialogueData;
    // extraData needs an entry for each option, as at() throws beyond its end. An entry that is
    // not a number means an option without a price.
    std::optional<int> number = ParseInt(data.extraData.at(size_t(buttonIndex)));
    SubChapter* part = G::Chapter().CurrentSubChapter();
    ChapterChoice* choice = part && number ? part->GetChapterChoice(*number) : nullptr;
    if (!choice) return OptionSelected(panel, buttonIndex);

    std::string key = G::Chapter().GenerateKeldChoiceID(data.nodeID, *number);
    // An option taken before is recorded again but not paid for again.
    if (G::Chapter().CheckChoiceHasChoosed(key, *number)) {
        CDebug::LogNotice("Already Choosen !!!");
        G::Chapter().RecordChoice(part->GetKeldDialogue(key, *number));
        return OptionSelected(panel, buttonIndex);
    }
    // The pointer to the choice, the key and the index are copied, as a popup answers after this
    // method has returned. The panel is held by reference.
    auto takeChoice = [=, this, &panel] { TakeChoice(panel, *choice, key, buttonIndex); };
    Action take = KD::FromHere({&panel, takeChoice});
    // A free choice is taken at once, without a popup.
    if (part->IsFree(*choice, key)) return take();
    ConfirmPrice(panel, *choice, take);
}

void UIDialogue::ConfirmPrice(UIDialoguePanel& panel, const ChapterChoice& choice, Action accept) {
    PopupData confirmation;
    confirmation.type = PopupType::Confirmation;
    confirmation.localizedStringDescription = {
        "String-UI-Popup",
        "UIPopupConfirmationChoiceUsingCurrency",
        {choice.Price(), G::Localization().GetCurrencyNameLocalized(choice.CurrencyType(), false)}};
    confirmation.localizedStringOptionAccept = {"String-General", "TextContinue"};
    confirmation.localizedStringOptionCancel = {"String-General", "TextCancel"};
    confirmation.callbackAccept = accept;
    // Declining goes to the panel, which is still waiting to hear about the pressed option.
    confirmation.callbackCancel = {&panel, &UIDialoguePanel::OnPressedCancel};
    confirmation.backKey = PopupData::BackKey::Cancels;
    G::Popup()->AddPopup(confirmation);
}

// Atomic: a save holds the payment and the choice, or neither.
void UIDialogue::TakeChoice(UIDialoguePanel& panel, const ChapterChoice& choice, const std::string& key,
                            int buttonIndex) {
    if (!G::Chapter().ChooseChoice(choice, key, 1)) {
        CDebug::Log("Not enough ", choice.Price(), " ", choice.CurrencyType());
        // The panel hears that the option was not taken. KD::Next is not called, so the player can
        // choose again.
        return panel.OptionSelected(buttonIndex, false);
    }
    Inventory* icon = choice.Rewarded() ? nullptr : G::Inventory().GetInventory(choice.InventoryID());
    // Works on a copy, so that removing what was already granted leaves the list of the choice
    // itself untouched.
    RewardList rewards = choice.Rewards;
    std::erase_if(rewards, [](const std::shared_ptr<Reward>& reward) { return reward->Rewarded; });
    // The story goes on first; the icon and the rewards then appear over what follows.
    OptionSelected(panel, buttonIndex);
    if (icon && G::OnlineConfig() && G::OnlineConfig()->AffinityEnabled())
        rewardInventoryItem->Init(icon, choice.InventoryQty());
    if (!rewards.empty()) StartRoutine(CheckReward(rewards));
}

// They are granted at the end of the sub-chapter.
Routine UIDialogue::CheckReward(RewardList rewards) {
    for (const std::shared_ptr<Reward>& reward : rewards) {
        rewardItem->InitWithReward(reward, false);
        rewardItem->object->SetLocalPosition({0, 250, 0});
        rewardItem->AnimateShowWink();
        co_await Wait(1.5_s);
    }
}

void UIDialogue::OptionSelected(UIDialoguePanel& panel, int buttonIndex) {
    panel.OptionSelected(buttonIndex, true);
    if (UIStatus* status = G::StatusBar())  // shown for the prices
        status->currencyContainerGO->SetActive(false);
    // Has to come before KD::Next, as the node that follows may be a check that reads the stored
    // ID.
    RememberChoice(panel, buttonIndex);
    UpdateTextContinue();
    KD::Next();
}

// ---- Choices that shape the rest of the chapter. Their options end in an ID: "Ansel-4".

void UIDialogue::RememberChoice(const UIDialoguePanel& panel, int buttonIndex) {
    Chapter* chapter = G::Chapter().CurrentChapter();
    const KD::NodeData& data = *panel.dialogueData;
    // "Ansel-4" gives 4. An option without an ID changes nothing in the save.
    std::optional<int> id = SpeakerTag(data.comments.at(size_t(buttonIndex))).id;
    if (!chapter || !id) return;
    if (panel._actionType == DialogueActionTypeEnum::narratorOption) chapter->Save().NarratorOptionID = *id;
    if (panel._actionType != DialogueActionTypeEnum::characterOption) return;
    chapter->Save().CharacterOptionID = *id;
    // Kept as text, which MirrorExpression::Of takes apart for later lines. A node without the
    // variable leaves the former text in place.
    if (Variant mirror = VariableOf(data, "mirrorExpression"); !mirror.IsNull())
        chapter->Save().MirrorExpression = mirror.ToString();
}

// True when the node has chosen its way by itself: it is not shown.
bool UIDialogue::DialogueActionCheck(KD::NodeData& data) {
    using enum DialogueActionTypeEnum;
    DialogueActionTypeEnum action = GetExtraVarDialogueActionType(data);
    if (action != none) KD::isBeginDialogue = false;  // the part counts from the node that follows
    // False lets the node be shown as usual, also when a check found no way to follow.
    return (action == endingCheck && EndingCheck(data)) || (action == narratorCheck && NarratorCheck(data));
}

static void Follow(KD::NodeData& data, size_t comment) {
    // The index is set first, as if the player had chosen this comment, and only then does the
    // story move on.
    data.commentIndex = int(comment);
    KD::Next();
}

bool UIDialogue::NarratorCheck(KD::NodeData& data) {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || data.comments.empty()) return false;
    // A comment without an ID counts as 0.
    auto idOf = [](const std::string& comment) { return SpeakerTag(comment).id.value_or(0); };
    auto chosen = std::ranges::find(data.comments, chapter->NarratorOptionID(), idOf);
    // If the stored ID fits no comment, the first one is followed and its ID saved, so later
    // checks agree with it. With 3 stored and the comments "Ansel-4" and "Iris-5", 4 is saved.
    if (chosen == data.comments.end()) {
        chosen = data.comments.begin();
        chapter->Save().NarratorOptionID = idOf(*chosen);
    }
    Follow(data, size_t(chosen - data.comments.begin()));
    return true;
}

bool UIDialogue::EndingCheck(KD::NodeData& data) {
    Chapter* chapter = G::Chapter().CurrentChapter();
    std::string best = chapter ? G::Chapter().GetBestChoiceType(chapter->ID()) : "";
    auto ending = std::ranges::find(data.comments, best);
    // The comment has to equal the best type exactly; otherwise the node is shown and the player
    // sees its options.
    if (ending == data.comments.end()) return false;
    Follow(data, size_t(ending - data.comments.begin()));
    return true;
}

// ---- The character whom the player chose takes the place of another one

static void MirrorPicture(const KD::NodeDataPtr& data, std::shared_ptr<Sprite>& picture,
                          const MirrorExpression& mirror, const std::shared_ptr<int>& waiting) {
    std::string name = picture ? mirror.Mirror(picture->name) : "";
    // Most lines end here: there is no picture, or the swap does not change its name.
    if (name.empty() || name == picture->name) return;
    auto take = [data, &picture, waiting](std::shared_ptr<Sprite> mirrored) {  // `data` holds the picture
        // If the mirrored picture cannot be had, the original one stays. The count falls either
        // way, or the routine would wait for its whole timeout.
        if (mirrored) picture = mirrored;
        --*waiting;
    };
    // Counted before take can run, as a picture from the database is taken at once and lowers the
    // count again.
    ++*waiting;
    auto known = std::ranges::find(KD::spriteDatabase, name, &Sprite::name);
    if (known != KD::spriteDatabase.end())
        take(*known);
    else
        G::AssetBundle()->FetchSpriteAsync(name, take);
}

// How many pictures are still being fetched: the loading screen does not know what is chosen in the same
// part.
static std::shared_ptr<int> MirrorPictures(const KD::NodeDataPtr& data, const MirrorExpression& mirror) {
    // Shared with the callbacks, because a fetch may answer after the routine has given up
    // waiting.
    auto waiting = std::make_shared<int>(0);
    MirrorPicture(data, data->sprite, mirror, waiting);
    // This copy starts without a direction, so each option's picture is swapped by its own name.
    // The picture at index 0 follows the direction of the tag, like the line's main one.
    const MirrorExpression ofOptions{mirror.written, mirror.chosen};  // each may show somebody else
    for (size_t i = 0; i < data->sprites.size(); ++i)
        MirrorPicture(data, data->sprites[i], i == 0 ? mirror : ofOptions, waiting);
    return waiting;
}

Routine UIDialogue::UpdateKeldMirrorData(KD::NodeDataPtr data, MirrorExpression mirror) {
    constexpr Seconds timeout = 3_s;  // then the line is shown with the other face
    // Goes before the pictures, since it sets the direction that they follow.
    data->tag = mirror.MirrorSpeaker(data->tag);
    auto shown = data->extraVars.find("showCharacter");
    if (shown != data->extraVars.end()) shown->second = mirror.MirrorSpeaker(shown->second.ToString());

    std::shared_ptr<int> waiting = MirrorPictures(data, mirror);
    int step = KD::step;
    double end = Time::RealNow() + timeout.value;
    // The story is held only when something is being fetched; otherwise the line shows without
    // waiting a frame.
    if (*waiting) canGoNextNode = false;
    while (*waiting && Time::RealNow() < end) co_await NextFrame();
    // The story has moved on during the wait, so this line must not appear, and the flag is left
    // to whatever runs now.
    if (step != KD::step) co_return;
    canGoNextNode = true;
    ShowNode(data);
}

// ---- Options that all have to be visited before the story goes on

void UIDialogue::UI_DialogueCheckPointStart(int choiceNumber) {
    KD::NodeDataPtr options = KD::GetNext(false, false);
    if (!options || choiceNumber < 1 || choiceNumber > 100)
        return CDebug::LogError("A checkpoint cannot have ", choiceNumber, " options");
    // This is the node that UI_DialogueCheckPointFinish returns to while options are left.
    checkPointNodeDataID = G::Chapter().GenerateKeldID(options->nodeID);
    CDebug::LogNotice("UI_DialogueCheckPointStart ", checkPointNodeDataID);
    // Starts with every option unvisited and drops the marks of a former checkpoint.
    listCheckpoint.assign(size_t(choiceNumber), false);
}

void UIDialogue::UI_DialogueCheckPointFinish(int index) {
    CDebug::Log("UI_DialogueCheckPointFinish", index);
    // Options count from 1. Without a running checkpoint the list is empty, so no index is valid.
    bool isOption = index >= 1 && index <= int(listCheckpoint.size());
    if (isOption)
        listCheckpoint[size_t(index) - 1] = true;
    else
        CDebug::LogError("The checkpoint has no option ", index);
    // With three options, finishing the second leaves two unvisited, so the story returns to the
    // options.
    if (isOption && std::ranges::count(listCheckpoint, false) > 0) {
        // The node's number is what follows the last "ID": an ending of "ID27" leads to node 27.
        size_t number = checkPointNodeDataID.rfind("ID") + 2;
        KD::SetNode(ParseInt(checkPointNodeDataID.substr(number)).value_or(-1));
        return;
    }
    // Reached when all were visited, or when the index was not valid. The checkpoint is then
    // closed and the story goes on, so a wrong index cannot hold the player here.
    listCheckpoint.clear();
    checkPointNodeDataID.clear();
    KD::Next();
}
