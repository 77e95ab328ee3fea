#pragma once

#include <memory>

class Sprite;

// The present story's variant of a picture, as each story has a skin of its own: for "news_dot-1" that is
// "news_dot-2" in the second story. Itself when the story has none.
std::shared_ptr<Sprite> LookOfStory(const std::shared_ptr<Sprite>& picture);
