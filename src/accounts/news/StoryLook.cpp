/*
 * Takes the story part off a picture's name, adds "-" and looks that name up for the present
 * story, falling back to the picture itself; null stays null.
 */
#include "accounts/news/StoryLook.h"

#include "menus/UIImageExtension.h"
#include "platform/draw/Sprite.h"
#include "story/screens/FetchPicture.h"

std::shared_ptr<Sprite> LookOfStory(const std::shared_ptr<Sprite>& picture) {
    if (!picture) return nullptr;
    auto found = SpriteOfStory(UIImageExtension::GetFileNameWithoutStoryID(picture->name) + "-");
    return found ? found : picture;
}
