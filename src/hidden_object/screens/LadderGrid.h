#pragma once

#include <map>

#include "hidden_object/screens/ButtonMiniGameLevelNew.h"
#include "hidden_object/screens/ButtonMiniGameLoopIndicator.h"
#include "platform/object/ObjectPool.h"
#include "platform/ui/ScrollView.h"

// The buttons of a ladder, in rows as long as the screen is wide: the content of a scroll view. There may be
// hundreds of levels, and a button has many parts, so only levels in view have one, and each frame draws just
// one of them.
class LadderGrid : public Component {
public:
    CLASS(LadderGrid, Component)
    FIELDS(buttonTemplate, buttonLoopIndicator, scrollView, cellSize, spacing, margin)

    struct Level {
        std::shared_ptr<LevelMenuChallengeDB> row;
        int number = 1;  // counts on where rows repeat
        int chest = -1;  // bronze, silver, gold; -1: it brings none
    };
    // `next` is the number of the level to play next. `lockedLoop` is the first level of a loop that is
    // locked, or none.
    void Show(std::vector<Level> newLevels, int next, std::shared_ptr<LevelMenuChallengeSave> lockedLoop);
    void ScrollTo(int level);
    void Clear();
    const std::vector<Level>& Levels() const { return levels; }

    Ref<ButtonMiniGameLevelNew> buttonTemplate;
    Ref<ButtonMiniGameLoopIndicator> buttonLoopIndicator;
    Ref<ScrollView> scrollView;
    Vector2 cellSize, spacing;
    float margin = 0;  // around all

protected:
    void Awake() override;
    void Update() override;

private:
    struct Cell {
        Ref<ButtonMiniGameLevelNew> button;
        bool isDrawn = false;
    };
    struct Range {
        int first, end;
    };

    int Columns() const;
    int Cells() const { return int(levels.size()) + (buttonLoopIndicator->_saveData ? 1 : 0); }
    float HeightOfRows(int rows) const { return float(rows) * (cellSize.y + spacing.y); }
    Range InView(int rowsAround) const;
    void Place(SceneObject* button, int place) const;
    void PlaceAll();
    void FreeOthers(Range range);
    bool DrawOne(Range range);

    std::vector<Level> levels;
    std::map<int, Cell> shown;  // by their place
    ObjectPool<ButtonMiniGameLevelNew> pool;
    int nextLevel = 0;
};
