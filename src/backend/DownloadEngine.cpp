/*
 * Registers the download engine and hands out its single instance.
 */
#include "backend/DownloadEngine.h"

#include "core/engine/G.h"

REGISTER_CLASS(DownloadEngine)

DownloadEngine& G::Download() {
    return DownloadEngine::Instance();
}
