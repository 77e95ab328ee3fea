#include "platform/draw/SpriteCache.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/base/Log.h"
#include "platform/draw/GpuTexture.h"
#include "platform/draw/KeptDrawings.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/Svg.h"
#include "platform/routine/Background.h"

namespace {

// The scale in which the pixels are cached: as few different ones as look good. A growing picture passes
// through some of them once. The step for a step is the same.
float ScaleStep(float scale, bool isVector, int longestSide) {
    // Drawings that fill the screen take long at their start, so they come no larger than it needs. Somebody
    // who stands on it steps forward and back all the time, and is drawn once for that.
    bool isLargeDrawing = isVector && longestSide > 1080;
    if (scale > 0.5f && scale < 1.02f && !isLargeDrawing) return 1;
    if (scale <= 0.5f) {
        float step = std::exp2(std::ceil(std::log2(std::max(scale, 0.001f))));
        return std::max(step, 1.0f / std::max(longestSide, 1));
    }
    if (!isVector) return 1;
    float steps = isLargeDrawing ? 8 : 2;  // for each doubling
    float step = std::exp2(std::ceil(std::log2(scale) * steps - 0.06f) / steps);
    return std::min(step, std::max(1.0f, 4096.0f / float(longestSide)));
}

int PixelsFor(int length, float scale) {
    return std::max(1, int(std::lround(float(length) * scale)));
}

Pixels DrawOrComplain(const Sprite& sprite, float scale) {
    Pixels pixels;
    if (!TryRun("picture " + sprite.name, [&] { pixels = sprite.Draw(scale); }))
        return {1, 1, {255, 0, 255, 255}};
    if (pixels.rgba.empty()) return {1, 1, {0, 0, 0, 0}};  // its texture has been destroyed
    return pixels;
}

bool IsOpaque(const Pixels& pixels, const Sprite::Border& border, float scale) {
    // One pixel more, as colours mix with their neighbours'.
    int left = int(border.left * scale) - 1, top = int(border.top * scale) - 1;
    int right = pixels.width - int(border.right * scale) + 1;
    int bottom = pixels.height - int(border.bottom * scale) + 1;
    for (int y = std::max(top, 0); y < std::min(bottom, pixels.height); ++y)
        for (int x = std::max(left, 0); x < std::min(right, pixels.width); ++x)
            if (pixels.rgba[(size_t(y) * pixels.width + x) * 4 + 3] != 255) return false;
    return true;
}

Rect FilledPart(const Pixels& pixels) {
    int left = pixels.width, right = 0, top = pixels.height, bottom = 0;
    for (int y = 0; y < pixels.height; ++y) {
        const uint8_t* row = &pixels.rgba[size_t(y) * pixels.width * 4];
        int first = 0, end = pixels.width;
        while (first < end && row[first * 4 + 3] == 0) ++first;
        while (end > first && row[end * 4 - 1] == 0) --end;
        if (first == end) continue;
        left = std::min(left, first);
        right = std::max(right, end);
        top = std::min(top, y);
        bottom = y + 1;
    }
    if (left >= right) return {};

    // One pixel more, as colours mix with their neighbours'.
    left = std::max(left - 1, 0);
    top = std::max(top - 1, 0);
    right = std::min(right + 1, pixels.width);
    bottom = std::min(bottom + 1, pixels.height);
    float width = float(pixels.width), height = float(pixels.height);
    return {float(left) / width, float(top) / height, float(right - left) / width,
            float(bottom - top) / height};
}

}  // namespace

float SpriteCache::StepFor(const Sprite& sprite, float scale) {
    int longestSide = std::max({sprite.width, sprite.height, 1});
    float step = ScaleStep(scale, sprite.svg != nullptr, longestSide);
    if (sprite.svg && sprite.svg->isSoft) step = std::min(step, 1.0f);
    // A larger texture would be black. Pictures of pixels shrink by whole numbers only.
    float maxStep = float(GpuTexture::MaxSide()) / float(longestSide);
    if (step <= maxStep) return step;
    return sprite.svg ? maxStep : 1 / std::ceil(1 / maxStep);
}

