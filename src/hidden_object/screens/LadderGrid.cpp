/*
 * Hands a list of levels to the base grid, which calls back with an index to have a button drawn.
 * Show replaces the list, the next level and the indicator's save before SetCount, because Draw
 * and SlotCount read them.
 */
#include "hidden_object/screens/LadderGrid.h"

#include "core/records/save/UserData.h"
#include "saves/DataManager.h"

REGISTER_CLASS(LadderGrid)

void LadderGrid::Awake() {
    fillsOfFrame = 1;  // a button has many parts
    SetUp<ButtonMiniGameLevelNew>(buttonTemplate, [this](ButtonMiniGameLevelNew& button, int index) {
        Draw(button, levels[size_t(index)]);
    });
}

void LadderGrid::Show(std::vector<Level> newLevels, int next,
                      std::shared_ptr<LevelMenuChallengeSave> lockedLoop) {
    levels = std::move(newLevels);
    nextLevel = next;
    buttonLoopIndicator->_saveData = std::move(lockedLoop);
    buttonLoopIndicator->object->SetActive(buttonLoopIndicator->_saveData != nullptr);
    SetCount(int(levels.size()));
}

// With the row above it, not cut.
void LadderGrid::ScrollTo(int level) {
    // Can end on the indicator's slot, which has no entry in levels; the bound stops before that
    // entry is read.
    int index = 0;
    while (index < SlotCount() - 1 && levels[size_t(index)].number < level) ++index;
    // With 4 columns, index 9 lies in row 2, so it scrolls down by one row.
    ScrollDown(float(std::max(index / Columns() - 1, 0)) * RowHeight());
}

void LadderGrid::Resize() {
    Super::Resize();
    buttonLoopIndicator->object->SetAnchoredPosition(PositionOf(Count()));
}

void LadderGrid::Draw(ButtonMiniGameLevelNew& button, const Level& level) const {
    button.Init(G::Data().UserData->GetLevelMenuChallengeSave(level.row->ChapterId, level.number), level.row);
    button.ShowPlace(level.number == nextLevel, level.chest);
}
