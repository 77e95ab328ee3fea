/*
 * Numbers the requests for sprites and keeps the latest number per image, so that a late answer
 * can tell it has been overtaken.
 */
#include "platform/ui/SpriteInto.h"

#include "platform/base/PerGame.h"
#include "platform/ui/Image.h"

namespace {

// The request that each image waits for: the last one it was bound to.
struct Waiting {
    std::map<Ref<Image>, int> requests;
    int count = 0;
};
PerGame<Waiting> waitingImages;

}  // namespace

Callback<std::shared_ptr<Sprite>> SpriteInto(Image* image) {
    int request = ++waitingImages->count;
    Ref<Image> target = image;
    waitingImages->requests[target] = request;
    return [target, request, before = image->sprite](std::shared_ptr<Sprite> sprite) {
        auto found = waitingImages->requests.find(target);
        // An image bound as 1 and then as 2: the answer to 1 ends here and leaves the entry for 2.
        if (found == waitingImages->requests.end() || found->second != request) return;
        waitingImages->requests.erase(found);
        if (target && sprite && target->sprite == before) target->sprite = sprite;
    };
}
