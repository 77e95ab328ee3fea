#pragma once

#include <memory>

class Sprite;

// The present story's form of a picture: for "news_dot-1" that is "news_dot-2" in the second story. Itself
// when the story has none.
std::shared_ptr<Sprite> LookOfStory(const std::shared_ptr<Sprite>& picture);
