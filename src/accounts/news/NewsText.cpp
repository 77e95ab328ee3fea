#include "accounts/news/NewsText.h"

void ReadNews(const News&, const std::function<void(const std::string&)>&,
              const std::function<void(const std::string&)>&) {}

std::string TimeLeftOf(const News&) {
    return "";
}
