#pragma once

#include <memory>
#include <string>

#include "platform/base/Callback.h"
#include "platform/base/Seconds.h"
#include "platform/object/SceneObject.h"
#include "platform/routine/Routine.h"

class Image;
class Sprite;

// Loads the picture `name` asynchronously and shows it in `image`. Until then the image cannot be seen and
// `spinner` turns in its place. Whoever asks again for the same image gets only the last picture, also when
// an earlier one takes longer to come; one that it shows already stays. An empty name takes the picture away.
// It lies in the bundle of its name unless another one is given. `arrived` is called for each one that comes.
void FetchPicture(Image* image, const std::string& name, SceneObject* spinner = nullptr,
                  const std::string& bundle = "", Seconds fade = 0.5_s, Action arrived = {});

// For the callback of a fetch: puts the picture into `image` once it is rasterised, immediately when it is
// cached. Until then the image keeps what it shows. Rasterising several portraits at the same time would
// stall a frame.
Callback<std::shared_ptr<Sprite>> SpriteWhenDrawn(Image* image);

// Fades in a picture that its template keeps disabled and transparent, once it is rasterised. The frame in
// which a screen opens has no time for a whole wall.
Routine FadeInWhenDrawn(Ref<Image> image);

// Synchronously: each story has its own frames and icons, "icon_padlock-1" for the first one.
std::shared_ptr<Sprite> SpriteOfStory(const std::string& name);
