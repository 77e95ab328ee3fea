#pragma once

#include <functional>
#include <map>

#include "platform/ui/ScrollView.h"

// The tiles of a long list or grid, as the content of a scroll view: the template `tiles` has both. There may
// be hundreds, so only those in view exist, and no frame fills many of them.
//
//     grid->SetUp<AvatarItem>(prefabAvatarItem, [this](AvatarItem& tile, int place) { ... });
//     grid->Show(int(portraits.size()));
//
// Tiles are filled again whenever they show something else, so what they had of the former is to be replaced.
class TileGrid : public Component {
public:
    CLASS(TileGrid, Component)
    FIELDS(scrollView, cellSize, spacing, columns, margin)
    OPTIONAL(scrollView)

    template <class Tile>
    void SetUp(Tile* source, std::function<void(Tile&, int)> fill) {
        SetUpObjects(source->object, [fill = std::move(fill)](SceneObject& tile, int place) {
            fill(*tile.GetComponent<Tile>(), place);
        });
    }

    void Show(int newCount);   // from the top
    void Refresh();            // fills those in view anew
    void ScrollTo(int place);  // into the middle
    int Count() const { return count; }

    SceneObject* TileAt(int place) const;      // none while it is out of view
    virtual Vector2 PlaceOf(int place) const;  // its middle, from the upper middle of the content

    Ref<ScrollView> scrollView;  // the one around it, when left out
    Vector2 cellSize{200, 200}, spacing;
    int columns = 0;   // as many as fit
    float margin = 0;  // above and below all

protected:
    void Update() override;
    float RowHeight() const { return cellSize.y + spacing.y; }
    int FirstBelowView() { return InView(0).end; }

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
    int Columns() const;
    Range InView(int rowsAround);
    void Resize();
    void FreeOthers(Range range);
    int FillSome(Range range, int effort);  // what is left of the effort
    SceneObject* TakeUnused();
    SceneObject* MakeTile();

    Fill fill;
    Ref<SceneObject> source;
    std::map<int, Tile> shown;             // by their place
    std::vector<Ref<SceneObject>> unused;  // hidden
    int count = 0, made = 0;
};
