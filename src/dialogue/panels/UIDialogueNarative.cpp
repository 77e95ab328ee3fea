/*
 * Shows the narrator's lines in one of two boxes, with a character's picture or with text alone.
 * Show clears old options and starts ShowDialogue, which stores the node, chooses the box, places
 * the column and then opens the box and types the text. The order matters, because box and
 * position depend on the stored node. When a node introduces characters, their pictures follow as
 * soon as the text is complete.
 */
#include "dialogue/panels/UIDialogueNarative.h"

#include "characters/CharacterManager.h"
#include "core/engine/CDebug.h"
#include "dialogue/scene/UIDialogue.h"
#include "ui/framework/UIAnimation.h"

REGISTER_CLASS(UIDialogueNarative)

void UIDialogueNarative::Awake() {
    UIDialoguePanel::Awake();
    _poolButtonOptionText.Init("Button Option", prefabButtonOption, containerButtonOption, 4);
    _poolButtonOptionImage.Init("Button Image", prefabButtonImage, containerButtonOptionImage, 4);
    panelTextDialogueWithoutCharacter->object->SetActive(false);
}

void UIDialogueNarative::Show(KD::NodeDataPtr data) {
    if (ShowsAnother(*data)) return Reset(std::move(data));
    Open();
    HideAllButton();  // also whoever was introduced
    StopChoiceTimer();
    StartLine(ShowDialogue(std::move(data)));
}

Routine UIDialogueNarative::ShowDialogue(KD::NodeDataPtr data) {
    SetCurrentDialogue(data);
    DialogueBox box = ChooseBox();
    // InitDialogueBox resets the old box only when the dialogue type changes. Both boxes here can
    // have the same type, so the one that is left must be cleared before currentBox is replaced.
    if (box.panel != currentBox.panel) ResetDialoguePanel();
    SetDialoguePosition(UIDialogue::GetDialogueExtraVarPosition(*data));
    co_await InitDialogueBox(box);
    StartDialogueText();
}

DialogueBox UIDialogueNarative::ChooseBox() {
    std::string whom = UIDialogue::GetDialogueExtraVarShowCharacter(*dialogueData);
    panelTextDialogueRect->SetActive(!whom.empty());
    panelTextDialogueRectWithoutCharacter->SetActive(whom.empty());
    if (whom.empty())
        return {textDialogueWithoutCharacter, panelTextDialogueRectWithoutCharacter,
                panelTextDialogueWithoutCharacter};
    UpdateDialogueCharacterCircle(whom);
    return SpeechBox();
}

void UIDialogueNarative::UpdateDialogueCharacterCircle(const std::string& whom) {
    SpeakerTag tag(whom);
    textName->SetText(tag.name);
    // A tag without an id gives no circle, though its name is still shown.
    imageCharacterCircle->ShowSprite(UIDialogueButtonImage::TeamCircle(tag.id));
    imageCharacter->ShowSprite(dialogueData->sprite);
    if (dialogueData->sprite)
        return G::Character().UpdateCharExpressionFoundStatus(dialogueData->sprite->name);
    const Character* character = tag.id ? G::Character().GetCharacter(*tag.id) : nullptr;
    CDebug::LogError("UpdateDialogueCharacterCircle character ID ", tag.id.value_or(0), " ",
                     character ? character->Name() : tag.name, "'s sprite not found");
}

// Where there is something to choose, the text leaves room below it.
void UIDialogueNarative::SetDialoguePosition(DialogueBoxPositionEnum position) {
    using enum DialogueBoxPositionEnum;
    bool hasMore = _optionType != DialogueOptionTypeEnum::none ||
                   _actionType == DialogueActionTypeEnum::introduceCharacter;
    if (position == none || hasMore) position = top;

    constexpr float edge = 40, belowButtons = 120;
    // The same number serves as anchor and pivot, so the column hangs from the top, sits in the
    // middle or stands on the bottom. For bottom it is 0, and the column starts 40 above the edge;
    // for top it is 1, and the column starts 120 below.
    float height = position == top ? 1.0f : position == middle ? 0.5f : 0.0f;
    if (containerTop->Pivot().y != height) {  // nobody shall see it jump, or be pushed by what stood below
        ResetDialoguePanel();
        Tween::CompleteAll(panelDialogueOption);
    }
    containerTop->SetAnchors({0.5f, height}, {0.5f, height});
    containerTop->SetPivot({0.5f, height});
    containerTop->SetAnchoredPosition({0, position == top ? -belowButtons : position == bottom ? edge : 0});
}

void UIDialogueNarative::AnimateTextFinish() {
    // Asked before the base method, which moves panelState on.
    bool introduces = panelState == DialoguePanelStateEnum::animatingText &&
                      _actionType == DialogueActionTypeEnum::introduceCharacter;
    UIDialoguePanel::AnimateTextFinish();
    // Any state but idle means that something else has begun, such as options. As lineRoutine, the
    // introduction can be ended by StopLine, which also frees the input.
    if (introduces && panelState == DialoguePanelStateEnum::idle)
        lineRoutine = StartRoutine(IntroduceCharacters());
}

Routine UIDialogueNarative::IntroduceCharacters() {
    CDebug::Log("Narator ShowDialogueIntroduceCharacter");
    BlockInput(true);
    ClearOptions();
    // Comment 0 is the narrator's own line, so four comments give three pictures.
    for (int i = 1; i < int(dialogueData->comments.size()); ++i) AddPicture(i);
    FadeOptionsIn();
    co_await Wait(BoxTime());
    SkipComments();
    BlockInput(false);
}
