#pragma once

#include <map>
#include <set>

#include "hidden_object/result/Leaderboards.h"
#include "hidden_object/result/PanelPlayerScore.h"
#include "platform/base/Seconds.h"
#include "platform/ui/ScrollView.h"

// A leaderboard, as a virtualized list: there may be a thousand entries, but only those in view have rows.
class HighscoreTable : public Component {
public:
    CLASS(HighscoreTable, Component)
    FIELDS(PanelPlayerScoreItem, ScoreItemGO, scrollRect, dataExposed, message, messageText, spinner)

    // Level 0: the chapter's leaderboard. Stale responses, to a former request, are dropped.
    void LoadHighscore(int chapterId, int level, Seconds delay = {});
    void Init(int chapterId, int level, Seconds delay, bool loadHighscore);  // false: empty for the moment

    const std::vector<LevelHighscore>& Entries() const { return entries; }  // the best first

    Ref<PanelPlayerScore> PanelPlayerScoreItem;  // instantiated for each row
    Ref<SceneObject> ScoreItemGO;                // holds the rows
    Ref<ScrollView> scrollRect;
    int dataExposed = 5;       // neighbours on each side of the player, who may be further down
    Ref<SceneObject> message;  // in place of the rows when there are none
    Ref<Text> messageText;
    Ref<SceneObject> spinner;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    struct Request {
        int chapterId, level;
        Seconds delay;
    };
    struct PendingQuery;

    // Loading
    void Begin();
    void Clear();
    void ForgetEntries();
    Routine LoadLevelBoard(Request wanted);
    Routine LoadChapterBoard(Request wanted);
    void Add(const std::vector<DatabaseEntry>& response, const std::string& board, bool isChapter);
    void KeepRank(int chapterId) const;

    // Showing
    void Show(bool hasResponse);
    int OwnPosition() const;  // -1: not among them
    void ScrollTo(int position);
    void ShowRows();
    void ShowRow(PanelPlayerScore& row, int position) const;
    float RowHeight() const;

    std::optional<Request> request;  // loaded anew when the table opens again
    RoutineHandle loading;
    double loadingSince = 0;

    std::vector<LevelHighscore> entries;
    std::map<std::string, size_t> byUser;  // where in `entries`, while they come in
    std::set<std::string> looks;           // names with their portraits: the same one is not shown twice

    struct Row {
        Ref<PanelPlayerScore> panel;
        int position = -1;  // in `entries`
    };
    std::vector<Row> rows;  // entry i is shown by row i modulo their number
};
