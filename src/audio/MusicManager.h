#pragma once

#include "core/engine/AbstractEngine.h"

// The albums and tracks of the jukebox.
class MusicManager : public AbstractEngine<MusicManager> {
public:
    CLASS(MusicManager, PlainEngine)
};
