/*
 * Fills one row of the ranking from a character and its vote total, and fires the row's Animator
 * triggers when the list wants a climb or a gained rank shown. A press is handed on with the row
 * itself, which carries the character and rank that Init stored.
 */
#include "characters/awards/ButtonAwardCharacterItem.h"

#include "backend/AssetBundleManager.h"
#include "characters/CharacterPictures.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(ButtonAwardCharacterItem)

static constexpr int Medals = 3;

void ButtonAwardCharacterItem::Init(int totalVote, Character& newCharacter) {
    character = &newCharacter;
    rank = newCharacter.Rank;
    TableLocalizationManager::SetPlainText(textName, newCharacter.Name());
    ShowPortraitOrLock(imageCharacter, newCharacter.Expression());
    textTotalVote->SetText(std::to_string(totalVote));

    // Rank 2 with 10 votes gets FrameList-2 and IconRank-2. Rank 2 without votes, or rank 4, gets
    // FrameList-4 and its number as text.
    bool hasMedal = rank <= Medals && totalVote > 0;
    AssetBundleManager& pictures = *G::AssetBundle();
    imagePanel->sprite = pictures.GetSprite("FrameList-" + std::to_string(hasMedal ? rank : Medals + 1));
    iconRank->object->SetActive(hasMedal);
    if (hasMedal) iconRank->sprite = pictures.GetSprite("IconRank-" + std::to_string(rank));
    textRank->object->SetActive(!hasMedal);
    textRank->SetText(std::to_string(rank));
}

void ButtonAwardCharacterItem::AnimatingClimb() {
    object->SetAsLastSibling();
    GetComponent<Animator>()->SetTrigger("climb");
}

void ButtonAwardCharacterItem::AnimatingRankUp(int rankUp) {
    textRankUp->SetText("+" + std::to_string(rankUp));
    GetComponent<Animator>()->SetTrigger("rankUp");
}

void ButtonAwardCharacterItem::UI_ButtonPressed() {
    OnCharacterToVoteSelected(*this);
}
