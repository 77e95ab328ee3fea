#pragma once

#include <memory>

#include "platform/base/Callback.h"

class Image;
class Sprite;

// For sprites that load asynchronously: gives the callback that puts the result into `image`.
//
//     image->sprite = placeholder;  // before the request, as the result may come synchronously
//     FetchSprite(name, SpriteInto(image));
//
// The result is dropped when it is null, and when it is stale: the image has been destroyed, given another
// sprite or bound to another request meanwhile.
Callback<std::shared_ptr<Sprite>> SpriteInto(Image* image);
