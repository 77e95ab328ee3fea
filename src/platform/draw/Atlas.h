#pragma once

#include <deque>
#include <vector>

#include "platform/base/Vector.h"
#include "platform/draw/Texture.h"

// Texture atlases that small pictures and glyphs are packed into as they are first drawn, so that most of a
// frame uses one texture. Large pictures get a page of their own. Nothing is taken out again: when memory
// runs short, the least recently used page is evicted, and what still needs it is restored on demand.
//
// Content knows nothing of them; a SpriteAtlas (Sprite.h) is its list of sprites.
class Atlas {
public:
    struct Region {
        int page = 0;
        uint32_t generation = 0;  // 0 is never current
        Rect part;                // 0..1, upper left origin
    };
    enum class Edge {
        Repeated,     // pictures: sampling beyond the edge finds the edge again
        Transparent,  // glyphs: they fade out
    };

    Region Add(const Pixels& pixels, Edge edge, bool alone = false);

    // The same for what can wait: uploads a part, as much as a frame has time for. False until all is there.
    struct PartialUpload {
        Region region;
        int rows = 0;
    };
    bool Upload(const Pixels& pixels, Edge edge, bool alone, PartialUpload& upload);
    static bool NeedsPage(const Pixels& pixels, bool alone);  // of its own

    // False when it has to be added again. Counts as a use of its page.
    bool IsCurrent(const Region& region) {
        if (size_t(region.page) >= pages.size()) return false;
        Page& page = pages[region.page];
        if (page.generation != region.generation) return false;
        page.lastUse = frame;
        return true;
    }
    const Texture* PageOf(const Region& region) const { return pages[region.page].texture.get(); }

    // A white pixel in the given texture when that is a shared page, else in any.
    const Texture* White(uint32_t preferredId, Vector2& uv);

    void NextFrame() {
        ++frame;
        bytesLeft = BytesInFrame;
    }

private:
    struct Shelf {
        int y, height, used;
    };
    struct Page {
        std::unique_ptr<Texture> texture;
        uint32_t id = 0;
        uint32_t generation = 0;
        int lastUse = 0;
        bool isShared = false;
        std::vector<Shelf> shelves;
    };

    Region MakeOwnPage(const Pixels& pixels);
    int MakeSharedPage();
    int MakePage(int width, int height, bool isShared);
    int FindLeastRecentlyUsed() const;
    static int UsedHeight(const Page& page) {
        return page.shelves.empty() ? 0 : page.shelves.back().y + page.shelves.back().height;
    }
    static bool FindRoom(Page& page, int width, int height, int& x, int& y);

    std::deque<Page> pages;
    int frame = 1;
    static constexpr int BytesInFrame = 3 << 20;  // takes 1 to 3 ms
    int bytesLeft = BytesInFrame;
    static inline uint32_t generations = 0;  // never the same again, also in the next graphics context
};
