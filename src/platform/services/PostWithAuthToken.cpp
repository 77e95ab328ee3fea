/*
 * Adds the token of this install to the caller's headers and posts the request with them.
 */
#include "platform/services/PostWithAuthToken.h"

#include "platform/data/Install.h"

WebRequestPtr PostWithAuthToken(std::string address, WebHeaders headers, std::string body) {
    headers.emplace_back("Player-Proof", Install::AuthToken());
    return Web::Post(std::move(address), std::move(headers), std::move(body));
}
