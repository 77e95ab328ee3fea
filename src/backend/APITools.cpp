#include "backend/APITools.h"

#include "core/config/IGameConfig.h"
#include "core/engine/G.h"
#include "core/engine/MainThread.h"
#include "platform/web/Web.h"

std::string APITools::ApiKey() {
    return G::GameConfig().APIKey();
}

void APITools::Send(const std::string& apiName, std::string json, OnAnswer onAnswer) {
    MainThread* host = MainThread::Instance();
    if (!host) return;  // the game quits
    host->ExecuteAsync(doInvoke(apiName, std::move(json), std::move(onAnswer)));
}

Routine APITools::doInvoke(std::string apiName, std::string json, OnAnswer onAnswer) {
    static const WebHeaders headers = {
        {"Content-Type", "application/json"},
        {"Access-Control-Allow-Origin", "http://localhost"},
        {"Access-Control-Allow-Headers", "Origin, X-Requested-With, Accept, Authorization"},
        {"Access-Control-Allow-Methods", "GET, POST, PUT, DELETE"},
    };
    std::string address = G::GameConfig().GetAPIURL() + "/" + apiName;
    WebRequestPtr request = Web::Post(address, headers, std::move(json));
    co_await request;
    onAnswer(request->Body());
}
