#pragma once

#include "core/records/db/LadderRows.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// A row of a board: rank, portrait, name and score.
class PanelPlayerScore : public Component {
public:
    CLASS(PanelPlayerScore, Component)
    FIELDS(playerImage, scoreText, playerName, playerRank, boardImage, badgeImage, playerFrame)

    void SetPlayerScore(const LevelHighscore& highscore);
    void SetRank(int rank, int boundary);  // from 0; "n/a" from the boundary on
    void SetPlayerFrame(bool isPlayer);

    // "gold", "silver", "bronze", "iron": the pictures rank_badge_ and frame_scoreboard_ end so.
    static std::string ColorOfRank(int rank);

    Ref<Image> playerImage;
    Ref<Text> scoreText, playerName, playerRank;
    Ref<Image> boardImage, badgeImage;
    Ref<SceneObject> playerFrame;  // marks the player's own row

private:
    using PutPortrait = Callback<std::shared_ptr<Sprite>>;
    Routine ShowWhenDrawn(std::shared_ptr<Sprite> portrait, PutPortrait put);
};
