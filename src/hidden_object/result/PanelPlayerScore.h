#pragma once

#include "core/records/db/LadderRows.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// A row of a leaderboard: rank, portrait, name and score.
class PanelPlayerScore : public Component {
public:
    CLASS(PanelPlayerScore, Component)
    FIELDS(playerImage, scoreText, playerName, playerRank, boardImage, badgeImage, playerFrame)

    void SetPlayerScore(const LevelHighscore& highscore);
    void SetRank(int rank);
    void SetPlayerFrame(bool isPlayer);

    // The badge of a rank, from 0 on; "n/a" beyond the last position.
    static void ShowRank(int rank, Text* text, Image* badge);
    static constexpr int Positions = 1000;  // of a leaderboard

    Ref<Image> playerImage;
    Ref<Text> scoreText, playerName, playerRank;
    Ref<Image> boardImage, badgeImage;
    Ref<SceneObject> playerFrame;  // marks the player's own row
};
