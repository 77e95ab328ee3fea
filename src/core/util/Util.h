#pragma once

#include "core/util/FileUtil.h"
#include "core/util/ResourcePaths.h"

// Small services for every part of the game, declared by topic: Util::CopyFile(...), Util::ToCRCKeyPath(...).
class Util : public ResourcePaths, public FileUtil {};