SpriteCache::Found SpriteCache::Find(Atlas& atlas, const Sprite& sprite, float scale, bool alone) {
    if (sprite.texture && sprite.texture->IsRenderTexture()) return {sprite.texture.get()};

    if (!sprite.cache) sprite.cache = std::make_shared<SpriteCache>();
    SpriteCache& cache = *sprite.cache;
    float step = StepFor(sprite, scale);
    uint32_t version = sprite.texture ? sprite.texture->version : 0;
    const Cached* found = cache.FindCached(atlas, step, sprite.svg ? scale : 0, version, alone);
    if (!found && sprite.svg) found = cache.FindSimilar(atlas, sprite, step, alone);
    // It is shown blurred until then.
    if (!found && cache.IsLeftToWorker(sprite, step)) {
        step /= 8;
        found = cache.FindCached(atlas, step, 0, version, alone);
    }
    if (!found) {
        Drawn drawn = Draw(sprite, step);
        found = &cache.Add(drawn, atlas.Add(drawn.pixels, Atlas::Edge::Repeated, alone), version, alone);
    }
    return {atlas.PageOf(found->region), found->region.part, found->filled, found->isOpaque};
}

// A drawing looks the same in pixels that are up to twice as many. `scale` 0: exactly these.
const SpriteCache::Cached* SpriteCache::FindCached(Atlas& atlas, float step, float scale, uint32_t version,
                                                   std::optional<bool> alone) const {
    const Cached* found = nullptr;
    for (const Cached& one : entries)
        if (one.scale >= step && one.scale <= std::max(step, 2.1f * scale) && one.version == version &&
            (!alone || one.Suits(*alone)) && atlas.IsCurrent(one.region) &&
            (!found || one.scale < found->scale))
            found = &one;
    return found;
}

// A growing picture passes through some scales. None of them stalls a frame: it is shown in one that is there
// while the next is drawn on another thread and uploaded to the GPU part by part. Null when there is nothing
// near.
const SpriteCache::Cached* SpriteCache::FindSimilar(Atlas& atlas, const Sprite& sprite, float step,
                                                    bool alone) {
    const Cached* nearest = FindNearest(atlas, step, alone);
    if (!nearest) return nullptr;
    if (!prepared) DrawInBackground(sprite, step);
    if (!prepared->work->IsDone()) return nearest;
    if (!prepared->work->Error().empty()) return nullptr;
    if (!atlas.Upload(prepared->pixels, Atlas::Edge::Repeated, alone, prepared->upload)) return nearest;
    Add(*prepared, prepared->upload.region, 0, alone);
    prepared = nullptr;
    return FindNearest(atlas, step, alone);
}

const SpriteCache::Cached* SpriteCache::FindNearest(Atlas& atlas, float step, bool alone) const {
    const Cached* nearest = nullptr;
    auto distance = [&](const Cached& one) { return std::abs(std::log2(one.scale / step)); };
    for (const Cached& one : entries)
        if (one.Suits(alone) && atlas.IsCurrent(one.region) && distance(one) <= 2 &&
            (!nearest || distance(one) < distance(*nearest)))
            nearest = &one;
    return nearest;
}

SpriteCache::Cached& SpriteCache::Add(const Drawn& drawn, const Atlas::Region& region, uint32_t version,
                                      bool alone) {
    auto former = std::ranges::find_if(
        entries, [&](const Cached& one) { return one.scale == drawn.scale && one.alone == alone; });
    if (former == entries.end()) former = entries.insert(former, Cached());
    *former = {drawn.scale, alone, version, region, drawn.filled, drawn.isOpaque};
    return *former;
}

bool SpriteCache::IsPrepared(Atlas& atlas, const Sprite& sprite, float scale) {
    if (!sprite.svg) return true;  // its pixels are there
    const Drawn* prepared = sprite.cache ? sprite.cache->prepared.get() : nullptr;
    // Two that show it in different scales wait for each other, or else neither would ever get its pixels.
    if (prepared && (!prepared->work->IsDone() || prepared->scale >= StepFor(sprite, scale))) return true;
    return IsCached(atlas, sprite, scale);
}

bool SpriteCache::IsCached(Atlas& atlas, const Sprite& sprite, float scale) {
    return sprite.cache && sprite.cache->FindCached(atlas, StepFor(sprite, scale), scale, 0, {});
}

SpriteCache::Drawn SpriteCache::Draw(const Sprite& sprite, float scale) {
    std::shared_ptr<Drawn>& prepared = sprite.cache->prepared;
    if (prepared && prepared->scale == scale && prepared->work->IsDone() && prepared->work->Error().empty())
        return std::move(*std::exchange(prepared, nullptr));

    Drawn drawn{scale, DrawOrComplain(sprite, scale)};
    drawn.filled = FilledPart(drawn.pixels);
    drawn.isOpaque = IsOpaque(drawn.pixels, sprite.border, scale);
    return drawn;
}

