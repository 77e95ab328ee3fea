#include "backend/download/DownloadEngine.h"

#include "core/engine/G.h"

REGISTER_CLASS(DownloadEngine)

DownloadEngine& G::Download() {
    return DownloadEngine::Instance();
}

void DownloadEngine::PreInit() {
    Super::PreInit();
}

void DownloadEngine::InitializeEngine() {
    if (!Initialized()) Super::InitializeEngine();
}
