#pragma once

#include "hidden_object/result/Leaderboards.h"
#include "hidden_object/result/PanelPlayerScore.h"
#include "platform/base/Seconds.h"
#include "platform/ui/ScrollView.h"

// A board of best scores. There may be a thousand entries, so rows are made only for those in view.
class HighscoreTable : public Component {
public:
    CLASS(HighscoreTable, Component)
    FIELDS(PanelPlayerScoreItem, ScoreItemGO, scrollRect, dataExposed)

    // Loads a board when asked to; level 0: the chapter's. The answer to a former request comes to nothing.
    void Init(int chapterId, int level, Seconds delay, bool loadHighscore);
    void LoadHighscore(int chapterId, int level, Seconds delay);
    void LoadChapterHighscore(int chapterId);

    const std::vector<LevelHighscore>& Entries() const { return entries; }  // the best first

    static constexpr int highscoreChapterPositions = 1000;  // so many entries are asked for
    static constexpr int highscoreResultPositions = 1000;

    Ref<PanelPlayerScore> PanelPlayerScoreItem;  // copied for each row
    Ref<SceneObject> ScoreItemGO;                // holds the rows
    Ref<ScrollView> scrollRect;
    int dataExposed = 5;  // neighbours on each side of the player, who may be further down

protected:
    void OnDisable() override;

private:
    std::vector<LevelHighscore> entries;
};
