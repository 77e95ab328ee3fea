/*
 * Fills one row of a leaderboard from an entry and its position. Text and portrait come from the
 * entry, while badge and board share one colour that depends on the rank alone.
 */
#include "hidden_object/result/PanelPlayerScore.h"

#include "backend/AssetBundleManager.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(PanelPlayerScore)

void PanelPlayerScore::SetPlayerScore(const LevelHighscore& highscore) {
    scoreText->SetText(ToString(highscore.Highscore));
    // The name has to be set before its width is measured. In a field 200 wide, a name of 260
    // stays on one line, as 195 fits, and one of 280 wraps, as 210 does not.
    TableLocalizationManager::SetPlainText(playerName, highscore.PlayerName);
    // Rather a little smaller than on two lines.
    playerName->wrap = playerName->PreferredWidth() * 0.75f > playerName->object->LocalRect().width;

    // Others must not have the player's face until theirs has come.
    CharExpression* portrait = G::Character().GetExpressionByAssetName(highscore.PlayerImage);
    ShowPortraitOr(portrait ? "ThumbCharacter_anonymous" : "avatar_placeholder", playerImage, portrait);
}

// Ranks 0, 1 and 2 pick from the list and later ones are iron. A negative rank, such as -1 for a
// player without a position, must not be passed, as it would read before the array.
static std::string ColorOfRank(int rank) {
    constexpr const char* first[] = {"gold", "silver", "bronze"};
    return rank < 3 ? first[rank] : "iron";
}

void PanelPlayerScore::SetRank(int rank) {
    ShowRank(rank, playerRank, badgeImage);
    boardImage->sprite = G::AssetBundle()->GetSprite("frame_scoreboard_" + ColorOfRank(rank));
}

void PanelPlayerScore::ShowRank(int rank, Text* text, Image* badge) {
    // Rank 0 reads "1" and 999 reads "1000"; from 1000 on it is "n/a", with the iron badge.
    text->SetText(rank < Positions ? std::to_string(rank + 1) : "n/a");
    badge->sprite = G::AssetBundle()->GetSprite("rank_badge_" + ColorOfRank(rank));
}

void PanelPlayerScore::SetPlayerFrame(bool isPlayer) {
    playerFrame->SetActive(isPlayer);
}
