#pragma once

#include <memory>

#include "platform/base/Callback.h"

class Image;
class Sprite;

// For sprites that may take a while to come: gives the callback that puts the answer into `image`.
//
//     image->sprite = placeholder;  // before asking, as the answer may come at once
//     FetchSprite(name, SpriteInto(image));
//
// The answer is dropped when it is none, and when the image has been destroyed, given another sprite or bound
// to another answer meanwhile.
Callback<std::shared_ptr<Sprite>> SpriteInto(Image* image);
