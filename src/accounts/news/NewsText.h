#pragma once

#include <functional>
#include <string>

#include "platform/routine/Routine.h"

class News;
class Text;

// Goes through what an item of the news says, in the player's language: its subtitle and each piece of its
// content, either a paragraph, with times filled in, or the name of a picture.
void ReadNews(const News& news, const std::function<void(const std::string& text)>& onText,
              const std::function<void(const std::string& assetName)>& onPicture);

// "02 : 11 : 05 : 59": days, hours, minutes and seconds until the item ends; zeros afterwards.
std::string TimeLeftOf(const News& news);

// Writes that into `timer` every second, for the first time after one second.
Routine CountDown(Ref<News> news, Ref<Text> timer);
