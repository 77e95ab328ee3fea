#pragma once

#include <memory>
#include <string>

#include "platform/base/Callback.h"
#include "platform/base/Seconds.h"
#include "platform/object/SceneObject.h"
#include "platform/routine/Routine.h"

class Image;
class Sprite;

// Shows the picture `name` in `image` once it is there. Until then the image cannot be seen and `spinner`
// turns in its place. Whoever asks again for the same image gets only the last picture, also when an earlier
// one takes longer to come; one that it shows already stays. An empty name takes the picture away. It lies in
// the bundle of its name unless another one is given. `arrived` is called for each one that comes.
void FetchPicture(Image* image, const std::string& name, SceneObject* spinner = nullptr,
                  const std::string& bundle = "", Seconds fade = 0.5_s, Action arrived = {});

// For the callback of a fetch: puts the picture into `image` once it is drawn, at once when it is known.
// Until then the image keeps what it shows. Several portraits at once would take a frame too long to draw.
Callback<std::shared_ptr<Sprite>> SpriteWhenDrawn(Image* image);

// Fades in a picture that its template keeps disabled and clear, once it is drawn. The frame in which a
// screen opens has no time for a whole wall.
Routine FadeInWhenDrawn(Ref<Image> image);

// At once: each story has its own frames and signs, "icon_padlock-1" for the first one.
std::shared_ptr<Sprite> SpriteOfStory(const std::string& name);
