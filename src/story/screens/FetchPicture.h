#pragma once

#include <string>

#include "platform/object/SceneObject.h"

class Image;

// Shows the picture `name` in `image` once it is there. Until then the image cannot be seen and `spinner`
// turns in its place. Whoever asks again for the same image gets only the last picture, also when an earlier
// one takes longer to come. An empty name takes the picture away. It lies in the bundle of its name unless
// another one is given.
void FetchPicture(Image* image, const std::string& name, SceneObject* spinner = nullptr,
                  const std::string& bundle = "");
