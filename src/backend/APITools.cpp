/*
 * Holds the parts of the client that need no template: the key, the POST with its headers, and the
 * two ways to run a call, over many frames on the main thread's host or in a loop that blocks.
 */
#include "backend/APITools.h"

#include "core/config/IGameConfig.h"
#include "core/engine/MainThread.h"
#include "platform/services/PostWithAuthToken.h"

std::string APITools::ApiKey() {
    return G::GameConfig().APIKey();
}

WebRequestPtr APITools::Post(const std::string& apiName, std::string json) {
    static const WebHeaders headers = {
        {"Content-Type", "application/json"},
        {"Access-Control-Allow-Origin", "http://localhost"},
        {"Access-Control-Allow-Headers", "Origin, X-Requested-With, Accept, Authorization"},
        {"Access-Control-Allow-Methods", "GET, POST, PUT, DELETE"},
    };
    return PostWithAuthToken(G::GameConfig().GetAPIURL() + "/" + apiName, headers, std::move(json));
}

void APITools::Start(Routine routine) {
    if (MainThread* host = MainThread::Instance()) host->ExecuteAsync(std::move(routine));  // null: it quits
}

// Polls between the steps, since no frame passes here that could.
void APITools::RunToEnd(Routine routine) {
    while (routine.Step()) Web::Poll();
}
