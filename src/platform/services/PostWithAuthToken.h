#pragma once

#include "platform/web/Web.h"

// Sends a request to one of the game's own servers, with the auth token of this install in a header. It
// authorizes what concerns one player alone, as the player's ID is no secret. Other servers ignore it.
WebRequestPtr PostWithAuthToken(std::string address, WebHeaders headers, std::string body);
