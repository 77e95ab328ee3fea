/*
 * Packs small pictures into shared pages and gives large ones a page each, within a budget of
 * memory. Add writes a picture at once; Upload spreads large ones over several frames and has to
 * be called with the same PartialUpload until it gives true. Pages that either of them needs come
 * from MakePage, which evicts old ones to make room. A Region names a slot and the generation of
 * its page, so IsCurrent can tell its holder when the picture has to be added again.
 */
#include "platform/draw/Atlas.h"

#include <algorithm>

#include "platform/draw/GpuTexture.h"

namespace {

constexpr int FirstPageSize = 1024;  // enough for a first scene, and there in no time
constexpr int PageSize = 2048;
constexpr int MaxSharedSize = 512;     // pictures with a longer side get a page of their own
// A shared page of 2048 x 2048 pixels takes 16 MiB, so twelve of them fill it.
constexpr int64_t Budget = 192 << 20;  // bytes in all pages
constexpr int WhiteSize = 4;

int64_t BytesOf(const Texture& texture) {
    return int64_t(texture.Width()) * texture.Height() * 4;
}

// With one more pixel on each side.
Pixels AddEdge(const Pixels& pixels, Atlas::Edge edge) {
    Pixels wider{pixels.width + 2, pixels.height + 2, {}};
    wider.rgba.resize(size_t(wider.width) * wider.height * 4);
    // The first and the last row are the added ones. With Repeated, the clamp gives them the
    // nearest row of the picture, and so the corners as well. With Transparent they keep the zeros
    // of the resize, as do the columns at both sides.
    for (int y = 0; y < wider.height; ++y) {
        bool isRow = y > 0 && y <= pixels.height;
        if (!isRow && edge == Atlas::Edge::Transparent) continue;
        const uint8_t* from =
            &pixels.rgba[size_t(std::clamp(y - 1, 0, pixels.height - 1)) * pixels.width * 4];
        uint8_t* to = &wider.rgba[size_t(y) * wider.width * 4];
        std::copy_n(from, pixels.width * 4, to + 4);
        if (edge == Atlas::Edge::Transparent) continue;
        std::copy_n(from, 4, to);
        std::copy_n(from + (pixels.width - 1) * 4, 4, to + (pixels.width + 1) * 4);
    }
    return wider;
}

}  // namespace

bool Atlas::NeedsPage(const Pixels& pixels, bool alone) {
    return alone || std::max(pixels.width, pixels.height) > MaxSharedSize;
}

bool Atlas::Upload(const Pixels& pixels, Edge edge, bool alone, PartialUpload& upload) {
    if (bytesLeft <= 0) return false;
    int rowBytes = pixels.width * 4;
    if (!NeedsPage(pixels, alone)) {
        upload = {Add(pixels, edge), pixels.height};
        bytesLeft -= rowBytes * pixels.height;
        return true;
    }

    // A region that is new or was evicted meanwhile starts again at row 0. The question also
    // counts as a use, which keeps a half-filled page from being evicted between two frames.
    if (!IsCurrent(upload.region)) {
        upload = {MakeOwnPage(pixels)};
        bytesLeft -= rowBytes * pixels.height;  // takes as long as filling it
        if (bytesLeft <= 0) return false;
    }
    // The 1 lets each call make progress, even when a row is longer than the bytes left. A picture
    // of 1024 x 1024 has rows of 4096 bytes: making its page uses up the first frame's 3 MiB, the
    // second frame writes 3 MiB / 4096 + 1 = 769 rows, and the third the other 255.
    int end = std::min(upload.rows + bytesLeft / rowBytes + 1, pixels.height);
    GpuTexture::Of(*PageOf(upload.region)).WriteRows(0, 0, pixels, upload.rows, end);
    bytesLeft -= rowBytes * (end - upload.rows);
    upload.rows = end;
    return end == pixels.height;
}

