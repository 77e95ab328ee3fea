#include "dialogue/scene/UIDialoguePrefab.h"

REGISTER_CLASS(UIDialoguePrefab)
