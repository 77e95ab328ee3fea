#pragma once

#include <functional>
#include <map>

#include "platform/ui/ScrollView.h"

// A virtualized list or grid, as the content of a scroll view: the template `tiles` has both. There may be
// hundreds of tiles, so only those in view exist and are recycled, and no frame fills many of them.
//
//     grid->ShowAll(prefabButton, portraits, [](ButtonExpression& button, CharExpression& portrait) { ... });
//
// For lists that are not made of objects:
//
//     grid->SetUp<Text>(prefabText, [](Text& tile, int index) { ... });
//     grid->Show(count);
//
// Tiles are filled again whenever they show something else, so what they had of the former is to be replaced.
class VirtualizedGrid : public Component {
public:
    CLASS(VirtualizedGrid, Component)
    FIELDS(scrollView, cellSize, spacing, columns, margin)
    OPTIONAL(scrollView)

    template <class Tile>
    void SetUp(Tile* source, std::function<void(Tile&, int)> fill) {
        SetUpObjects(source->object, [fill = std::move(fill)](SceneObject& tile, int index) {
            fill(*tile.GetComponent<Tile>(), index);
        });
    }

    // From the top. The list is copied; who is destroyed later leaves a tile as it was.
    template <class Tile, class Thing, class FillTile>
    void ShowAll(const Ref<Tile>& source, const std::vector<Thing*>& things, FillTile fillTile) {
        std::vector<Ref<Thing>> listed(things.begin(), things.end());
        SetUp<Tile>(source, [listed = std::move(listed), fillTile](Tile& tile, int index) {
            if (Thing* thing = listed[size_t(index)]) fillTile(tile, *thing);
        });
        Show(int(things.size()));
    }

    void Show(int newCount);   // from the top
    void Refresh();            // fills those in view anew
    void ScrollTo(int index);  // into the middle
    int Count() const { return count; }

    SceneObject* TileAt(int index) const;         // null while it is out of view
    virtual Vector2 PositionOf(int index) const;  // its middle, from the upper middle of the content

    Ref<ScrollView> scrollView;  // the one around it, when left out
    Vector2 cellSize{200, 200}, spacing;
    int columns = 0;   // as many as fit
    float margin = 0;  // above and below all

protected:
    void Update() override;
    virtual void Resize();                           // and puts everything into position
    virtual int SlotCount() const { return count; }  // with what a derived list puts behind its tiles
    void SetCount(int newCount);                     // as Show, but scrolls nowhere
    void ScrollDown(float way);                      // from the top
    int Columns() const;
    float RowHeight() const { return cellSize.y + spacing.y; }
    int FirstBelowView() { return InView(0).end; }

    int fillsOfFrame = 4;  // no more in one frame. Making a tile costs as much as all these

private:
    using Fill = std::function<void(SceneObject&, int)>;
    struct Tile {
        Ref<SceneObject> object;
        bool isFilled = false;
    };
    struct Range {
        int first, end;
    };

    void SetUpObjects(SceneObject* newSource, Fill newFill);
    ScrollView& Window();
    Range InView(int rowsAround);
    void FreeOthers(Range range);
    int FillSome(Range range, int effort);  // what is left of the effort
    SceneObject* TakeUnused();
    SceneObject* MakeTile();

    Fill fill;
    Ref<SceneObject> source;
    std::map<int, Tile> shown;             // by their index
    std::vector<Ref<SceneObject>> unused;  // hidden
    int count = 0, made = 0;
};
