#pragma once

#include <optional>
#include <vector>

#include "platform/base/PerGame.h"
#include "platform/draw/Atlas.h"
#include "platform/draw/Sprite.h"

// The sprite cache: the rasterised pixels of one sprite in the atlas, for each scale that it was shown in.
class SpriteCache {
public:
    // Makes the pixels when they are missing. `scale`: target pixels for each of the sprite's own. `alone`:
    // not among others, so that a shader may look at the whole texture.
    struct Found {
        const Texture* texture;
        Rect part{0, 0, 1, 1};
        Rect filled{0, 0, 1, 1};  // the part of the sprite beyond which it is transparent, upper left origin
        bool isOpaque = false;    // within its border
    };
    static Found Find(Atlas& atlas, const Sprite& sprite, float scale, bool alone);

    // Done once it is on the GPU. UploadPrepared uploads a part of what waits in each frame.
    static AsyncOperationPtr Prepare(const Sprite& sprite, float scale);
    static void UploadPrepared(Atlas& atlas);
    static bool IsPreparing() { return !pendingUploads->empty(); }
    // Whether Find will not have to draw it, or somebody does already.
    static bool IsPrepared(Atlas& atlas, const Sprite& sprite, float scale);
    static bool IsCached(Atlas& atlas, const Sprite& sprite, float scale);

private:
    struct Drawn {
        float scale;
        Pixels pixels;
        Rect filled{0, 0, 1, 1};
        bool isOpaque = false;
        AsyncOperationPtr work;
        Atlas::PartialUpload upload;
        std::string toKeep;  // the file for its pixels; empty when they are there, or not worth it
    };
    struct Cached {
        float scale = 1;
        bool alone = false;
        uint32_t version = 0;  // of the texture's pixels
        Atlas::Region region;
        Rect filled;
        bool isOpaque = false;

        // Large pictures have a texture of their own in any case.
        bool Suits(bool wantedAlone) const { return alone == wantedAlone || region.part.width == 1; }
    };
    struct PendingUpload;
    static PerGame<std::vector<std::shared_ptr<PendingUpload>>> pendingUploads;

    static float StepFor(const Sprite& sprite, float scale);
    static Drawn Draw(const Sprite& sprite, float scale);
    static std::shared_ptr<Drawn> DrawInBackground(const Sprite& sprite, float step);
    const Cached* FindCached(Atlas& atlas, float step, float scale, uint32_t version,
                             std::optional<bool> alone) const;
    const Cached* FindSimilar(Atlas& atlas, const Sprite& sprite, float step, bool alone);
    bool IsLeftToWorker(const Sprite& sprite, float step) const;
    const Cached* FindNearest(Atlas& atlas, float step, bool alone) const;
    Cached& Add(const Drawn& drawn, const Atlas::Region& region, uint32_t version, bool alone);

    std::vector<Cached> entries;
    std::shared_ptr<Drawn> prepared;  // until it is first shown
};
