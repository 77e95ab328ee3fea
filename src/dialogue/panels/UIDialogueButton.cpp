/*
 * Sets up one option: its text, the callback for a tap and, if the node has extra data for it, the
 * price and icon of a chapter choice. Init resets what an earlier use left, then InitChapterChoice
 * looks the choice up and hands it to ShowPrice and ShowIcon. Show fades the button in and lets it
 * react only once that is done.
 */
#include "dialogue/panels/UIDialogueButton.h"

#include "characters/CharacterManager.h"
#include "characters/InventoryManager.h"
#include "core/config/IGameConfig.h"
#include "core/config/OnlineConfig.h"
#include "core/engine/CDebug.h"
#include "dialogue/panels/DialogueLine.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/text/Format.h"
#include "platform/text/ParseNumber.h"
#include "platform/ui/UiTween.h"
#include "story/managers/ChapterManager.h"
#include "ui/framework/UIAnimation.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIDialogueButton)

void UIDialogueButton::Init(KD::NodeDataPtr data, int index, Callback<int> callback, bool isDisabled) {
    optionIndex = index;
    canvasGroup->interactable = !isDisabled;
    object->SetActive(true);
    onPressed = std::move(callback);
    // Buttons are used again; without this, one tap would also call the handlers of earlier uses.
    button->OnClick.Clear();
    button->OnClick += {this, &UIDialogueButton::OnPressed};

    // Hidden first, because ShowPrice and ShowIcon only ever switch them on.
    for (SceneObject* extra : {imageCurrency->object, textCurrency->object, ContainerInventory.Get()})
        extra->SetActive(false);
    textButton->SetText(DialogueLine::KeyOf(*data, index));  // shows its translation by itself

    // Extra data runs parallel to the comments. An empty or missing entry marks an ordinary
    // option, which ends here.
    if (index < int(data->extraData.size()) && !data->extraData[size_t(index)].empty())
        InitChapterChoice(*data, data->extraData[size_t(index)]);
}

void UIDialogueButton::OnPressed() {
    if (!G::UI()->IsBlocked()) onPressed(optionIndex);
}

// Whoever taps to read on must not take what is only just appearing.
void UIDialogueButton::Show() {
    button->SetEnabled(false);
    appearing.Kill();
    // Enables only the button. A disabled option stays so, as Init has put that into the canvas
    // group.
    appearing = UIAnimation::FadeIn(canvasGroup, {this, [this] { button->SetEnabled(true); }});
}

// ---- An option that counts for the chapter

static void LogMissingChoice(const std::string& number) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    const SubChapter* subChapter = G::Chapter().CurrentSubChapter();
    if (chapter) CDebug::Log("Chapter ", chapter->ID(), " name ", chapter->Name());
    CDebug::LogWarning("ChapterChoice ", number, " not found in SubChapter[",
                       subChapter ? subChapter->ID() : 0, "] of Chapter[", chapter ? chapter->ID() : 0, "]");
}

void UIDialogueButton::InitChapterChoice(const KD::NodeData& data, const std::string& choiceNumber) {
    // The one number serves twice: "2" means sprites[2] for the portrait and choice 2 of the
    // sub-chapter. Unreadable text becomes -1, which the range check below keeps away from the
    // sprites.
    int number = ParseInt(choiceNumber).value_or(-1);
    CharExpression* expression = nullptr;
    if (number >= 0 && number < int(data.sprites.size()) && data.sprites[size_t(number)]) {
        const std::string& portrait = data.sprites[size_t(number)]->name;
        expression = G::Character().GetExpressionByAssetName(portrait);
        // Done before the choice is looked up, so the status is updated even when validation is
        // bypassed or the choice is missing.
        G::Character().UpdateCharExpressionFoundStatus(portrait);
    }
    if (G::GameConfig().IsBypassChapterChoiceValidation()) {
        CDebug::LogWarning("Ignoring any chapter choices due to local testing");
        return LogMissingChoice(choiceNumber);
    }
    SubChapter* subChapter = G::Chapter().CurrentSubChapter();
    ChapterChoice* choice = subChapter ? subChapter->GetChapterChoice(number) : nullptr;
    // Without a choice the option still works as plain text; only price and icon are left out.
    if (!choice) {
        CDebug::LogWarning("Couldn't capture chapter choices, make sure it's in firebase database : ",
                           subChapter ? "no such choice" : "nothing is being read");
        return LogMissingChoice(choiceNumber);
    }
    choice->AvailableExpression = expression;
    choice->UpdateExpressionType();
    ShowPrice(data, *subChapter, *choice);
    ShowIcon(*choice);
}

static void Appear(Image& image) {
    image.object->SetActive(true);
    // Transparent before the fade starts, so that it does not flash at full strength.
    image.SetAlpha(0);
    FadeTo(&image, 1, 0.25_s);
}

void UIDialogueButton::ShowPrice(const KD::NodeData& data, SubChapter& subChapter,
                                 const ChapterChoice& choice) {
    // Made from the node and the choice, so that IsFree can tell this choice from those of other
    // nodes. A free one shows neither price nor balance.
    std::string key = G::Chapter().GenerateKeldChoiceID(data.nodeID, choice.ChoiceNumber());
    if (subChapter.IsFree(choice, key)) return;

    imageCurrency->sprite = G::UI()->GetSpriteCurrency(choice.CurrencyType());
    textCurrency->SetText("x" + FormatNumber(choice.Price(), "n0"));
    textCurrency->object->SetActive(true);
    Appear(*imageCurrency);
    // What the player owns; the scene hides it after the choice.
    if (UIStatus* status = G::StatusBar()) status->currencyContainerGO->SetActive(true);
}

void UIDialogueButton::ShowIcon(const ChapterChoice& choice) {
    // An ID of 0 or less means that the choice brings no icon.
    Inventory* icon = choice.InventoryID() > 0 ? G::Inventory().GetInventory(choice.InventoryID()) : nullptr;
    if (!icon || !G::OnlineConfig()->AffinityEnabled()) return;
    imageAffinityBorder->color = icon->InvColor();
    ContainerInventory->SetActive(true);
    imageInventory->sprite = G::UI()->atlasUI->GetSprite(icon->ImageName());
    // A type "Charm" with a quantity of 2 fills the pattern as "Charm +2".
    G::TableLocalization()->SetStringFormat(
        textInventory, {"String-Belongings", "{0} +{1}", {icon->Type(), choice.InventoryQty()}});
    Appear(*imageInventory);
}
