#pragma once

#include "core/engine/AbstractEngine.h"

// The files that the game fetches from its storage.
class DownloadEngine : public AbstractEngine<DownloadEngine> {
public:
    CLASS(DownloadEngine, PlainEngine)
};
