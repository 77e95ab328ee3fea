#include "platform/ui/SpriteInto.h"

#include "platform/base/PerGame.h"
#include "platform/ui/Image.h"

namespace {

// The answer that each image waits for: the last one it was bound to.
struct Waiting {
    std::map<Ref<Image>, int> answers;
    int count = 0;
};
PerGame<Waiting> waitingImages;

}  // namespace

Callback<std::shared_ptr<Sprite>> SpriteInto(Image* image) {
    int answer = ++waitingImages->count;
    Ref<Image> target = image;
    waitingImages->answers[target] = answer;
    return [target, answer, before = image->sprite](std::shared_ptr<Sprite> sprite) {
        auto found = waitingImages->answers.find(target);
        if (found == waitingImages->answers.end() || found->second != answer) return;
        waitingImages->answers.erase(found);
        if (target && sprite && target->sprite == before) target->sprite = sprite;
    };
}
