/*
 * Fills in a dialogue option that is drawn as a picture, either whole or as a character's head
 * inside a team circle. InitButtonImage chooses one of two buttons, fills its images and then
 * hands the option to the base class. TeamCircle is static, so the narrator's panel can draw the
 * same circle without a button.
 */
#include "dialogue/panels/UIDialogueButtonImage.h"

#include "backend/AssetBundleManager.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "core/engine/CDebug.h"
#include "dialogue/panels/DialogueLine.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/UIManager.h"

REGISTER_CLASS(UIDialogueButtonImage)

std::shared_ptr<Sprite> UIDialogueButtonImage::TeamCircle(std::optional<int> characterID) {
    Character* character = characterID ? G::Character().GetCharacter(*characterID) : nullptr;
    // An id that belongs to no character ends here too, so both cases give null.
    if (!character) return nullptr;
    return G::AssetBundle()->GetSprite(G::UI()->GetFilenameByStory(CircleOf(character->Type())));
}

void UIDialogueButtonImage::InitButtonImage(KD::NodeDataPtr data, int index, Callback<int> callback,
                                            bool isUsingCharacterCircle, bool isDisabled) {
    size_t position = size_t(index);
    // The index counts comments and sprites alike: option 2 takes comments[2] and sprites[2]. It
    // must lie within comments.
    const std::string& comment = data->comments[position];
    buttonNoMask->object->SetActive(!isUsingCharacterCircle);
    buttonCharacterCircle->object->SetActive(isUsingCharacterCircle);
    button = isUsingCharacterCircle ? buttonCharacterCircle : buttonNoMask;
    if (isUsingCharacterCircle) imageCircle->ShowSprite(TeamCircle(SpeakerTag(comment).id));
    Image& picture = isUsingCharacterCircle ? *imageCharacter : *imageNoMask;
    // A node may bring fewer sprites than comments; such an option gets null instead of a read
    // past the end.
    picture.ShowSprite(position < data->sprites.size() ? data->sprites[position] : nullptr);

    Init(data, index, std::move(callback), isDisabled);
    textButton->SetText(DialogueLine::RemoveUTF8Format(DialogueLine::WithoutID(comment)));

    // Whoever is introduced is only looked at: a tap goes on.
    canvasGroup->blocksTaps =
        UIDialogue::GetExtraVarDialogueActionType(*data) != DialogueActionTypeEnum::introduceCharacter;
}

void UIDialogueButtonImage::OnPressed() {
    CDebug::LogNotice("UIDialogueButtonImage.Blocked : ", G::UI()->IsBlocked(), " : option ", optionIndex);
    UIDialogueButton::OnPressed();
}