Atlas::Region Atlas::Add(const Pixels& pixels, Edge edge, bool alone) {
    if (NeedsPage(pixels, alone)) {
        Region region = MakeOwnPage(pixels);
        GpuTexture::Of(*PageOf(region)).Write(0, 0, pixels);
        return region;
    }

    int x, y, number = -1;
    for (size_t i = 0; i < pages.size() && number < 0; ++i)
        if (pages[i].isShared && FindRoom(pages[i], pixels.width + 2, pixels.height + 2, x, y))
            number = int(i);
    // A new page has room in any case: at most 512 + 2 pixels a side, below the 4 rows of the
    // white block, fit even into 1024.
    if (number < 0) {
        number = MakeSharedPage();
        FindRoom(pages[number], pixels.width + 2, pixels.height + 2, x, y);
    }
    Page& page = pages[number];
    page.lastUse = frame;
    GpuTexture::Of(*page.texture).Write(x, y, AddEdge(pixels, edge));
    // The region leaves out the added edge. A picture of 30 x 20 that comes first on a page takes
    // 32 x 22 pixels at (0, 4), so its region begins at (1, 5). One unit serves both axes because
    // shared pages are square.
    float unit = 1.0f / page.texture->Width();
    return {
        number, page.generation, {(x + 1) * unit, (y + 1) * unit, pixels.width * unit, pixels.height * unit}};
}

const Texture* Atlas::White(uint32_t preferredId, Vector2& uv) {
    const Page* found = nullptr;
    for (const Page& page : pages)
        if (page.isShared && (!found || page.id == preferredId)) found = &page;
    if (!found) found = &pages[MakeSharedPage()];
    // The middle of the white block, so that filtering meets only white pixels around it.
    uv = Vector2{WhiteSize / 2.0f, WhiteSize / 2.0f} / float(found->texture->Width());
    return found->texture.get();
}

// For a picture that fills it, as soon as it is uploaded.
Atlas::Region Atlas::MakeOwnPage(const Pixels& pixels) {
    int page = MakePage(pixels.width, pixels.height, false);
    return {page, pages[page].generation, {0, 0, 1, 1}};
}

int Atlas::MakeSharedPage() {
    bool isFirst = std::none_of(pages.begin(), pages.end(), [](const Page& page) { return page.isShared; });
    int size = isFirst ? FirstPageSize : PageSize;
    return MakePage(size, size, true);
}

int Atlas::MakePage(int width, int height, bool isShared) {
    int64_t used = int64_t(width) * height * 4;
    for (const Page& page : pages)
        if (page.texture) used += BytesOf(*page.texture);
    // Stops above the budget when the pages left are all in use: the new page is made
    // nevertheless.
    for (int old = FindLeastRecentlyUsed(); used > Budget && old >= 0; old = FindLeastRecentlyUsed()) {
        used -= BytesOf(*pages[old].texture);
        pages[old] = {};
    }

    // The first empty slot has to be taken. An evicted one has page generation 0, like a default
    // Region, which points to slot 0; since that slot is refilled first, such a region never
    // passes for current.
    auto free = std::find_if(pages.begin(), pages.end(), [](const Page& page) { return !page.texture; });
    if (free == pages.end()) free = pages.insert(free, Page());
    *free = {std::make_unique<RenderTexture>(width, height), 0, ++generations, frame, isShared, {}};
    GpuTexture& gpu = GpuTexture::Make(*free->texture);
    free->id = gpu.Id();
    // The white block gets a shelf of its own height, so that no picture is written over it.
    if (isShared) {
        gpu.Write(0, 0, {WhiteSize, WhiteSize, std::vector<uint8_t>(WhiteSize * WhiteSize * 4, 255)});
        free->shelves.push_back({0, WhiteSize, WhiteSize});
    }
    return int(free - pages.begin());
}

// -1 when all are still in use.
int Atlas::FindLeastRecentlyUsed() const {
    int oldest = -1;
    for (size_t i = 0; i < pages.size(); ++i) {
        const Page& page = pages[i];
        // In frame 10, a page last used in frame 9 stays, and one from frame 8 may go.
        if (!page.texture || page.lastUse >= frame - 1) continue;
        if (oldest < 0 || page.lastUse < pages[oldest].lastUse) oldest = int(i);
    }
    return oldest;
}

// Pictures stand on shelves of about their height.
bool Atlas::FindRoom(Page& page, int width, int height, int& x, int& y) {
    int size = page.texture->Width();
    for (Shelf& shelf : page.shelves) {
        // A height of 22 takes shelves from 22 to 22 + 5 + 4 = 31. Lower ones cannot hold it, and
        // higher ones would waste too much room.
        if (shelf.height < height || shelf.height > height + height / 4 + 4 || shelf.used + width > size)
            continue;
        x = shelf.used;
        y = shelf.y;
        shelf.used += width;
        return true;
    }
    int end = UsedHeight(page);
    if (end + height > size) return false;
    page.shelves.push_back({end, height, width});
    x = 0;
    y = end;
    return true;
}
