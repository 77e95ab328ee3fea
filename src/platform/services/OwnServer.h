#pragma once

#include "platform/web/Web.h"

// Asks one of the game's own servers. The request says which install asks, for what concerns one player
// alone: the player's ID is no secret. A server that does not know of this takes no notice.
WebRequestPtr PostToOwnServer(std::string address, WebHeaders headers, std::string body);
