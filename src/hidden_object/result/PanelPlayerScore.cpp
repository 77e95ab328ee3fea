#include "hidden_object/result/PanelPlayerScore.h"

#include "backend/AssetBundleManager.h"
#include "characters/CharacterManager.h"
#include "platform/text/Format.h"
#include "platform/ui/SpriteInto.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(PanelPlayerScore)

void PanelPlayerScore::SetPlayerScore(const LevelHighscore& highscore) {
    scoreText->SetText(FormatNumber(highscore.Highscore, "n0"));
    TableLocalizationManager::SetPlainText(playerName, highscore.PlayerName);
    SetPlayerFrame(false);

    playerImage->sprite = G::AssetBundle()->GetSprite("avatar_placeholder");
    auto put = SpriteInto(playerImage);  // the face of whom the row showed before does not come any more
    if (CharExpression* portrait = G::Character().GetExpressionByAssetName(highscore.PlayerImage))
        portrait->FetchSprite(put);
}

void PanelPlayerScore::SetRank(int rank, int boundary) {
    playerRank->SetText(rank < boundary ? std::to_string(rank + 1) : "n/a");
    boardImage->sprite = G::AssetBundle()->GetSprite("frame_scoreboard_" + ColorOfRank(rank));
    badgeImage->sprite = G::AssetBundle()->GetSprite("rank_badge_" + ColorOfRank(rank));
}

void PanelPlayerScore::SetPlayerFrame(bool isPlayer) {
    playerFrame->SetActive(isPlayer);
}

std::string PanelPlayerScore::ColorOfRank(int rank) {
    constexpr const char* first[] = {"gold", "silver", "bronze"};
    return rank >= 0 && rank < 3 ? first[rank] : "iron";
}