std::shared_ptr<SpriteCache::Drawn> SpriteCache::DrawInBackground(const Sprite& sprite, float step) {
    auto drawn = std::make_shared<Drawn>(Drawn{step});
    // The sprite itself may be gone by then.
    int width = PixelsFor(sprite.width, step), height = PixelsFor(sprite.height, step);
    auto draw = [drawn, svg = sprite.svg, width, height, border = sprite.border,
                 file = KeptDrawings::FileOf(*sprite.svg, width, height)] {
        std::optional<Pixels> kept;
        if (!file.empty()) kept = KeptDrawings::Read(file, width, height);
        if (!kept) drawn->toKeep = file;
        drawn->pixels = kept ? std::move(*kept) : svg->Draw(width, height, Svg::Priority::Background);
        drawn->filled = FilledPart(drawn->pixels);
        drawn->isOpaque = IsOpaque(drawn->pixels, border, drawn->scale);
    };
    if (!sprite.cache) sprite.cache = std::make_shared<SpriteCache>();
    sprite.cache->prepared = drawn;
    drawn->work = Background::Run(draw);
    return drawn;
}

// ---- Uploaded before it is shown: several large pictures together would stall the frame that shows them

struct SpriteCache::PendingUpload : AsyncOperation {
    PendingUpload(std::weak_ptr<SpriteCache> cache, std::shared_ptr<Drawn> drawn)
        : cache(std::move(cache)), drawn(std::move(drawn)), work(this->drawn->work) {}

    void GoOn(Atlas& atlas) {
        if (!work->IsDone()) return;
        std::shared_ptr<SpriteCache> owner = cache.lock();
        bool isShown = drawn->pixels.rgba.empty();
        if (owner && !isShown && Atlas::NeedsPage(drawn->pixels, false)) {  // small ones take no time
            if (!atlas.Upload(drawn->pixels, Atlas::Edge::Repeated, false, drawn->upload)) return;
            owner->Add(*drawn, drawn->upload.region, 0, false);
            if (!drawn->toKeep.empty()) KeptDrawings::Keep(drawn->toKeep, std::move(drawn->pixels));
            if (owner->prepared == drawn) owner->prepared = nullptr;
        }
        error = work->Error();
        done = true;
    }

    std::weak_ptr<SpriteCache> cache;
    std::shared_ptr<Drawn> drawn;
    AsyncOperationPtr work;
};

PerGame<std::vector<std::shared_ptr<SpriteCache::PendingUpload>>> SpriteCache::pendingUploads;

// A large drawing would stall the frame. Small ones are drawn sooner than the worker comes to them.
bool SpriteCache::IsLeftToWorker(const Sprite& sprite, float step) const {
    bool isLarge = float(sprite.width) * float(sprite.height) * step * step > 250'000;
    if (!sprite.svg || !isLarge) return false;
    auto isThis = [this](const auto& one) { return one->drawn == prepared; };
    if (prepared && prepared->scale >= step && std::ranges::any_of(*pendingUploads, isThis)) return true;
    if (prepared && prepared->scale == step && prepared->work->IsDone()) return false;  // Draw takes it
    Prepare(sprite, step);
    return true;
}

AsyncOperationPtr SpriteCache::Prepare(const Sprite& sprite, float scale) {
    if (!sprite.svg || !Renderer::IsRunning()) return Background::Run([] {});
    std::shared_ptr<Drawn> drawn = DrawInBackground(sprite, StepFor(sprite, scale));
    return pendingUploads->emplace_back(std::make_shared<PendingUpload>(sprite.cache, drawn));
}

void SpriteCache::UploadPrepared(Atlas& atlas) {
    for (const auto& picture : *pendingUploads) picture->GoOn(atlas);
    std::erase_if(*pendingUploads, [](const auto& picture) { return picture->IsDone(); });
    if (pendingUploads->empty()) KeptDrawings::WriteWaiting();
}

AsyncOperationPtr Sprite::Prepare(float scale) const {
    struct Known : AsyncOperation {
        Known() { done = true; }
    };
    if (Renderer::HasDrawn(*this, scale)) return std::make_shared<Known>();
    return SpriteCache::Prepare(*this, scale);
}
