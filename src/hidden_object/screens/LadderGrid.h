#pragma once

#include "hidden_object/screens/ButtonMiniGameLevelNew.h"
#include "hidden_object/screens/ButtonMiniGameLoopIndicator.h"
#include "ui/widgets/VirtualizedGrid.h"

// The buttons of a ladder, in rows as long as the screen is wide, and behind them the way into a loop that is
// locked.
class LadderGrid : public VirtualizedGrid {
public:
    CLASS(LadderGrid, VirtualizedGrid)
    FIELDS(buttonTemplate, buttonLoopIndicator)

    struct Level {
        std::shared_ptr<LevelMenuChallengeDB> row;
        int number = 1;  // counts on where rows repeat
        int chest = -1;  // bronze, silver, gold; -1: it brings none
    };
    // Where it was scrolled to before. `next` is the number of the level to play next. `lockedLoop` is the
    // first level of a loop that is locked, or null.
    void Show(std::vector<Level> newLevels, int next, std::shared_ptr<LevelMenuChallengeSave> lockedLoop);
    void ScrollTo(int level);
    void Clear() { Super::Show(0); }
    const std::vector<Level>& Levels() const { return levels; }

    Ref<ButtonMiniGameLevelNew> buttonTemplate;
    Ref<ButtonMiniGameLoopIndicator> buttonLoopIndicator;

protected:
    void Awake() override;
    void Resize() override;
    int SlotCount() const override { return Count() + (buttonLoopIndicator->_saveData ? 1 : 0); }

private:
    void Draw(ButtonMiniGameLevelNew& button, const Level& level) const;

    std::vector<Level> levels;
    int nextLevel = 0;
};
