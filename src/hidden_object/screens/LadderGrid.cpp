#include "hidden_object/screens/LadderGrid.h"

#include <cmath>

#include "core/records/save/UserData.h"
#include "platform/ui/UiTween.h"
#include "saves/DataManager.h"

REGISTER_CLASS(LadderGrid)

void LadderGrid::Awake() {
    pool.Init("ButtonMiniGameLevelNew", buttonTemplate, object);
}

void LadderGrid::Show(std::vector<Level> newLevels, int next,
                      std::shared_ptr<LevelMenuChallengeSave> lockedLoop) {
    levels = std::move(newLevels);
    nextLevel = next;
    buttonLoopIndicator->_saveData = std::move(lockedLoop);
    buttonLoopIndicator->object->SetActive(buttonLoopIndicator->_saveData != nullptr);
    for (auto& [place, cell] : shown) cell.isDrawn = false;
    PlaceAll();
}

void LadderGrid::ScrollTo(int level) {
    int place = 0;
    while (place < Cells() - 1 && levels[size_t(place)].number < level) ++place;
    float room = object->Size().y - scrollView->object->Size().y;
    float top = HeightOfRows(std::max(place / Columns() - 1, 0));  // with the row above it, not cut
    scrollView->SetVerticalPosition(room > 0 ? 1 - top / room : 1);
}

void LadderGrid::Clear() {
    shown.clear();
    pool.KillAll();
}

// ---- What is in view

void LadderGrid::Update() {
    PlaceAll();
    FreeOthers(InView(1));
    DrawOne(InView(0)) || DrawOne(InView(1));
}

int LadderGrid::Columns() const {
    return std::max(1, int((object->Size().x - margin * 2 + spacing.x) / (cellSize.x + spacing.x)));
}

LadderGrid::Range LadderGrid::InView(int rowsAround) const {
    float top = object->AnchoredPosition().y, row = HeightOfRows(1);
    int first = int(std::floor(top / row)) - rowsAround;
    int end = int(std::ceil((top + scrollView->object->Size().y) / row)) + rowsAround;
    return {std::max(first * Columns(), 0), std::min(end * Columns(), int(levels.size()))};
}

void LadderGrid::Place(SceneObject* button, int place) const {
    int column = place % Columns() * 2 + 1 - Columns();  // in half steps from the middle
    button->SetAnchors({0.5f, 1}, {0.5f, 1});
    button->SetAnchoredPosition({float(column) * (cellSize.x + spacing.x) / 2,
                                 -margin - HeightOfRows(place / Columns()) - cellSize.y / 2});
}

// Also when nothing was scrolled: a window may change its shape.
void LadderGrid::PlaceAll() {
    int rows = (Cells() + Columns() - 1) / Columns();
    object->SetHeight(margin * 2 + HeightOfRows(rows) - spacing.y);
    for (auto& [place, cell] : shown) Place(cell.button->object, place);
    Place(buttonLoopIndicator->object, int(levels.size()));
}

void LadderGrid::FreeOthers(Range range) {
    std::erase_if(shown, [&](auto& entry) {
        bool isOther = entry.first < range.first || entry.first >= range.end;
        if (isOther) entry.second.button->object->SetActive(false);
        return isOther;
    });
}

bool LadderGrid::DrawOne(Range range) {
    for (int place = range.first; place < range.end; ++place) {
        Cell& cell = shown[place];
        if (cell.isDrawn) continue;
        if (!cell.button) {
            cell.button = pool.GetNewObject();
            Place(cell.button->object, place);
        }
        const Level& level = levels[size_t(place)];
        cell.button->Init(G::Data().UserData->GetLevelMenuChallengeSave(level.row->ChapterId, level.number),
                          level.row);
        cell.button->ShowPlace(level.number == nextLevel, level.chest);
        cell.button->object->SetActive(true);
        return cell.isDrawn = true;
    }
    return false;
}
