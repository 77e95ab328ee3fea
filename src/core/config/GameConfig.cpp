#include "core/config/GameConfig.h"

#include "platform/reflect/Json.h"

std::string GameConfig::ToText() const {
    Json shown = Json::Parse(WriteJson(*this));
    Json::Members members = *shown.AsObject();
    std::erase_if(members, [](const auto& member) {
        return member.first == "APIKey" || member.first == "WebClientID";
    });
    return Json(std::move(members)).Write();
}
